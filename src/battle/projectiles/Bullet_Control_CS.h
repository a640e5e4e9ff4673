#pragma once

#include "battle/projectiles/ProjectileBase.h"

namespace Client::Battle {

// A shell.
class Bullet_Control_CS : public ProjectileBase {};

} // namespace Client::Battle

using Client::Battle::Bullet_Control_CS;
