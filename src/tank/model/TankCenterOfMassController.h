#pragma once

#include "engine/core/Math.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Sets the centre of mass of the tank's body.
class TankCenterOfMassController : public TankControllerBase {
public:
    const Engine::Vector3& Center() const { return center; }

    Engine::Vector3 center{0}; // in the tank's own frame
};

} // namespace Client::Tank

using Client::Tank::TankCenterOfMassController;
