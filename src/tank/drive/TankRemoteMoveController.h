#pragma once

#include "battle/NotYet.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Moves the copies of tanks that another client simulates.
class TankRemoteMoveController : public TankControllerBase {
public:
    void SetSyncInput(float, float) { NotYet("TankRemoteMoveController.SetSyncInput"); }
    void EnablePhysics() { NotYet("TankRemoteMoveController.EnablePhysics"); }
    void DisablePhysics() { NotYet("TankRemoteMoveController.DisablePhysics"); }
};

} // namespace Client::Tank

using Client::Tank::TankRemoteMoveController;
