#pragma once

#include "tank/effects/TankFXController.h"

namespace Client::Tank {

// What can be seen of a summoned turret.
class SummonFXController : public TankFXController {};

} // namespace Client::Tank

using Client::Tank::SummonFXController;
