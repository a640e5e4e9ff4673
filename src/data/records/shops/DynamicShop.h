/*
 * Plain data for conditional shop offers: a rule names a shop and its goods, and holds conditions,
 * which pair a type with number parameters.
 */
#pragma once

#include <cstdint>
#include <vector>

// Goods that are offered when something is true of the player. Nothing fills these here: the game service
// decides.
namespace Corvane::Ironvale::Common::Prototype {

// The numbers skip 4 and 5, so they can't serve as positions in a list without gaps.
enum class DynamicShopConditionType : std::int32_t {
    TotalLoginDays = 1,
    ContinuousLoginDays = 2,
    OfflineDays = 3,
    NotBuyGoodDays = 6,
    NotUnlockTankDays = 7,
    LockedTankCount = 8,
    NoUnlockSkillDays = 9,
    LockedSkillCount = 10,
    TankNotUpgradeDays = 11,
    TankLevel = 12,
    TankLackMaterial = 13,
    TankBattleCount = 14,
    UnlockDecorationDays = 15,
    LockedDecorationCount = 16,
    NoUnlockCrewDays = 17,
    LockedCrewCount = 18,
    CrewNotUpgradeDays = 19,
    CrewLevel = 20,
    CrewLackMaterial = 21,
    RegisterDays = 22,
    BuyGood = 23,
    LockItems = 24,
};

struct DynamicShopCondition {
    // Starts as 0, which is none of the enumerators, so it has to be set before the condition
    // means anything.
    DynamicShopConditionType Type{};
    std::vector<std::int32_t> Params;
};

struct DynamicShopRulePrototype {
    std::int32_t Id = 0;
    std::int32_t ShopId = 0;
    std::int32_t Priority = 0;
    std::int64_t SoldCd = 0;
    std::int64_t UnsoldCd = 0;
    std::vector<std::int32_t> Goods;
    // Nested, so that conditions stay in groups; flattening the list would lose which ones belong
    // together.
    std::vector<std::vector<DynamicShopCondition>> Conditions;
    std::int32_t RandomGoodId = 0;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::DynamicShopCondition;
using Corvane::Ironvale::Common::Prototype::DynamicShopConditionType;
using Corvane::Ironvale::Common::Prototype::DynamicShopRulePrototype;
