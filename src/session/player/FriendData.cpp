/*
 * Keeps friend ids, invitations and recommendations, and fetches player records for the ids that
 * lack one. SetFriendData brings the ids, CheckIsInitFriendData or FetchAnew asks for the records,
 * and SetFriendPlayerInfo sorts the answer into friends and inviters. The ids have to come first,
 * since IsFriend decides where a record goes. Records of friends sit in a map and a list that must
 * change together, and the start or end of a friendship is passed on to LinkedPlayerMgr.
 */
#include "session/player/FriendData.h"

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/util/Protobuf.h"
#include "session/player/LinkedPlayerMgr.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/chat/ChatData.h"
#include "session/service/ServiceUtil.h"

namespace {

bool Contains(const std::vector<std::int64_t>& ids, std::int64_t id) {
    return std::ranges::find(ids, id) != ids.end();
}

void AddOnce(std::vector<std::int64_t>& ids, std::int64_t id) {
    if (!Contains(ids, id)) ids.push_back(id);
}

template <class Ids>
std::vector<std::int64_t> ListOf(const Ids& ids) {
    return {ids.begin(), ids.end()};
}

} // namespace

bool FriendData::IsFriend(std::int64_t pId) const { return Contains(firendList, pId); }
bool FriendData::IsAddInRequest(std::int64_t friendId) const { return Contains(friendRequestList, friendId); }

std::int32_t FriendData::maxFriendCnt() const {
    return ConfigManager::Instance()->GetOption("max_friend_count", 100);
}

Ptr<Pb::PlayerInfo> FriendData::GetPlayerInfoByPlayerId(std::int64_t playerId) const {
    const Ptr<Pb::PlayerInfo>* info = playerInfoDic.Find(playerId);
    return info ? *info : nullptr;
}

const RecordList<Pb::PlayerInfo>& FriendData::GetFriendInfoList() {
    // SetCups runs on the records first, because the sort below goes by cups.
    for (const Ptr<Pb::PlayerInfo>& info : playerInfoList)
        PlayerData::Instance().SetCups(*info);
    SortByCups(playerInfoList);
    return playerInfoList;
}

Ptr<Pb::PlayerInfo> FriendData::GetFriendInvitation(std::int64_t playerId) const {
    return FindById(invitationList, playerId);
}

// Friends are looked up in playerInfoDic, inviters in invitationList, since their records are
// stored apart.
std::vector<std::int64_t> FriendData::GetLinkedPlayerIds() const {
    std::vector<std::int64_t> missing;
    for (const std::int64_t id : firendList)
        if (!playerInfoDic.Contains(id)) missing.push_back(id);
    for (const auto& [id, invitation] : recvInvitationDic)
        if (!FindById(invitationList, id)) missing.push_back(id);
    return missing;
}

bool FriendData::CheckIsInitFriendData() {
    if (IsInitData) return false;
    const std::vector<std::int64_t> missing = GetLinkedPlayerIds();
    // With nothing missing, the data counts as fetched at once and the caller gets false, so he
    // needn't wait for an event.
    IsInitData = missing.empty(); // otherwise the answer sets it
    if (!missing.empty()) ServiceUtil::GetFrindPlayersInfo(missing);
    return !missing.empty();
}

void FriendData::FetchAnew() {
    std::vector<std::int64_t> ids = firendList;
    for (const auto& [id, invitation] : recvInvitationDic)
        ids.push_back(id);
    // With nobody to ask about, no answer would come. The event is posted here, so that listeners
    // waiting for it still get it.
    if (ids.empty())
        NotificationCenter::DefaultCenter().PostNotification("UpdateLinkedPlayers");
    else
        ServiceUtil::GetFrindPlayersInfo(ids);
}

void FriendData::SetFriendData(const Ptr<Pb::PbFriendData>& friendRespon) {
    if (!friendRespon) return;
    // The new list is in place before the loop, so IsFriend tests against it. From 1, 2, 3 to 2,
    // 3, 4 only 1 is removed; 4 gets his record with a later fetch. Looping over the old copy also
    // lets RemoveFriend change firendList meanwhile.
    const std::vector<std::int64_t> before = std::exchange(firendList, ListOf(friendRespon->friends()));
    for (const std::int64_t id : before)
        if (!IsFriend(id)) RemoveFriend(id); // the friendship has ended, and the push that said so was missed
    friendRequestList = ListOf(friendRespon->send_invitations());
    auto invitations = PartsOf(friendRespon, friendRespon->mutable_recv_invitations());
    // Oldest first, so that of two invitations by the same player the later one is set last.
    std::ranges::stable_sort(invitations, {}, [](const auto& entry) { return entry->invitation_time(); });
    for (const Ptr<Pb::FriendInvitation>& invitation : invitations)
        recvInvitationDic.Set(invitation->player_id(), invitation);
}

