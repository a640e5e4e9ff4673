#pragma once

#include "tank/GameTank.h"

namespace Client::Battle {

// A summoned turret.
class GameSummonWeapon : public Tank::GameTank {};

} // namespace Client::Battle

using Client::Battle::GameSummonWeapon;
