#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/OrderedMap.h"

// What can come out of a random chest. The game service opens chests; these tables show their odds.
namespace Corvane::Ironvale::Common::Prototype {

enum class ChestOutputType : std::int32_t {
    Invalid = 0,
    GoldMaterial = 1,
    WhiteTank = 2, // and so on by quality
    GreenTank = 3,
    BlueTank = 4,
    PurpleTank = 5,
    OrangeTank = 6,
    WhiteCrew = 7,
    GreenCrew = 8,
    BlueCrew = 9,
    PurpleCrew = 10,
    OrangeCrew = 11,
    Skill = 12,
    Decoration = 13,
    Credit = 14,
    TokenDoubler = 15,
    BattlePassExp = 16,
};

struct OutputCount {
    std::int32_t Count = 0;
    std::int32_t AccWeight = 0; // sum of the weights up to and including this one
};

// Amounts with their weights.
struct OutputCountList {
    // Draws one of the amounts by their weights; 0 when there is none.
    std::int32_t Draw() const;

    std::int32_t TotalWeight = 0;
    std::vector<OutputCount> Counts;
};

// No table fills it.
struct OutputAccWeight {
    ChestOutputType Type{};
    std::int32_t AccWeight = 0;
};

struct ChestOutput {
    virtual ~ChestOutput() = default;

    ChestOutputType Type{};
    std::int32_t Weight = 0; // of 100,000
    std::int32_t LuckyDecrease = 0;
    float LuckyParams1 = 0;
    float LuckyParams2 = 0;
};

struct QualityItemOutput : ChestOutput {
    OrderedMap<std::int32_t, std::int32_t> QualityWeights; // by quality
};

struct ItemChestOutput : ChestOutput {
    std::int32_t GetCount() const { return CountList.Draw(); }

    OutputCountList CountList;
};

struct GoldMaterialOutput : ChestOutput {
    std::int32_t GenGoldCount() const { return GoldCounts.Draw(); }
    std::int32_t GenTankMaterialCount() const { return TankMaterialCounts.Draw(); }
    std::int32_t GenCrewMaterialCount(std::int32_t quality) const;

    OutputCountList GoldCounts;
    std::int32_t TankMaterialTimes = 0;
    std::int32_t TankMaterialTypeCount = 0;
    OutputCountList TankMaterialCounts;
    std::int32_t CrewMaterialTimes = 0;
    std::int32_t CrewMaterialTypeCount = 0;
    OrderedMap<std::int32_t, std::int32_t> CrewMaterialQualityWeights; // by quality
    OrderedMap<std::int32_t, OutputCountList> CrewMaterialCounts;      // by quality
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::ChestOutput;
using Corvane::Ironvale::Common::Prototype::ChestOutputType;
using Corvane::Ironvale::Common::Prototype::GoldMaterialOutput;
using Corvane::Ironvale::Common::Prototype::ItemChestOutput;
using Corvane::Ironvale::Common::Prototype::OutputAccWeight;
using Corvane::Ironvale::Common::Prototype::OutputCount;
using Corvane::Ironvale::Common::Prototype::OutputCountList;
using Corvane::Ironvale::Common::Prototype::QualityItemOutput;
