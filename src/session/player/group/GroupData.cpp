/*
 * Keeps the client's picture of the player's army group: its record, its members and its notices.
 * Members are stored through StoreMember, which puts the same record into playerInfos and
 * playerDic; notices pass through AnalysisGroupNotice, which does so for groupNoticeList and
 * noticeDic. Full answers (SetPlayerGroupData, SetGroupNotices) rebuild these containers, while
 * pushed changes edit them in place. QuitGroup empties them again and then tells the chat and the
 * screens.
 */
#include "session/player/group/GroupData.h"

#include <algorithm>
#include <utility>

#include "foundation/events/NotificationCenter.h"
#include "foundation/util/Util.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/chat/ChatData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"

using Client::UI::MainTabMenu;
using Client::UI::MainUIMenuManager;

namespace {

bool Contains(const std::vector<std::int64_t>& ids, std::int64_t id) {
    return std::ranges::find(ids, id) != ids.end();
}

bool LeadsGroup(std::int32_t role) { return role == Pb::Leader || role == Pb::DeputyLeader; }

// Any other status counts as open.
bool IsDecided(const Pb::PbGroupNotice& notice) {
    return notice.status() == Pb::PbGroupNotice::Accept || notice.status() == Pb::PbGroupNotice::Refuse;
}

} // namespace

// --- members

bool GroupData::CheckIsGetGroupDetail() {
    const Ptr<Pb::PlayerInfo> own = PlayerData::Instance().Info();
    // Record and members can also arrive through ModifyPlayerGroupInfo and UpdateMemberInfos,
    // which leave isInit false; with both there, no request is needed.
    if (isInit || !own->has_joined_group() || (groupInfo && !playerInfos.empty())) return false;
    // Nothing is requested while army groups are switched off.
    if (!MainUIMenuManager::Instance().CheckUIIsOpen(&MenuType::GroupMainUI, false)) return false;
    ServiceUtil::GetGroupDetail(own->joined_group().group_id());
    return true;
}

// Sorts the stored list itself, after taking the current cups, and returns a reference to it: the
// next change of members shows in it.
const RecordList<Pb::PlayerInfo>& GroupData::PlayerInfoList() {
    for (const Ptr<Pb::PlayerInfo>& member : playerInfos)
        PlayerData::Instance().SetCups(*member);
    SortByCups(playerInfos);
    return playerInfos;
}

std::vector<std::int64_t> GroupData::GetGroupPlayerIds() const {
    std::vector<std::int64_t> ids;
    for (const auto& [id, member] : playerDic)
        ids.push_back(id);
    return ids;
}

Ptr<Pb::PlayerInfo> GroupData::GetPlayerInfobyId(std::int64_t playerId) const {
    return Util::GetValueOrDefault(playerDic, playerId);
}

// Erasing before the push keeps one entry per id, so a repeated member moves to the end. When the
// member is the player, the record passed in is dropped and its values don't reach his own;
// ModifyMemberInfo therefore copies the role itself.
void GroupData::StoreMember(const Ptr<Pb::PlayerInfo>& member) {
    // For the player himself, the record that PlayerData holds is used.
    const Ptr<Pb::PlayerInfo> own = PlayerData::Instance().Info();
    const Ptr<Pb::PlayerInfo>& stored = member->id() == own->id() ? own : member;
    EraseById(playerInfos, stored->id());
    playerInfos.push_back(stored);
    playerDic.Set(stored->id(), stored);
}

void GroupData::SetPlayerGroupData(const Ptr<Pb::PbGroup>& group) {
    isInit = true;
    // The info is a part of the group's message, so the pointer is made from both and keeps the
    // whole message alive.
    groupInfo = {group, group->mutable_info()};
    // Must be taken before the clearing, as it shows below who has gone. With 1, 2, 3 before, an
    // answer of 2, 3, 4 and the player being 3, RemoveGroupPlayer gets 1 and Update gets 2, 4, 3.
    const std::vector<std::int64_t> before = GetGroupPlayerIds();
    playerInfos.clear();
    playerDic.Clear();
    for (const Ptr<Pb::PlayerInfo>& member : PartsOf(group, group->mutable_members()))
        StoreMember(member);
    StoreMember(PlayerData::Instance().Info()); // last, also when the group doesn't list him
    LinkedPlayerMgr& players = *PlayerData::Instance().LinkedPlayerMgr;
    for (const std::int64_t id : before)
        if (!playerDic.Contains(id)) players.RemoveGroupPlayer(id);
    players.Update(playerInfos);
}

// Adds or replaces, but removes nobody whom the list lacks. The list must not be playerInfos
// itself, which StoreMember changes during the loop.
void GroupData::UpdateMemberInfos(const RecordList<Pb::PlayerInfo>& members) {
    for (const Ptr<Pb::PlayerInfo>& member : members)
        StoreMember(member);
    SortByCups(playerInfos);
}

