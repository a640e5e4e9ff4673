#pragma once

#include <cstdint>
#include <vector>

#include "data/config/RecordLists.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/common.pb.h"
#include "proto/friend.pb.h"

// The player's friends with their records, and who has asked whom. Main thread only.
class FriendData {
public:
    std::int32_t FriendCnt() const { return static_cast<std::int32_t>(firendList.size()); }
    bool IsFriend(std::int64_t pId) const;
    std::int32_t maxFriendCnt() const;
    const std::vector<std::int64_t>& GetFriendData() const { return firendList; }
    Ptr<Pb::PlayerInfo> GetPlayerInfoByPlayerId(std::int64_t playerId) const;
    // Most cups first. Once the records were fetched, the player himself is in the list too.
    const RecordList<Pb::PlayerInfo>& GetFriendInfoList();
    const OrderedMap<std::int64_t, Ptr<Pb::FriendInvitation>>& FriendInvitations() const {
        return recvInvitationDic;
    }
    bool CheckPlayerIsInFriendInvitation(std::int64_t playerId) const {
        return recvInvitationDic.Contains(playerId);
    }
    Ptr<Pb::PlayerInfo> GetFriendInvitation(std::int64_t playerId) const; // the inviter
    const RecordList<Pb::PbRecommendFriend>& RecommendFriendList() const { return recommendFriendList; }
    bool IsAddInRequest(std::int64_t friendId) const;
    const std::vector<std::int64_t>& NewPlayerId() const { return newPlayerId; }
    std::vector<std::int64_t> GetLinkedPlayerIds() const; // friends and inviters whose records are missing

    // Fetches missing records, once. True when a request was sent: "UpdateLinkedPlayers" follows.
    bool CheckIsInitFriendData();
    void FetchAnew(); // all records; the same event follows
    void SetFriendData(const Ptr<Pb::PbFriendData>& friendRespon);
    void SetFriendPlayerInfo(const google::protobuf::RepeatedPtrField<std::string>& bytes);
    void UpdateFriendInfos(const RecordList<Pb::PlayerInfo>& playerInfos);
    void ChangePlayerInfoState(const Ptr<Pb::PlayerInfo>& playerInfo);

    void AddNewFriend(const Ptr<Pb::PlayerInfo>& playerInfo);
    void AddNewPlayerId(std::int64_t playerId) { newPlayerId.push_back(playerId); }
    void ClearPlayerId() { newPlayerId.clear(); }
    void RemoveFriend(std::int64_t playerId);
    void AddNewFriendInvitation(const Ptr<Pb::NewFriendInvitation>& friendInvitation);
    void RemoveFriendInvitations(std::int64_t playerId);
    void ClearFriendInvitations() { recvInvitationDic.Clear(); }
    void SetRecommendFriendList(const Ptr<Pb::RecommendFriendResponse>& recommond);
    void ClearRecommondFriend() { recommendFriendList.clear(); }
    void RemoveRecommendFriend(std::int64_t playerId);
    void SetFriendRequestList(std::int64_t friendId);
    void RemoveFriendRequestList(std::int64_t friendId);

    bool IsInitData = false; // the records were fetched, or there was nothing to fetch

private:
    void StoreInfo(const Ptr<Pb::PlayerInfo>& info); // last in the list, in place of an older record

    std::vector<std::int64_t> firendList;
    OrderedMap<std::int64_t, Ptr<Pb::PlayerInfo>> playerInfoDic;
    RecordList<Pb::PlayerInfo> playerInfoList;
    OrderedMap<std::int64_t, Ptr<Pb::FriendInvitation>> recvInvitationDic; // by inviter
    RecordList<Pb::PlayerInfo> invitationList;                             // the inviters
    RecordList<Pb::PbRecommendFriend> recommendFriendList;
    std::vector<std::int64_t> friendRequestList; // invited by the player, without an answer yet
    std::vector<std::int64_t> newPlayerId;       // became friends since the start
};
