#pragma once

#include "tank/fire/Cannon_Fire_CS.h"

namespace Client::Tank {

// The launcher of a tank's second gun, which a skill puts in the place of the first.
class SecondaryCannonFire : public Cannon_Fire_CS {
public:
    void Initialize() override;
    bool IsSecondary() const override { return true; }
};

} // namespace Client::Tank

using Client::Tank::SecondaryCannonFire;
