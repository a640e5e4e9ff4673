#pragma once

#include "tank/fire/TankBaseFireController.h"

namespace Client::Tank {

// Fires the own player's tank by what he touches.
class TankPlayerFireController : public TankBaseFireController {};

} // namespace Client::Tank

using Client::Tank::TankPlayerFireController;