void GroupData::NotifyMemberChanged(const Ptr<Pb::PbGroupMemberChanged>& changed) {
    PlayerData& player = PlayerData::Instance();
    const auto members = PartsOf(changed, changed->mutable_members());
    switch (changed->type()) {
    case Pb::PbGroupMemberChanged::Joined:
        for (const Ptr<Pb::PlayerInfo>& member : members) {
            StoreMember(member);
            player.LinkedPlayerMgr->AddGroupPlayer(member);
        }
        SortByCups(playerInfos);
        break;
    case Pb::PbGroupMemberChanged::Leaved:
        for (const Ptr<Pb::PlayerInfo>& member : members) {
            NotificationCenter::DefaultCenter().PostNotification("CancelTeamMemberInvite", member->id(),
                                                                 true);
            // QuitGroup empties the whole member list, so the rest of the loop has nothing left to
            // remove.
            if (member->id() == player.Info()->id()) return QuitGroup();
            RemoveGroupPlayerInfo(member->id());
            player.LinkedPlayerMgr->RemoveGroupPlayer(member->id());
        }
        break;
    case Pb::PbGroupMemberChanged::Changed:
        for (const Ptr<Pb::PlayerInfo>& member : members)
            ModifyMemberInfo(member);
        SortByCups(playerInfos);
        break;
    default: break;
    }
}

// A change for somebody who isn't stored doesn't add him.
void GroupData::ModifyMemberInfo(const Ptr<Pb::PlayerInfo>& member) {
    if (GetPlayerInfobyId(member->id())) StoreMember(member);
    // The player's own role counts even before the group's details are there.
    const Ptr<Pb::PlayerInfo> own = PlayerData::Instance().Info();
    if (member->id() != own->id() || !own->has_joined_group()) return;
    // Read before set_role overwrites it. Going from Leader to DeputyLeader requests nothing, as
    // both lead; gaining or losing the lead does.
    const std::int32_t oldRole = own->joined_group().role();
    const std::int32_t role = member->joined_group().role();
    own->mutable_joined_group()->set_role(role);
    // Only those who lead the group get its applications.
    if (LeadsGroup(oldRole) != LeadsGroup(role)) ServiceUtil::GetGroupNotices();
}

void GroupData::RemoveGroupPlayerInfo(std::int64_t playerId) {
    if (playerDic.Erase(playerId)) EraseById(playerInfos, playerId);
}

// The record is shared with playerInfos, so the list shows the new role too.
void GroupData::ModifyPlayerRole(std::int64_t playerId, std::int32_t role) {
    if (const Ptr<Pb::PlayerInfo> member = GetPlayerInfobyId(playerId))
        member->mutable_joined_group()->set_role(role);
}

// All four values are overwritten, so the request must carry the unchanged ones as well. The name
// comes separately, through ModifyGroupName.
void GroupData::ModifyGroupInfo(const Pb::UpdateGroupRequest& request) {
    if (!groupInfo) return;
    groupInfo->set_badge_id(request.badge_id());
    groupInfo->set_detail(request.detail());
    groupInfo->set_member_cups(request.member_cups());
    groupInfo->set_status(request.status());
}

void GroupData::ModifyGroupName(const Pb::UpdateGroupNameRequest& request) {
    if (groupInfo) groupInfo->set_name(request.name());
}

void GroupData::QuitGroup() {
    PlayerData& player = PlayerData::Instance();
    if (!player.Info()->has_joined_group()) return;
    // Needed by RemoveGroupPlayers, and read first because ClearPlayerInfoData removes
    // joined_group. That removal also makes a second QuitGroup return at the check above.
    const std::int64_t groupId = player.GroupId();
    ClearPlayerInfoData();
    player.LinkedPlayerMgr->RemoveGroupPlayers(groupId);
    player.ChatData->ClearGroupData();
    NotificationCenter::DefaultCenter().PostNotification("FlushGroupNotice");
    NotificationCenter::DefaultCenter().PostNotification("FlushSocialRedDot");
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    if (menus.CheckUIActive(MenuType::GroupOperateUI) || menus.CheckUIActive(MenuType::GroupSettingUI) ||
        menus.CheckUIActive(MenuType::SelectBadge))
        menus.ChangeToMainTabMenu(MainTabMenu::GroupMain, MenuType::GroupMainUI);
}

// Resetting isInit lets the details of the next group be requested, and resetting hasNotices makes
// its first list count as a first one. groupApplyIdList stays, since it isn't about this group.
void GroupData::ClearPlayerInfoData() {
    PlayerData::Instance().Info()->clear_joined_group();
    isInit = hasNotices = false;
    groupInfo = nullptr;
    playerInfos.clear();
    playerDic.Clear();
    groupNoticeList.clear();
    noticeDic.Clear();
    newNoticeList.clear();
    notApplyList.clear();
}

// --- groups that the player wants to join

void GroupData::SetGroupApplyIdList(const Ptr<Pb::Longs>& groupIds) {
    // Adds to what is there; to replace the list, call ClearGroupApplyIdList first.
    if (groupIds)
        groupApplyIdList.insert(groupApplyIdList.end(), groupIds->values().begin(), groupIds->values().end());
}

