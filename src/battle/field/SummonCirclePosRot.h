#pragma once

#include "engine/core/Math.h"

namespace Client::Battle {

// Where the player last wanted a summon to stand, and its angles.
struct SummonCirclePosRot {
    static inline Engine::Vector3 Pos{0}, Rot{0};
};

} // namespace Client::Battle

using Client::Battle::SummonCirclePosRot;
