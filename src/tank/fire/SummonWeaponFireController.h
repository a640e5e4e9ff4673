#pragma once

#include "tank/fire/TankBaseFireController.h"

namespace Client::Tank {

// Fires a summoned turret.
class SummonWeaponFireController : public TankBaseFireController {};

} // namespace Client::Tank

using Client::Tank::SummonWeaponFireController;