bool GroupData::CheckIsEnterGroup(std::int64_t groupId) const { return Contains(groupApplyIdList, groupId); }

void GroupData::RemoveGroupApplyId(std::int64_t groupId) {
    const auto found = std::ranges::find(groupApplyIdList, groupId);
    if (found != groupApplyIdList.end()) groupApplyIdList.erase(found);
}

// --- notices

void GroupData::SetGroupNotices(const Ptr<Pb::PbGroupNotices>& notices) {
    // When the notices are fetched again after a lost connection, those that weren't known before are new.
    const bool isFirst = !std::exchange(hasNotices, true);
    // Both are moved out, so that the analysis starts from empty containers and the old state is
    // left to compare with. With 1, 2, 3 known, 2 unseen and 2, 3, 4 fetched again, 2 and 4 end up
    // as new. On a first fetch only those pushed earlier and still unseen do.
    const auto known = std::exchange(noticeDic, {});
    const std::vector<std::int64_t> unseen = std::exchange(newNoticeList, {});
    groupNoticeList.clear();
    notApplyList.clear();
    AnalysisGroupNotice(notices->notices(), false);
    for (const Ptr<GroupNotice>& line : groupNoticeList)
        if (line->msgType != Pb::Apply &&
            (Contains(unseen, line->noticeId) || (!isFirst && !known.Contains(line->noticeId))))
            newNoticeList.push_back(line->noticeId);
}

void GroupData::AddGroupNotice(const Ptr<Pb::PbGroupNotices>& notices) {
    if (notices) AnalysisGroupNotice(notices->notices(), true);
}

void GroupData::AnalysisGroupNotice(const google::protobuf::RepeatedPtrField<Pb::PbGroupNotice>& notices,
                                    bool isNew) {
    for (const Pb::PbGroupNotice& notice : notices) {
        // A decision on a known notice ends it here. The next check covers applications that were
        // decided before they were ever stored, as a fetched list may hold.
        if (RemoveGroupNoticeById(notice)) continue;
        const bool isApplication = notice.type() == Pb::Apply;
        if (isApplication && IsDecided(notice)) continue;

        const auto line = MakePtr<GroupNotice>();
        line->noticeId = notice.id();
        line->msgType = static_cast<Pb::GroupMsgType>(notice.type());
        line->createAt = notice.created_at();
        line->iconType = GroupNoticeIconType::Text;
        line->noticeTxt = GroupTips(line->msgType, notice.members(), line->textBgImg, ChannelKind::Group);
        // These two show their author and his own text in place of the event's line. Without
        // members, the default instance supplies empty values.
        if (isApplication || notice.type() == Pb::Notice) {
            const Pb::MsgMember& author =
                notice.members().empty() ? Pb::MsgMember::default_instance() : notice.members(0);
            line->iconType = GroupNoticeIconType::Icon;
            line->memberId = author.id();
            line->avatar = author.avatar();
            line->memberName = author.name();
            line->noticeTxt = notice.text();
        }

        // A notice sent again while undecided replaces its line. The old one must leave the list
        // before Set overwrites the pointer that finds it.
        if (const Ptr<GroupNotice>* old = noticeDic.Find(line->noticeId)) std::erase(groupNoticeList, *old);
        groupNoticeList.push_back(line);
        noticeDic.Set(line->noticeId, line);
        if (isApplication)
            AddApplyList(line->noticeId);
        else if (isNew && !IsNewNotice(line->noticeId))
            newNoticeList.push_back(line->noticeId);
    }
    // At equal times the higher id comes first: (100, 9), (100, 7), (90, 12).
    std::ranges::sort(groupNoticeList, std::greater(),
                      [](const auto& line) { return std::pair(line->createAt, line->noticeId); });
}

bool GroupData::RemoveGroupNoticeById(const Pb::PbGroupNotice& notice) {
    const Ptr<GroupNotice>* known = noticeDic.Find(notice.id());
    if (!known || !IsDecided(notice)) return false;
    // "known" points into noticeDic, so it has to be used before the entry is erased.
    std::erase(groupNoticeList, *known);
    noticeDic.Erase(notice.id());
    std::erase(newNoticeList, notice.id());
    RemoveApplyList(notice.id());
    return true;
}

void GroupData::AddApplyList(std::int64_t noticeId) {
    if (!Contains(notApplyList, noticeId)) notApplyList.push_back(noticeId);
}

void GroupData::RemoveApplyList(std::int64_t noticeId) { std::erase(notApplyList, noticeId); }
bool GroupData::IsNewNotice(std::int64_t noticeId) const { return Contains(newNoticeList, noticeId); }

// AnalysisGroupNotice puts applications into notApplyList and others into newNoticeList, so none
// counts twice. With two unseen notices and one open application this gives 3, and still 1 after
// ClearNewNoticeList.
std::int32_t GroupData::GetNewNoticeCount() const {
    return static_cast<std::int32_t>(newNoticeList.size()) + GetApplyNoticeCount();
}
