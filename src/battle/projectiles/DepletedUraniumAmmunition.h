#pragma once

#include "battle/projectiles/Bullet_Control_CS.h"

namespace Client::Battle {

// Goes through what it hits.
class DepletedUraniumAmmunition : public Bullet_Control_CS {};

} // namespace Client::Battle

using Client::Battle::DepletedUraniumAmmunition;
