#pragma once

#include "tank/fire/Cannon_Fire_CS.h"

namespace Client::Tank {

// The launcher of a tank's second gun.
class SecondaryCannonFire : public Cannon_Fire_CS {};

} // namespace Client::Tank

using Client::Tank::SecondaryCannonFire;
