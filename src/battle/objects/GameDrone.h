#pragma once

#include "tank/GameTank.h"

namespace Client::Battle {

// A summoned drone, which hovers over its master.
class GameDrone : public Tank::GameTank {};

} // namespace Client::Battle

using Client::Battle::GameDrone;
