#pragma once

#include "tank/hits/TankArmorController.h"

namespace Client::Tank {

// The hits on a summoned turret.
class SummonWeaponArmorController : public TankArmorController {};

} // namespace Client::Tank

using Client::Tank::SummonWeaponArmorController;
