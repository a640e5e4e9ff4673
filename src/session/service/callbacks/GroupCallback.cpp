/*
 * Keeps what the client knows of the player's group in step with the server. The group is held
 * twice, as the short joined_group record in the player's info and in full in GroupData, and
 * changes of name or badge have to reach both. Answers without content are applied from the
 * request they answer, after IsIn has confirmed that the player still belongs to that group.
 * Afterwards events tell the screens to refresh.
 */
#include "session/service/callbacks/GroupCallback.h"

#include <string>

#include "data/records/ErrorCode.h"
#include "session/player/chat/ChatData.h"
#include "session/player/group/GroupData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/KeyTips.h"

using Client::UI::MainTabMenu;
using Client::UI::MainUIMenuManager;

namespace Assets::Scripts::Service::Callbacks {

namespace {

// The player may have been removed from the group between a request and its answer.
bool IsIn(std::int64_t groupId) {
    const PlayerData& player = PlayerData::Instance();
    // After a move from group 5 to group 6, a late answer for group 5 fails here and can't
    // overwrite the data of group 6.
    return player.Info()->has_joined_group() && player.GroupId() == groupId;
}

} // namespace

void GroupCallback::GetRecommendGroups(const Ptr<Pb::PbGroupAbstracts>& groups) {
    Post("GetGroupRemommond", OrEmpty(groups));
}

void GroupCallback::SeachGroupByName(const Ptr<Pb::PbGroupAbstracts>& groups) {
    Post("SearchGroup", OrEmpty(groups));
}

void GroupCallback::GetGroupApplyList(const Ptr<Pb::Longs>& groupIds) {
    // A missing body leaves the known applications as they are, instead of clearing them.
    if (Has(groupIds)) Player().GroupData->SetGroupApplyIdList(groupIds);
}

void GroupCallback::GetGroupDetail(const Ptr<Pb::PbGroup>& group) {
    if (Has(group) && IsIn(group->info().id())) Player().GroupData->SetPlayerGroupData(group);
    // Posted even if the details were dropped, so that a screen waiting for the answer hears of
    // it.
    Post("GetGroupDetailSuccess");
}

void GroupCallback::SetPlayerGroupData(const Pb::PbGroup& group) {
    // The mutable access creates the record if the player had no group, and from then on
    // has_joined_group is true, which IsIn relies on.
    Pb::PbPlayerGroup& joined = *Player().Info()->mutable_joined_group();
    joined.set_group_id(group.info().id());
    joined.set_group_name(group.info().name());
    joined.set_group_icon(group.info().badge_id());
    joined.set_role(Pb::Leader);
}

void GroupCallback::CreateGroup(const Ptr<Pb::PbGroup>& group) {
    if (!Has(group)) return;
    SetPlayerGroupData(*group);
    Player().GroupData->ClearGroupApplyIdList();
    Player().GroupData->SetPlayerGroupData(group);
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GroupOperate, MenuType::GroupOperateUI);
    ServiceUtil::GetChatMessages(ChannelKind::Group, group->info().id(), 0);
}

void GroupCallback::UpdateGroup(const Ptr<Pb::SimpleResponse>&) {
    // If the request can't be read or the player has left the group, the data stays untouched, but
    // the event below is still posted.
    if (const auto request = Request<Pb::UpdateGroupRequest>(); request && IsIn(request->group_id())) {
        Player().Info()->mutable_joined_group()->set_group_icon(request->badge_id());
        Player().GroupData->ModifyGroupInfo(*request);
    }
    Post("SaveGroupInfoSuccess");
}

void GroupCallback::UpdateGroupName(const Ptr<Pb::SimpleResponse>&) {
    if (const auto request = Request<Pb::UpdateGroupNameRequest>(); request && IsIn(request->group_id())) {
        Player().Info()->mutable_joined_group()->set_group_name(request->name());
        Player().GroupData->ModifyGroupName(*request);
    }
    Post("ModifyGroupNameSuccess");
}

void GroupCallback::QuitGroup(const Ptr<Pb::SimpleResponse>&) { Player().GroupData->QuitGroup(); }

