#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/battle_object.pb.h"

namespace Corvane::Ironvale::Common::Prototype {

// Where computer tanks go to fight.
struct CombatZone {
    std::int32_t Number = 0;
    Pb::PbPoint Location;
};

// Where computer tanks go to look for enemies.
struct AiSearchLocation {
    std::int32_t Number = 0;
    Pb::PbPoint Location;
};

// Places for tanks of one type on one side.
struct RespawnGroup {
    std::int32_t Id = 0;
    std::int32_t Order = 0;    // the side, 1 or 2
    std::int32_t ShipType = 0; // a TankType
    std::vector<Pb::SenceLocation> Locations;
};

// All respawn groups of one battle.
struct RespawnLocations {
    void Add(const Ptr<RespawnGroup>& group);

    std::vector<Ptr<RespawnGroup>> Locations;
    OrderedMap<std::int32_t, std::vector<Pb::SenceLocation>> LocationsByAlliance;
    OrderedMap<std::int32_t, OrderedMap<std::int32_t, std::vector<Ptr<RespawnGroup>>>>
        LocationsByOrder; // side, type
};

struct CaptureAreaConfig {
    // The increment for a number of players on the area; the last entry serves all larger ones. Throws
    // std::out_of_range for an area without increments.
    std::int32_t GetIncrement(std::int32_t playerCount) const;

    std::int32_t Number = 0;
    bool IsDisposable = false;
    std::int32_t InitOwner = 0;
    std::int32_t TotalPoint = 0;
    std::vector<std::int32_t> IncrementPoints;
    std::int32_t CapturedScore = 0;
    std::int32_t CapturingScore = 0;
    std::int32_t X = 0;
    std::int32_t Y = 0;
    std::int32_t R = 0;
};

// How a capture battle is scored.
struct BattleSceneCapture {
    std::int32_t BattleId = 0;
    std::int32_t TotalScore = 0;
    std::int32_t InitScore = 0;
    OrderedMap<std::int64_t, std::int32_t> SinkScore; // by TankType
    OrderedMap<std::int32_t, Ptr<CaptureAreaConfig>> CaptureAreas;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::AiSearchLocation;
using Corvane::Ironvale::Common::Prototype::BattleSceneCapture;
using Corvane::Ironvale::Common::Prototype::CaptureAreaConfig;
using Corvane::Ironvale::Common::Prototype::CombatZone;
using Corvane::Ironvale::Common::Prototype::RespawnGroup;
using Corvane::Ironvale::Common::Prototype::RespawnLocations;
