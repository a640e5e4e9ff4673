#pragma once

#include <cstdint>
#include <string>

#include "data/records/items/ItemList.h"

// How a player rises. Each table is in the order of its threshold, and a rank is its place in it, from 1.
namespace Corvane::Ironvale::Common::Prototype {

// The level of the account.
struct PlayerRankPrototype {
    std::int32_t Rank = 0;
    std::string Keyname;
    std::string Name;
    std::string I18NName;
    std::int32_t Experience = 0; // total that the rank needs
    ItemList Rewards;
};

// The player's title.
struct MilitaryRankPrototype {
    std::int32_t Rank = 0;
    std::int32_t Cups = 0;
    std::string Keyname;
    std::string Name;
    std::string I18NName;
};

// The title of one of the player's tanks.
struct TankHonorPrototype {
    std::int32_t Rank = 0;
    std::int32_t Cups = 0; // won with the tank
    std::string Keyname;
    std::string Name;
    std::string I18NName;
    std::int32_t HonorPoint = 0;
};

struct TankHonorPointPrototype {
    std::int32_t TankCups = 0;
    std::int32_t HonorPoint = 0;
};

// A step of the profile road.
struct GrowthPrototype {
    std::int32_t RewardId = 0;
    std::int32_t ShowOrder = 0;
    std::int32_t Cups = 0; // needed; the most that the player ever had counts
    ItemList BasicRewards;
    std::string Unlock; // a mode slot's id, or empty
    bool Show = false;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::GrowthPrototype;
using Corvane::Ironvale::Common::Prototype::MilitaryRankPrototype;
using Corvane::Ironvale::Common::Prototype::PlayerRankPrototype;
using Corvane::Ironvale::Common::Prototype::TankHonorPointPrototype;
using Corvane::Ironvale::Common::Prototype::TankHonorPrototype;
