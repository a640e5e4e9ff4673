#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "data/records/ranks/RankRecords.h"
#include "data/records/seasons/SeasonRecords.h"
#include "data/records/tasks/TaskRecords.h"
#include "engine/core/Lazy.h"
#include "proto/season.pb.h"

namespace Corvane::Ironvale::Common::Prototype {

// Seasons, their passes and rewards. Which season runs, the game service says. Look-ups by an unknown id give
// none and write a line into the log.
class SeasonConfig {
public:
    SeasonConfig();
    SeasonConfig(const SeasonConfig&) = delete;
    SeasonConfig& operator=(const SeasonConfig&) = delete;

    Ptr<SeasonPrototype> GetSeasonPrototype(std::int32_t prototypeId) const;
    Ptr<BattlePassPrototype> GetBattlePassPrototype(std::int32_t seasonInstanceId) const;
    // Empty for a level that the season's pass lacks.
    const ItemList& GetBattlePassRewards(std::int32_t seasonInstanceId, std::int32_t level,
                                         bool premiumPass) const;
    std::int32_t GetSeasonPassLevel(std::int32_t exp) const; // 0 below the first
    // Throws std::out_of_range for a level that isn't there.
    Ptr<BattlePassLevelPrototype> GetSeasonPassLevelPrototype(std::int32_t level) const;
    const ItemList& BuyPremiumBattlePassCost() const;              // stored with the first level
    static std::int32_t GetWeekOfSeason(const Pb::Season& season); // by the server's clock, from 1
    // Empty when there are none.
    const RecordList<SeasonWeekTaskReward>& GetTaskCountRewards(std::int32_t seasonId, TaskType type) const;
    std::int32_t GetHonorPoint(std::int32_t cups) const;

    RecordList<SeasonPrototype> Seasons;
    RecordsById<SeasonPrototype> SeasonById;
    RecordList<TankHonorPointPrototype> HonorPointPrototypes;
    RecordList<BattlePassLevelPrototype> BattlePassLevels;
    RecordsById<BattlePassLevelPrototype> BattlePassLevelDict;
    std::int32_t BattlePassMaxExp = 0;
    std::int32_t BattlePassMaxLevel = 0;

    // By season.
    Lazy<RecordsById<BattlePassPrototype>> SeasonBattlePass;
    Lazy<RecordGroups<SeasonSummarizePrototype>> SeasonSummarizes;
    Lazy<OrderedMap<std::int32_t, RecordGroups<SeasonWeekTaskReward, TaskType>>> SeasonTaskRewards;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::SeasonConfig;
