#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <utility>

#include "data/config/RecordLists.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/rank.pb.h"
#include "session/player/rank/RankInfo.h"

namespace Client::UI::Rank {

// The leaderboards that the player has looked at since their screen was opened. Main thread only.
class PlayerRankData {
public:
    using Ranks = RecordList<RankInfo>;

    // Call it when the screen shows the leaderboards of this period. Drops all data, and ignores replies
    // about other periods from then on.
    void Open(Pb::RankRefreshType refresh);
    // Files a reply under the leaderboard that the request named.
    void SetRankData(const Ptr<Pb::RankResponse>& rankResponse, const Pb::RankRequest& rankRequst);
    void SetTotleCupsRankData(const Ptr<Pb::RankResponse>& response);
    void SetSeasonLevelRankData(const Ptr<Pb::RankResponse>& response, std::int32_t rankId);
    void SetGroupRankData(const Ptr<Pb::RankResponse>& response);
    void SetTankRankData(const Ptr<Pb::RankResponse>& response, std::int64_t tankId, std::int32_t rankId);

    Ranks& GetTotleCupsRankData() { return totleCupsRankDatas; }
    Ranks& GetGroupRankData() { return groupRankDatas; }
    Ranks& GetFullServiceSeasonRankData() { return seasonRankDatas; }
    Ranks& GetFriendSeasonRankData() { return friendSeasonRanks; }
    Ranks& GetGroupSeasonRankData() { return groupSeasonRanks; }
    // None when the tank's list was never fetched.
    Ranks* GetFullTankRank(std::int64_t tankId) { return Sort(tankRankDic.Find(tankId)); }
    Ranks* GetFriendTankRank(std::int64_t tankId) { return Sort(friendTankRankDic.Find(tankId)); }
    Ranks* GetGroupTankRank(std::int64_t tankId) { return Sort(groupTankRankDic.Find(tankId)); }
    // The score of the player, or of his group, on the global leaderboard, even below its last place. -1 when
    // it isn't known. Only leaderboards of tanks need a tank.
    std::int64_t OwnScore(Pb::RankDataType kind, std::int64_t tankId = 0) const;
    void ClearRankData();

    static Ranks* Sort(Ranks* ranks); // best first; none stays none
    // Fill in names and pictures.
    static void AddPbRankInfosData(const Pb::PbRankInfos& infos, Ranks& ranks);
    static void AddRanksInfoData(Ranks& ranks, Pb::RankObjectType rankObject);
    // Also adds friends or members who aren't in the list.
    static void AddSeasonRanksInfoData(Ranks& ranks, Pb::RankObjectType rankObject);
    static void AddPlayerData(Ranks& ranks) { Sort(&ranks); }
    // Removes players who have stopped being friends, or left the army group, since the list was made.
    static void RemoveStrangers(Ranks& ranks, Pb::RankObjectType rankObject);

private:
    std::optional<Pb::RankRefreshType> refreshType; // of the screen; none before it was opened
    OrderedMap<std::int64_t, Ranks> tankRankDic;    // by tank, like the next two
    OrderedMap<std::int64_t, Ranks> friendTankRankDic;
    OrderedMap<std::int64_t, Ranks> groupTankRankDic;
    Ranks groupRankDatas;
    Ranks seasonRankDatas;
    Ranks friendSeasonRanks;
    Ranks groupSeasonRanks;
    Ranks totleCupsRankDatas;
    std::map<std::pair<Pb::RankDataType, std::int64_t>, std::int64_t> ownScores; // by kind and tank
};

} // namespace Client::UI::Rank
