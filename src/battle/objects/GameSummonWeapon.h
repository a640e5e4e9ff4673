#pragma once

#include "battle/objects/GameSummon.h"

namespace Client::Battle {

// A turret that fights by itself.
class GameSummonWeapon : public GameSummon {
public:
    void Initialize() override;
};

} // namespace Client::Battle

using Client::Battle::GameSummonWeapon;
