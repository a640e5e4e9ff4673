#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// Turns a turret towards the aim point.
class Turret_Horizontal_CS : public Engine::Component {
public:
    Engine::Quaternion WorldRotation() const { return Engine::kNoRotation; } // that it turns to

    float Speed_Mag = 10;      // degrees a second
    float BackRangeAngle = 60; // of the sector at the back where the gun has limits of its own
    bool IsBreakdown = false, IsAmmobayBreakdown = false;
    bool Is_Ready = true;
};

} // namespace Client::Tank

using Client::Tank::Turret_Horizontal_CS;
