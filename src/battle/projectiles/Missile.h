#pragma once

#include "battle/projectiles/Bullet_Control_CS.h"

namespace Client::Battle {

// Follows its target.
class Missile : public Bullet_Control_CS {};

} // namespace Client::Battle

using Client::Battle::Missile;
