#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/items/ItemList.h"

// Times are milliseconds since 1970.
namespace Corvane::Ironvale::Common::Prototype {

struct SeasonPrototype {
    std::int32_t Id = 0;
    std::string Theme;  // text key
    std::string Status; // "enable" for one that is switched on
    std::int64_t BeginAt = 0;
    std::int64_t EndAt = 0;
    std::vector<std::int32_t> BigRewards; // pass levels to show off, the main one last
    std::string BigRewardPic;
    std::int64_t RefreshAt = 0; // when the next season takes over
};

struct BattlePassLevelPrototype {
    std::int32_t Level = 0;
    std::int32_t Experience = 0; // total that the level needs
    ItemList BuyCost;
};

struct BattlePassLevel {
    std::int32_t Level = 0;
    ItemList NormalRewards;
    ItemList PremiumRewards;
};

// The rewards of one season's pass.
struct BattlePassPrototype {
    std::int32_t SeasonInstanceId = 0;
    std::vector<BattlePassLevel> Levels;
};

// What a player gets for his cups at the end of a season.
struct SeasonSummarizePrototype {
    std::int32_t SeasonInstanceId = 0;
    std::int32_t Cups = 0;
    ItemList Rewards;
};

// The reward for a number of tasks finished in a week.
struct SeasonWeekTaskReward {
    std::int32_t Week = 0;
    std::int32_t RewardIndex = 0;
    std::int32_t TaskCount = 0;
    ItemList Rewards;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::BattlePassLevel;
using Corvane::Ironvale::Common::Prototype::BattlePassLevelPrototype;
using Corvane::Ironvale::Common::Prototype::BattlePassPrototype;
using Corvane::Ironvale::Common::Prototype::SeasonPrototype;
using Corvane::Ironvale::Common::Prototype::SeasonSummarizePrototype;
using Corvane::Ironvale::Common::Prototype::SeasonWeekTaskReward;
