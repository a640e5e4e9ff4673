#pragma once

#include "engine/core/Math.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Sets the centre of mass of the tank's body, once.
class TankCenterOfMassController : public TankControllerBase {
public:
    const Engine::Vector3& Center() const { return center; }

protected:
    void OnCreate() override { Get<Engine::Body>()->SetCenterOfMass(center); }

private:
    Engine::Vector3 center{0, 0.9f, 0}; // in the tank's own frame
};

} // namespace Client::Tank

using Client::Tank::TankCenterOfMassController;
