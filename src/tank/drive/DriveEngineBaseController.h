#pragma once

#include "tank/TankControllerBase.h"

namespace Client::Tank {

// What moves a tank. This one doesn't.
class DriveEngineBaseController : public TankControllerBase {
public:
    virtual void SetValues(float /*horizontal*/, float /*vertical*/) {}
    virtual void ApplyProperties(float /*maxSpeed*/, float /*maxBackSpeed*/, float /*power*/,
                                 float /*maxAngularSpeed*/, float /*acce*/) {}
    virtual void SetEngineBreakdown(bool /*broken*/) {}
    float MaxSpeed() const { return maxSpeed; }
    float MaxBackSpeed() const { return maxBackSpeed; }
    float MaxAngularSpeed() const { return maxAngularSpeed; }

    bool IsBreakdown = false;
    float maxSpeed = 0, maxAngularSpeed = 0, maxBackSpeed = 0;
};

} // namespace Client::Tank

using Client::Tank::DriveEngineBaseController;
