#pragma once

#include "battle/NotYet.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Blows the turret off when the ammunition explodes, and puts it back.
class TankAmmobayBreakdownController : public TankControllerBase {
public:
    void Revert() { NotYet("TankAmmobayBreakdownController.Revert"); }
    void PlayAnimation() { NotYet("TankAmmobayBreakdownController.PlayAnimation"); }
};

} // namespace Client::Tank

using Client::Tank::TankAmmobayBreakdownController;
