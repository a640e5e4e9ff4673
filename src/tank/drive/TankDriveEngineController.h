#pragma once

#include "battle/NotYet.h"
#include "engine/core/Math.h"
#include "tank/drive/DriveEngineBaseController.h"

namespace Client::Tank {

// Drives a tank on its wheels.
class TankDriveEngineController : public DriveEngineBaseController {
public:
    void UnsafeSetInputValues(float, float) { NotYet("TankDriveEngineController.UnsafeSetInputValues"); }
    void Brake() { NotYet("TankDriveEngineController.Brake"); }

    Engine::Vector2 inputData{0};  // steer, throttle
    bool IsHydraulic = false;      // lies on its suspension: doesn't nod, and aims finer
    bool HorizontalAiming = false; // the hull turns to aim
    bool VerticalAiming = false;
    bool IsSuspensionBreakdown = false;
    bool NoInput = true;
};

} // namespace Client::Tank

using Client::Tank::TankDriveEngineController;
