#pragma once

#include "tank/effects/TankFXController.h"

namespace Client::Tank {

// What can be seen of a summon: all that is seen of a tank but for what driving throws up.
class SummonFXController : public TankFXController {
public:
    void CreateTankMoveFX() override {}
};

} // namespace Client::Tank

using Client::Tank::SummonFXController;
