#pragma once

#include "battle/projectiles/Rocket.h"

namespace Client::Battle {

// Stuns.
class EMP : public Rocket {};

} // namespace Client::Battle

using Client::Battle::EMP;
