#pragma once

#include "engine/core/Math.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Drives a computer tank of this client to where its tree wants it.
class TankAIMoveController : public TankControllerBase {
public:
    Engine::Vector3 TargetPosition{0}; // zero: nowhere
    bool Astern = false;               // full reverse
};

} // namespace Client::Tank

using Client::Tank::TankAIMoveController;
