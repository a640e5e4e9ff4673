#pragma once

#include "battle/NotYet.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Ties the battle's camera to a tank.
class TankCameraController : public TankControllerBase {
public:
    void AttachCamera() { NotYet("TankCameraController.AttachCamera"); }
    void DetachCamera() { NotYet("TankCameraController.DetachCamera"); }
    void ResetCameraPos() { NotYet("TankCameraController.ResetCameraPos"); }
    void Sniper(bool) { NotYet("TankCameraController.Sniper"); }
};

} // namespace Client::Tank

using Client::Tank::TankCameraController;
