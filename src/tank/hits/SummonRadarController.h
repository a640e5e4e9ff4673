#pragma once

#include "tank/hits/TankRadarController.h"

namespace Client::Tank {

// What a summoned turret sees.
class SummonRadarController : public TankRadarController {};

} // namespace Client::Tank

using Client::Tank::SummonRadarController;
