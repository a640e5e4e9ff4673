#pragma once

#include "battle/projectiles/Rocket.h"

namespace Client::Battle {

// Falls steeply.
class Mortar : public Rocket {};

} // namespace Client::Battle

using Client::Battle::Mortar;
