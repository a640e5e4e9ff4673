#pragma once

#include "tank/TankControllerBase.h"

namespace Client::Tank {

// What a tank does when it drives against something.
class TankCollisionController : public TankControllerBase {};

} // namespace Client::Tank

using Client::Tank::TankCollisionController;
