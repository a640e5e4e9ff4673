#pragma once

#include "tank/DriveRules.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// What moves a tank. This one doesn't: it is for summons that stand where they are.
class DriveEngineBaseController : public TankControllerBase, public DriveState {
public:
    // Steer and throttle, -1 to 1, right and forward positive. They hold until the next ones.
    virtual void SetValues(float /*horizontal*/, float /*vertical*/) {}
    // Speeds in units a second, turns in degrees a second; "acce" is the time from rest to 32 km/h.
    virtual void ApplyProperties(float /*maxSpeed*/, float /*maxBackSpeed*/, float /*power*/,
                                 float /*maxAngularSpeed*/, float /*acce*/) {}
    virtual void SetEngineBreakdown(bool /*broken*/) {}

    float MaxSpeed() const { return maxSpeed; }
    float MaxBackSpeed() const { return maxBackSpeed; }
    float MaxAngularSpeed() const { return maxAngularSpeed; } // radians a second

    bool IsBreakdown = false;
};

} // namespace Client::Tank

using Client::Tank::DriveEngineBaseController;
