#pragma once

#include "tank/hits/TankArmorController.h"

namespace Client::Tank {

// The hits on a summoned turret, whose armour is never shown.
class SummonWeaponArmorController : public TankArmorController {
public:
    void ShowArmorSurfaces(bool /*show*/) override {}
};

} // namespace Client::Tank

using Client::Tank::SummonWeaponArmorController;
