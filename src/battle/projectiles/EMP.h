#pragma once

#include "battle/projectiles/Rocket.h"

namespace Client::Battle {

// A rocket that stuns.
class EMP : public Rocket {};

} // namespace Client::Battle

using Client::Battle::EMP;
