// The requests of the ServiceUtil about other players: mail, chat, friends, army groups and teams.

#include "proto/chat.pb.h"
#include "proto/friend.pb.h"
#include "proto/group.pb.h"
#include "proto/mail.pb.h"
#include "session/player/FriendData.h"
#include "session/player/MailData.h"
#include "session/player/PlayerData.h"
#include "session/player/UiNoticeData.h"
#include "session/service/OpenPurchase.h"
#include "session/service/SendRequest.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/KeyTips.h"

using Client::UI::MainUIMenuManager;
using Client::UI::ShowTip;

namespace Assets::Scripts::Service {

namespace {

// CreateTeam sends this as the member limit of each new team, so callers have no say in the size.
constexpr std::int32_t kTeamSize = 3;

// Shared by SendTeamInvitation and ApplyTeamJoin. It writes into a nested message that the caller
// gets from mutable_player(), which creates the message if it isn't there yet. The four values
// must describe the same player; other fields of the profile keep their defaults.
void FillProfile(Pb::PbPlayerProfile& profile, std::int64_t id, const std::string& name, std::int32_t avatar,
                 std::int32_t cups) {
    profile.set_id(id);
    profile.set_name(name);
    profile.set_avatar(avatar);
    profile.set_cups(cups);
}

} // namespace

// Asks only while GetHeadCallBack is false, so once that flag is set further calls send nothing.
// The flag isn't changed here, so two calls made before it is set both send. GetAllNoticeList
// works the same way with the flag of the notices.
void ServiceUtil::GetMailHeadList() {
    if (IsOpen(MenuType::MailUI) && !PlayerData::Instance().MailData->GetHeadCallBack)
        OnlineManager::RequestAsync("Mail.GetMailHeadList", MakePtr<Pb::SimpleRequest>());
}

// The ids are copied into the request in the order given, duplicates included. An empty list isn't
// filtered out: the request then goes without ids.
void ServiceUtil::GetMailBodyList(const std::vector<std::string>& mailids) {
    SendRequest<Pb::MailIds>("Mail.GetMailBody", [&](auto& request) {
        request.mutable_ids()->Assign(mailids.begin(), mailids.end());
    });
}

// The command takes a list, so the single id is wrapped as a list of one. OpenMailEnclosure does
// the same.
void ServiceUtil::DeleteMail(const std::string& id) {
    SendRequest<Pb::MailIds>("Mail.DeleteMails", [&](auto& request) { request.add_ids(id); });
}

void ServiceUtil::OpenMailEnclosure(const std::string& id) {
    SendRequest<Pb::MailIds>("Mail.OpenMailEnclosure", [&](auto& request) { request.add_ids(id); });
}

// The caller builds the message and it's passed on as it is, without a check for null or for an
// empty list.
void ServiceUtil::ReceivedMail(const Ptr<Pb::MailIds>& mailids) {
    OnlineManager::RequestAsync("Mail.ReceivedMail", mailids);
}

void ServiceUtil::GetAllNoticeList() {
    if (IsOpen(MenuType::Announcement) && !PlayerData::Instance().NoticeData->GetHeadCallBack)
        OnlineManager::RequestAsync("Notice.GetNoticeList", MakePtr<Pb::SimpleRequest>());
}

// Kind and key together name the channel. ChatCallback::GetMessages later reads this channel back
// from the request to know whose history the answer belongs to, so both must be filled in.
void ServiceUtil::GetChatMessages(ChannelKind kind, std::int64_t key, std::int64_t time) {
    if (!IsOpen(MenuType::ChatUI)) return;
    SendRequest<Pb::GetMessagesRequest>("Chat.GetMessages", [&](auto& request) {
        request.set_timestamp(time);
        request.mutable_channel()->set_channel(static_cast<std::int32_t>(kind));
        request.mutable_channel()->set_channel_key(key);
    });
}

// A command without arguments is sent with a null message. The same form is used below for the
// other commands that carry no data.
void ServiceUtil::SendGetFriends() {
    if (IsOpen(MenuType::FriendUI)) OnlineManager::RequestAsync("Friend.GetFriends", nullptr);
}

// The order of the checks matters. The friend limit comes before the look at received invitations,
// so with a full list an invitation can't be accepted by this way either. False can mean a closed
// feature, a full list or a request that wasn't sent, so callers can't tell these apart by the
// result.
bool ServiceUtil::SendInvitation(std::int64_t playerId, std::int32_t source) {
    if (!MainUIMenuManager::Instance().CheckUIIsOpen(&MenuType::FriendUI, true)) return false;
    FriendData& friends = *PlayerData::Instance().FriendData;
    // With a limit of 50, a player who has 49 friends gets through and one who has 50 gets the
    // tip. Invitations still waiting for an answer aren't counted here.
    if (friends.FriendCnt() >= friends.maxFriendCnt()) {
        ShowTip("L140-MaxFriend");
        return false;
    }
    // This path returns before the player is noted as invited and before the tip about the sent
    // request. FriendCallback::HandleInvitation adds the friend and shows the tip when the answer
    // comes.
    if (friends.CheckPlayerIsInFriendInvitation(playerId)) return SendHandleInvitation(playerId, Pb::Accept);
    const bool isSent = SendRequest<Pb::SendInvitationRequest>("Friend.SendInvitation", [&](auto& request) {
        request.set_player_id(playerId);
        request.set_source(source);
    });
    if (!isSent) return false;
    // Noted as soon as the request is out, without waiting for the answer. FriendCallback::Refused
    // takes the note back if the service declines, unless the player was invited already, and
    // NotifyHandleInvitation removes it once the other player has answered.
    friends.SetFriendRequestList(playerId);
    ShowTip("L257-SendRequest");
    return true;
}

bool ServiceUtil::SendChatMessage(const Ptr<Pb::TextMessage>& message) {
    return OnlineManager::RequestAsync("Chat.SendMessage", message);
}

// Used for each kind of reply, not just acceptance. The player id also serves later: if the
// service says that the invitation is invalid, FriendCallback::Refused reads the id from this
// request to remove the invitation from the list.
bool ServiceUtil::SendHandleInvitation(std::int64_t playerId, std::int32_t handleType) {
    return SendRequest<Pb::HandleInvitationRequest>("Friend.HandleInvitation", [&](auto& request) {
        request.set_player_id(playerId);
        request.set_type(handleType);
    });
}

void ServiceUtil::SendRemoveFriend(std::int64_t playerId) {
    SendRequest<Pb::RemoveFriendRequest>("Friend.RemoveFriend",
                                         [&](auto& request) { request.set_player_id(playerId); });
}

void ServiceUtil::SendRecommendFriend() { OnlineManager::RequestAsync("Friend.GetRecommend", nullptr); }

// The answer arrives in FriendCallback::GetPlayerInfos, which updates the friends' records. As
// with the mail ids, an empty list is still sent.
void ServiceUtil::GetFrindPlayersInfo(const std::vector<std::int64_t>& playerIdList) {
    SendRequest<Pb::Longs>("Friend.GetPlayerInfos", [&](auto& request) {
        request.mutable_values()->Assign(playerIdList.begin(), playerIdList.end());
    });
}

void ServiceUtil::GetGroupApplyList() {
    if (IsOpen(MenuType::GroupMainUI)) OnlineManager::RequestAsync("Group.GetGroupApplyList", nullptr);
}

void ServiceUtil::GetGroupDetail(std::int64_t groupId) {
    if (!IsOpen(MenuType::GroupMainUI)) return;
    SendRequest<Pb::PbInt64>("Group.GetGroupDetail", [&](auto& request) { request.set_value(groupId); });
}

// Besides the open feature this needs a player who has joined a group; without one, nothing is
// sent and no callback follows.
void ServiceUtil::GetGroupNotices() {
    if (!IsOpen(MenuType::GroupMainUI) || !PlayerData::Instance().Info()->has_joined_group()) return;
    SendRequest<Pb::PbInt64>("Group.GetGroupNotices", [](auto& request) { request.set_value(0); });
}

void ServiceUtil::GetRecommendGroups() { OnlineManager::RequestAsync("Group.GetRecommendGroups", nullptr); }

// The string is the command itself and also names the callback method that takes the answer, so
// its spelling can't be changed here alone.
void ServiceUtil::SeachGroup(const std::string& groupName) {
    SendRequest<Pb::PbString>("Group.SeachGroupByName", [&](auto& request) { request.set_value(groupName); });
}

bool ServiceUtil::CreateGroup(const std::string& groupName, std::int32_t BadgeId, const std::string& des,
                              std::int32_t statusId, std::int64_t memberCups) {
    // Nothing to do on success: the player's own record tells of the new group.
    OpenPurchase::Instance().Begin("Group.CreateGroup", [] {});
    // Begin has run before this request goes out, so the purchase is already under way when the
    // answer comes. Both calls use the same command string; change them together.
    return SendRequest<Pb::CreateGroupRequest>("Group.CreateGroup", [&](auto& request) {
        request.set_name(groupName);
        request.set_badge_id(BadgeId);
        request.set_detail(des);
        request.set_status(statusId);
        request.set_member_cups(memberCups);
    });
}

// All the fields are set each time, so a caller that changes only one of them must pass the
// present values of the others. The name isn't among them: it goes through ModifyGroupName, which
// also begins a purchase.
void ServiceUtil::ModifyGroupData(std::int64_t groupId, std::int32_t badgeId, const std::string& detail,
                                  std::int32_t statusId, std::int64_t memberCups) {
    SendRequest<Pb::UpdateGroupRequest>("Group.UpdateGroup", [&](auto& request) {
        request.set_group_id(groupId);
        request.set_badge_id(badgeId);
        request.set_detail(detail);
        request.set_status(statusId);
        request.set_member_cups(memberCups);
    });
}

// The number of changes comes from the caller and is sent as given; it's neither counted nor
// raised here.
void ServiceUtil::ModifyGroupName(std::int64_t groupId, const std::string& name, std::int32_t changeTimes) {
    // Nothing to do on success: the group's record tells its new name.
    OpenPurchase::Instance().Begin("Group.UpdateGroupName", [] {});
    SendRequest<Pb::UpdateGroupNameRequest>("Group.UpdateGroupName", [&](auto& request) {
        request.set_group_id(groupId);
        request.set_name(name);
        request.set_update_times(changeTimes);
    });
}

// True means that the application was sent, not that the group has taken the player in. The same
// holds for the other group operations that return a bool.
bool ServiceUtil::ApplyJoinGroup(std::int64_t groupId, const std::string& detail) {
    return SendRequest<Pb::ApplyJoinGroupRequest>("Group.ApplyJoinGroup", [&](auto& request) {
        request.set_group_id(groupId);
        request.set_detail(detail);
    });
}

// The three ids have the same type, so the compiler won't notice if they are swapped: first the
// group, then the message that holds the application, then the applicant.
bool ServiceUtil::HandleGroupApply(std::int64_t groupId, std::int64_t groupmsgId, std::int64_t memberId,
                                   bool result) {
    return SendRequest<Pb::HandleGroupApplyRequest>("Group.HandleGroupApply", [&](auto& request) {
        request.set_group_id(groupId);
        request.set_group_msg_id(groupmsgId);
        request.set_member_id(memberId);
        request.set_result(result);
    });
}

// Only the member is sent; unlike QuitGroup and AppointGroupMember, this command names no group.
bool ServiceUtil::KickGroupMember(std::int64_t memberId) {
    return SendRequest<Pb::PbInt64>("Group.KickGroupMember",
                                    [&](auto& request) { request.set_value(memberId); });
}

bool ServiceUtil::QuitGroup(std::int64_t groupId) {
    return SendRequest<Pb::PbInt64>("Group.QuitGroup", [&](auto& request) { request.set_value(groupId); });
}

bool ServiceUtil::AppointGroupMember(std::int32_t msgType, std::int64_t groupId, std::int64_t memberId,
                                     std::int32_t roleId) {
    return SendRequest<Pb::AppointGroupMemberRequest>("Group.AppointGroupMember", [&](auto& request) {
        request.set_type(msgType);
        request.set_group_id(groupId);
        request.set_member_id(memberId);
        request.set_role(roleId);
    });
}

void ServiceUtil::SendGroupNotice(const std::string& des) {
    SendRequest<Pb::PbString>("Group.SendGroupNotice", [&](auto& request) { request.set_value(des); });
}

void ServiceUtil::GetGroupProfile(std::int64_t groupId) {
    SendRequest<Pb::PbInt64>("Group.GetGroupProfile", [&](auto& request) { request.set_value(groupId); });
}

// The model and the leader are copied into the request, so the caller's messages stay as they are.
// The invitation is optional, so a team can be created with or without inviting somebody at once.
bool ServiceUtil::CreateTeam(const Pb::PbTeamModle& model, const Ptr<Pb::PbTeamInvitation>& pbTeam,
                             const Pb::PbTeamMember& teamMember) {
    return SendRequest<Pb::CreateTeamRequest>("Team.Create", [&](auto& request) {
        *request.mutable_model() = model;
        // With a null pointer the field stays unset, which protobuf keeps apart from an invitation
        // that is present but empty.
        if (pbTeam) *request.mutable_invitation() = *pbTeam;
        *request.mutable_leader() = teamMember;
        request.set_max_member_count(kTeamSize);
    });
}

// The time is the caller's; no clock is read here. ApplyTeamJoin builds its application in the
// same way, with its own time field.
bool ServiceUtil::SendTeamInvitation(std::int64_t playerId, const std::string& playerName,
                                     std::int64_t InvitedAt, std::int32_t avatar, std::int32_t cups) {
    return SendRequest<Pb::PbTeamInvitation>("Team.SendInvitation", [&](auto& request) {
        FillProfile(*request.mutable_player(), playerId, playerName, avatar, cups);
        request.set_invited_at(InvitedAt);
    });
}

void ServiceUtil::CancelTeamInvitation(std::int64_t playerId) {
    SendRequest<Pb::PbInt64>("Team.CancelInvitation", [&](auto& request) { request.set_value(playerId); });
}

void ServiceUtil::RefuseTeamInvitation(std::int64_t playerId, bool isAdd) {
    SendRequest<Pb::RefuseTeamInvitationRequst>("Team.RefuseInvitation", [&](auto& request) {
        request.set_player_id(playerId);
        request.set_add_blocking_list(isAdd);
    });
}

// Here playerId is the one who sent the invitation, not the player who accepts. Of the accepting
// player only the tank is filled in; no id or name is set in that part of the request.
void ServiceUtil::AgreeTeamInvitation(std::int64_t playerId, const Pb::PbEquipedTank& pbEquiped) {
    SendRequest<Pb::AgreeTeamInvitationRequst>("Team.AgreeInvitation", [&](auto& request) {
        request.set_inviter_id(playerId);
        *request.mutable_player()->mutable_tank() = pbEquiped;
    });
}

void ServiceUtil::KickTeamMember(std::int64_t playerId) {
    SendRequest<Pb::PbInt64>("Team.KickMember", [&](auto& request) { request.set_value(playerId); });
}

bool ServiceUtil::LeaveTeam() { return OnlineManager::RequestAsync("Team.Leave", nullptr); }

bool ServiceUtil::SetTeamStatus(std::int32_t val) {
    return SendRequest<Pb::PbInt32>("Team.SetStatus", [&](auto& request) { request.set_value(val); });
}

// Sends the same message type that CreateTeam embeds as its model, but sets just the slot and the
// battle.
void ServiceUtil::ChangeTeamModel(std::int32_t modelSoldId, std::int32_t battleId) {
    SendRequest<Pb::PbTeamModle>("Team.ChangeModel", [&](auto& request) {
        request.set_model_slot_id(modelSoldId);
        request.set_battle_id(battleId);
    });
}

bool ServiceUtil::ApplyTeamJoin(std::int64_t playerId, const std::string& playerName, std::int64_t applyAt,
                                std::int32_t avatar, std::int32_t cups) {
    return SendRequest<Pb::PbTeamApplication>("Team.ApplyJoin", [&](auto& request) {
        FillProfile(*request.mutable_player(), playerId, playerName, avatar, cups);
        request.set_apply_at(applyAt);
    });
}

// One command covers both replies: isAgree tells them apart, and playerId names the player whose
// application is decided.
void ServiceUtil::HandleTeamApplicaton(std::int64_t playerId, bool isAgree) {
    SendRequest<Pb::HandleTeamApplicatonRequst>("Team.HandleApplicaton", [&](auto& request) {
        request.set_player_id(playerId);
        request.set_agree(isAgree);
    });
}

void ServiceUtil::CancelTeamApplicaton(std::int64_t val) {
    SendRequest<Pb::PbInt64>("Team.CancelApplicaton", [&](auto& request) { request.set_value(val); });
}

void ServiceUtil::GetTeamInfo() { OnlineManager::RequestAsync("Team.GetTeam", nullptr); }

void ServiceUtil::TeamDequeue() { OnlineManager::RequestAsync("Team.Dequeue", nullptr); }

void ServiceUtil::ContinueQueue(std::int32_t val) {
    SendRequest<Pb::PbInt32>("Team.ContinueQueue", [&](auto& request) { request.set_value(val); });
}

} // namespace Assets::Scripts::Service
