#pragma once

#include "battle/projectiles/Rocket.h"

namespace Client::Battle {

// A mortar's shell, which falls steeply.
class Mortar : public Rocket {
protected:
    float Gravity() const override;
};

} // namespace Client::Battle

using Client::Battle::Mortar;