void FriendData::SetFriendPlayerInfo(const google::protobuf::RepeatedPtrField<std::string>& bytes) {
    // An empty answer leaves IsInitData as it was, so CheckIsInitFriendData may ask again.
    if (bytes.empty()) return;
    IsInitData = true;
    for (const Ptr<Pb::PlayerInfo>& info : ReadPlayers(bytes)) {
        if (IsFriend(info->id())) {
            StoreInfo(info);
        } else if (info->id() != PlayerData::OwnId()) {
            // Whoever is neither a friend nor the player himself is taken for an inviter. An older
            // record goes first, so that he is listed once.
            EraseById(invitationList, info->id());
            invitationList.push_back(info);
        }
    }
    // The player's own record joins the list, so that he is ranked among his friends.
    // LinkedPlayerMgr skips it.
    StoreInfo(PlayerData::Instance().Info());
    PlayerData::Instance().LinkedPlayerMgr->Update(playerInfoList);
}

void FriendData::UpdateFriendInfos(const RecordList<Pb::PlayerInfo>& playerInfos) {
    for (const Ptr<Pb::PlayerInfo>& info : playerInfos)
        StoreInfo(info);
    // StoreInfo moves each record to the end, so the order by cups has to be restored.
    SortByCups(playerInfoList);
}

void FriendData::ChangePlayerInfoState(const Ptr<Pb::PlayerInfo>& playerInfo) {
    // Only players already stored are updated; otherwise a stranger's change of state would put
    // him among the friends.
    if (!playerInfoDic.Contains(playerInfo->id())) return;
    PlayerData::Instance().SetCups(*playerInfo);
    UpdateFriendInfos({playerInfo});
}

void FriendData::StoreInfo(const Ptr<Pb::PlayerInfo>& info) {
    playerInfoDic.Set(info->id(), info);
    // The old record is erased from the list before the new one is added, which keeps one entry
    // per id, as in the map.
    EraseById(playerInfoList, info->id());
    playerInfoList.push_back(info);
}

// Moves a player from all pending states to friendship: the request, the invitation, the inviter's
// record and the recommendation go, then his record is stored as a friend's. LinkedPlayerMgr lists
// him only if his status says online.
void FriendData::AddNewFriend(const Ptr<Pb::PlayerInfo>& playerInfo) {
    AddOnce(firendList, playerInfo->id());
    // Each may have invited the other.
    RemoveFriendRequestList(playerInfo->id());
    recvInvitationDic.Erase(playerInfo->id());
    EraseById(invitationList, playerInfo->id());
    RemoveRecommendFriend(playerInfo->id());
    StoreInfo(playerInfo);
    newPlayerId.push_back(playerInfo->id());
    PlayerData::Instance().LinkedPlayerMgr->AddFriend(playerInfo);
}

void FriendData::RemoveFriend(std::int64_t playerId) {
    // Finds nothing when SetFriendData calls, which has already replaced the list. The steps below
    // are still needed then.
    std::erase(firendList, playerId);
    if (playerInfoDic.Erase(playerId)) EraseById(playerInfoList, playerId);
    PlayerData::Instance().LinkedPlayerMgr->RemoveFriend(playerId);
    PlayerData::Instance().ChatData->DeleteFriendChat(playerId);
    NotificationCenter::DefaultCenter().PostNotification("CancelTeamMemberInvite", playerId, false);
    NotificationCenter::DefaultCenter().PostNotification("FlushFriendChatIcon", playerId);
}

void FriendData::AddNewFriendInvitation(const Ptr<Pb::NewFriendInvitation>& friendInvitation) {
    // Without this test, mutable_player would create an empty record, and an invitation from
    // player 0 would be stored.
    if (!friendInvitation || !friendInvitation->has_player()) return;
    const Ptr<Pb::PlayerInfo> inviter(friendInvitation, friendInvitation->mutable_player());
    const auto invitation = MakePtr<Pb::FriendInvitation>();
    invitation->set_player_id(inviter->id());
    *invitation->mutable_source() = friendInvitation->source();
    invitation->set_invitation_time(friendInvitation->invitation_time());
    recvInvitationDic.Set(inviter->id(), invitation);
    EraseById(invitationList, inviter->id());
    invitationList.push_back(inviter);
}

void FriendData::RemoveFriendInvitations(std::int64_t playerId) {
    if (GetFriendInvitation(playerId) && recvInvitationDic.Erase(playerId))
        EraseById(invitationList, playerId);
}

void FriendData::SetRecommendFriendList(const Ptr<Pb::RecommendFriendResponse>& recommond) {
    // An empty answer keeps the earlier recommendations.
    if (!recommond || recommond->players().empty()) return;
    recommendFriendList = PartsOf(recommond, recommond->mutable_players());
    // Ascending, so those whose last battle is longest ago come first.
    std::ranges::stable_sort(recommendFriendList, {},
                             [](const auto& player) { return player->last_battle_at(); });
}

void FriendData::RemoveRecommendFriend(std::int64_t playerId) {
    const auto found = std::ranges::find_if(recommendFriendList, [&](const auto& entry) {
        // An entry holds its player in serialized form, so it has to be read before the ids can be
        // compared.
        return Protobuf::Deserialize<Pb::PlayerInfo>(entry->player())->id() == playerId;
    });
    if (found != recommendFriendList.end()) recommendFriendList.erase(found);
}

void FriendData::SetFriendRequestList(std::int64_t friendId) { AddOnce(friendRequestList, friendId); }
void FriendData::RemoveFriendRequestList(std::int64_t friendId) { std::erase(friendRequestList, friendId); }