void GroupCallback::GetGroupNotices(const Ptr<Pb::PbGroupNotices>& notices) {
    // The answer replaces the whole list, and one without a body empties it; NotifyNewNotices adds
    // to the list instead.
    Player().GroupData->SetGroupNotices(OrEmpty(notices));
    Post("FlushGroupNotice");
    Post("FlushSocialRedDot");
}

void GroupCallback::GetGroupProfile(const Ptr<Pb::PbGroupProfile>& profile) {
    if (!Has(profile) || !IsInHall()) return; // the profile would cover a battle that has begun meanwhile
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GroupInfoUI, {profile});
}

// A refusal shows that the groups or applications known here are out of date.
void GroupCallback::Refused(const std::string& command) {
    const ErrorCode::Code error = Packet->Error;
    // The first error always concerns the player's own membership. GroupNotExist does so only when
    // his group's details were asked for: after an application it may mean some other group, and
    // his own must be kept.
    if (error == ErrorCode::GroupNotJoined ||
        (error == ErrorCode::GroupNotExist && command == "GetGroupDetail"))
        Player().GroupData->QuitGroup();
    // Somebody has dealt with the application already, so the notices shown here are old and are
    // fetched again.
    if (error == ErrorCode::GroupApplyHandled) ServiceUtil::GetGroupNotices();
    // If the group has the application already, it stays open.
    if (command == "ApplyJoinGroup" && error != ErrorCode::GroupApplyed)
        if (const auto request = Request<Pb::ApplyJoinGroupRequest>()) EndApplication(request->group_id());
}

void GroupCallback::EndApplication(std::int64_t groupId) {
    // Serves a refused request and the server's later push alike, so both leave the same state and
    // post the same event.
    Player().GroupData->RemoveGroupApplyId(groupId);
    Post("GroupApplyRefused");
}

void GroupCallback::NotifyJoinedGroupOk(const Ptr<Pb::PbPlayerGroup>& group) {
    if (!Has(group)) return;
    ChatData::CountAsRead(ChannelKind::Group);
    ServiceUtil::GetChatMessages(ChannelKind::Group, group->group_id(), 0);
    *Player().Info()->mutable_joined_group() = *group;
    // The joined_group record has to be written before this answer is handled, because
    // GetGroupDetail drops the details of a group that IsIn doesn't recognise.
    ServiceUtil::GetGroupDetail(group->group_id());
    ServiceUtil::GetGroupNotices();
    Player().GroupData->ClearGroupApplyIdList(); // the other applications have ended
}

void GroupCallback::NotifyGroupApplyRefuse(const Ptr<Pb::PbPlayerGroup>& group) {
    if (!Has(group)) return;
    EndApplication(group->group_id());
    // The application ends in any case; only the tip is held back outside the hall.
    if (IsInHall()) Client::UI::ShowTip("L280-RefuseApply", group->group_name());
}

void GroupCallback::NotifyNewNotices(const Ptr<Pb::PbGroupNotices>& notices) {
    Player().GroupData->AddGroupNotice(notices);
    Post("FlushGroupNotice");
    Post("FlushSocialRedDot");
}

void GroupCallback::NotifyMemberChanged(const Ptr<Pb::PbGroupMemberChanged>& changed) {
    if (Has(changed)) Player().GroupData->NotifyMemberChanged(changed);
    Post("UpdateLinkedPlayers");
}

void GroupCallback::NotifyGroupChanged(const Ptr<Pb::PbGroupInfo>& info) {
    if (Has(info)) {
        Player().GroupData->ModifyPlayerGroupInfo(info);
        // Guards only the short record. Its id and role are left alone, as the push changes just
        // the name and the badge.
        if (IsIn(info->id())) {
            Pb::PbPlayerGroup& joined = *Player().Info()->mutable_joined_group();
            joined.set_group_name(info->name());
            joined.set_group_icon(info->badge_id());
        }
    }
    Post("FlushGroupInfo");
}

} // namespace Assets::Scripts::Service::Callbacks
