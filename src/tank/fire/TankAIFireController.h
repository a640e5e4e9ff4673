#pragma once

#include "tank/fire/TankBaseFireController.h"

namespace Client::Tank {

// Fires a computer tank.
class TankAIFireController : public TankBaseFireController {};

} // namespace Client::Tank

using Client::Tank::TankAIFireController;
