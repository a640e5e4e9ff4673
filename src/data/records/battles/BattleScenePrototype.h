#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Ptr.h"
#include "proto/battle_object.pb.h"

namespace Corvane::Ironvale::Common::Prototype {

// A map. Places and extents are metres.
struct BattleScenePrototype {
    std::int32_t Id = 0;
    std::string Name;
    std::string KeyName;
    std::string Map;         // the scene to load
    std::int32_t RangeX = 0; // of the playable area
    std::int32_t RangeZ = 0;
    std::string CombatZone; // no table fills it
    std::string I18NName;
    std::string I18NDetail;
    std::string Icon;
    Pb::PbPoint Center;
    std::int32_t FullRangeX = 0; // of the whole map
    std::int32_t FullRangeZ = 0;

    // How the end of a battle is shown; each may be none.
    Ptr<Pb::PbLocation> Camera;
    Ptr<Pb::PbLocation> First;
    Ptr<Pb::PbLocation> Second;
    Ptr<Pb::PbLocation> Third;
    std::int32_t Angle = 0;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::BattleScenePrototype;
