#pragma once

#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Finds what the own player aims at and keeps his lock on it.
class TankLockController : public TankControllerBase {};

} // namespace Client::Tank

using Client::Tank::TankLockController;
