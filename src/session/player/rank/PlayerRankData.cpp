/*
 * Files leaderboard replies into lists by kind, by audience and, for tanks, by tank id.
 * SetRankData looks up the request's row in the configuration, drops replies about another period,
 * notes the player's own score and passes the reply to the setter for its data type. Each setter
 * rebuilds its list from ids and scores, then fills in names: from the reply for global lists,
 * from the local friend and group data for the others. Lists of tanks are sorted when they are
 * read, the others when they are stored. Open has to come first, as it sets the period and empties
 * the lists.
 */
#include "session/player/rank/PlayerRankData.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Protobuf.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/group/GroupData.h"

namespace Client::UI::Rank {

namespace {

// Without a reply the list is empty, so a setter that gets none still replaces what it held
// before. Names stay blank here and are filled in by the Add methods.
PlayerRankData::Ranks Entries(const Ptr<Pb::RankResponse>& response) {
    PlayerRankData::Ranks ranks;
    if (!response) return ranks;
    for (const Pb::RankData& data : response->r_datas()) {
        ranks.push_back(MakePtr<RankInfo>());
        ranks.back()->id = data.id();
        ranks.back()->Score = data.score();
    }
    return ranks;
}

Ptr<RankInfo> Find(const PlayerRankData::Ranks& ranks, std::int64_t id) {
    return FindRecord(ranks, [&](const auto& rank) { return rank->id == id; });
}

void Name(RankInfo& rank, const Pb::PlayerInfo& player) {
    rank.playerName = player.name();
    rank.avatar = player.avatar();
}

// The tank is the second parameter, after the season.
std::int64_t TankOf(const Pb::RankRequest& request) {
    // Parameters (3, 40) give tank 40. With (3) alone the result is 0, which is also the default
    // tank of OwnScore, so scores that belong to no tank are found again under 0.
    return request.params_size() > 1 ? request.params(1) : 0;
}

Ptr<RankPrototype> RowOf(std::int32_t rankId) {
    return ConfigManager::Instance()->RankConfigMgr->GetRankPrototype(rankId);
}

} // namespace

// The period is set along with the clearing, so a late reply about the period shown before can't
// get into the emptied lists.
void PlayerRankData::Open(Pb::RankRefreshType refresh) {
    refreshType = refresh;
    ClearRankData();
}

void PlayerRankData::SetRankData(const Ptr<Pb::RankResponse>& rankResponse,
                                 const Pb::RankRequest& rankRequst) {
    const Ptr<RankPrototype> row = RowOf(rankRequst.rank_id());
    // Before Open there is no period to compare, and replies about any period are accepted.
    if (!row || (refreshType && row->RefreshType != *refreshType)) return;
    // Only the global leaderboard sets the own score. Replies for friends or the group leave it
    // alone, as does a global one in which the player takes no part.
    if (row->ObjectType == Pb::GlobalType && rankResponse && rankResponse->r_infos().is_partake())
        ownScores[{row->DataType, TankOf(rankRequst)}] = rankResponse->r_infos().score();
    switch (row->DataType) {
    case Pb::PlayerCups: return SetTotleCupsRankData(rankResponse);
    case Pb::PlayerBattlePass: return SetSeasonLevelRankData(rankResponse, row->RankId);
    case Pb::GroupCups: return SetGroupRankData(rankResponse);
    case Pb::TankCups:
        // Without the second parameter TankOf would give 0 and the list would be filed under a
        // tank that nobody asked for.
        if (rankRequst.params_size() >= 2) SetTankRankData(rankResponse, TankOf(rankRequst), row->RankId);
        return;
    }
}

void PlayerRankData::SetTotleCupsRankData(const Ptr<Pb::RankResponse>& response) {
    totleCupsRankDatas = Entries(response);
    Sort(&totleCupsRankDatas);
    // Names are matched by id, not by position, so it makes no difference that the list is already
    // sorted.
    if (response) AddPbRankInfosData(response->r_infos(), totleCupsRankDatas);
}

void PlayerRankData::SetGroupRankData(const Ptr<Pb::RankResponse>& response) {
    groupRankDatas = Entries(response);
    if (response) AddPbRankInfosData(response->r_infos(), groupRankDatas);
    Sort(&groupRankDatas);
}

void PlayerRankData::SetSeasonLevelRankData(const Ptr<Pb::RankResponse>& response, std::int32_t rankId) {
    const Ptr<RankPrototype> row = RowOf(rankId);
    if (!row) return;
    // The row's object type picks the list. A type other than these three changes nothing.
    if (row->ObjectType == Pb::GlobalType) {
        seasonRankDatas = Entries(response);
        if (response) AddPbRankInfosData(response->r_infos(), seasonRankDatas);
        AddPlayerData(seasonRankDatas);
    } else if (row->ObjectType == Pb::FirendType || row->ObjectType == Pb::GroupType) {
        Ranks& ranks = row->ObjectType == Pb::FirendType ? friendSeasonRanks : groupSeasonRanks;
        ranks = Entries(response);
        // This has to come before the sorting, since it appends friends or members at the end of
        // the list.
        AddSeasonRanksInfoData(ranks, row->ObjectType);
        AddPlayerData(ranks);
    }
}

void PlayerRankData::SetTankRankData(const Ptr<Pb::RankResponse>& response, std::int64_t tankId,
                                     std::int32_t rankId) {
    const Ptr<RankPrototype> row = RowOf(rankId);
    if (!row) return;
    if (row->ObjectType == Pb::GlobalType) {
        // The assignment also makes an entry when the reply is none or empty. GetFullTankRank then
        // returns an empty list, which callers can tell from the null of a tank that was never
        // fetched.
        Ranks& ranks = tankRankDic[tankId] = Entries(response);
        if (response) AddPbRankInfosData(response->r_infos(), ranks);
    } else if (row->ObjectType == Pb::FirendType || row->ObjectType == Pb::GroupType) {
        auto& ofTanks = row->ObjectType == Pb::FirendType ? friendTankRankDic : groupTankRankDic;
        // Unlike the season lists, these aren't filled up with friends or members who have no
        // score for the tank. Sorting is left to the getters.
        AddRanksInfoData(ofTanks[tankId] = Entries(response), row->ObjectType);
    }
}

void PlayerRankData::ClearRankData() {
    for (Ranks* ranks :
         {&groupRankDatas, &seasonRankDatas, &friendSeasonRanks, &groupSeasonRanks, &totleCupsRankDatas})
        ranks->clear();
    for (auto* ofTanks : {&tankRankDic, &friendTankRankDic, &groupTankRankDic})
        ofTanks->Clear();
    ownScores.clear();
}

// Returns -1 rather than 0 for an unknown score, because 0 can be a real one.
std::int64_t PlayerRankData::OwnScore(Pb::RankDataType kind, std::int64_t tankId) const {
    const auto score = ownScores.find({kind, tankId});
    return score == ownScores.end() ? -1 : score->second;
}

PlayerRankData::Ranks* PlayerRankData::Sort(Ranks* ranks) {
    // The sort is stable, so entries with equal scores keep the order in which they were added and
    // don't change places when a getter sorts the list again.
    if (ranks) std::ranges::stable_sort(*ranks, std::greater(), [](const auto& rank) { return rank->Score; });
    return ranks;
}

void PlayerRankData::AddPbRankInfosData(const Pb::PbRankInfos& infos, Ranks& ranks) {
    for (const std::string& bytes : infos.infos()) {
        // The try block stands inside the loop so that one unreadable record costs only its own
        // name, and the rest are still filled in.
        try {
            // Players are read like this too: their records lack only the member counts.
            const auto info = Protobuf::Deserialize<Pb::RankGroupInfo>(bytes);
            const Ptr<RankInfo> rank = Find(ranks, info->id());
            // Details about an id that has no score entry are ignored. This method never adds
            // places to the list.
            if (!rank) continue;
            const bool isGroup = infos.info_type() == Pb::RGroup;
            rank->playerName = info->name();
            rank->avatar = info->avatar();
            rank->curMember = isGroup ? info->cur_members() : 0;
            rank->maxMember = isGroup ? info->max_members() : 0;
        } catch (const std::exception& e) {
            logger->Error("A name on a leaderboard can't be read", e);
        }
    }
}

// An id that isn't found among the friends or members keeps its place and score with an empty
// name. Other object types look nothing up.
void PlayerRankData::AddRanksInfoData(Ranks& ranks, Pb::RankObjectType rankObject) {
    const PlayerData& player = PlayerData::Instance();
    for (const Ptr<RankInfo>& rank : ranks) {
        Ptr<Pb::PlayerInfo> info;
        if (rankObject == Pb::FirendType) info = player.FriendData->GetPlayerInfoByPlayerId(rank->id);
        if (rankObject == Pb::GroupType) info = player.GroupData->GetPlayerInfobyId(rank->id);
        if (info) Name(*rank, *info);
    }
}

void PlayerRankData::RemoveStrangers(Ranks& ranks, Pb::RankObjectType rankObject) {
    const PlayerData& player = PlayerData::Instance();
    std::erase_if(ranks, [&](const auto& rank) {
        // The player is neither his own friend nor dependent on the member list here, so his own
        // place is kept before either test.
        if (rank->id == PlayerData::OwnId()) return false;
        if (rankObject == Pb::FirendType) return !player.FriendData->IsFriend(rank->id);
        return rankObject == Pb::GroupType && !player.GroupData->GetPlayerInfobyId(rank->id);
    });
}

void PlayerRankData::AddSeasonRanksInfoData(Ranks& ranks, Pb::RankObjectType rankObject) {
    const PlayerData& player = PlayerData::Instance();
    for (const Ptr<Pb::PlayerInfo>& info : rankObject == Pb::FirendType
                                               ? player.FriendData->GetFriendInfoList()
                                               : player.GroupData->PlayerInfoList()) {
        Ptr<RankInfo> rank = Find(ranks, info->id());
        if (!rank) {
            // Friends or members missing from the reply still get a place, with a score of 1.
            // After sorting they stand below those with higher scores: replies of 5 and 3 and one
            // friend added give 5, 3, 1.
            rank = MakePtr<RankInfo>();
            rank->id = info->id();
            rank->Score = 1;
            ranks.push_back(rank);
        }
        // Applies to found and added entries alike, so local names and pictures replace whatever
        // the entry held.
        Name(*rank, *info);
    }
}

} // namespace Client::UI::Rank
