#pragma once

#include "battle/projectiles/Bullet_Control_CS.h"

namespace Client::Battle {

// Bursts on the first thing that it meets.
class Rocket : public Bullet_Control_CS {};

} // namespace Client::Battle

using Client::Battle::Rocket;
