#pragma once

#include <cstdint>

#include "data/records/battles/BattlePrototype.h"

namespace Corvane::Ironvale::Common::Prototype {

// Whether the mode is a survival battle, alone or in pairs.
inline bool IsSurvival(std::int32_t modeId) {
    return modeId == BattleModeId::SurvivalSolo || modeId == BattleModeId::Survival;
}

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::IsSurvival;
