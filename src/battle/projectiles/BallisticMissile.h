#pragma once

#include "battle/projectiles/Rocket.h"

namespace Client::Battle {

// Flies straight, then falls onto its aim.
class BallisticMissile : public Rocket {};

} // namespace Client::Battle

using Client::Battle::BallisticMissile;
