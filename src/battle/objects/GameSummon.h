#pragma once

#include "tank/GameTank.h"

namespace Client::Battle {

// What a skill puts on the field for its master, and what others can shoot at. It has a tank's model, bar
// overhead and mark on the minimap, and is destroyed like one. But nothing drives it: it has no camera, no
// behaviour tree and no place in the list of tanks.
class GameSummon : public Tank::GameTank {
public:
    void Initialize() override; // also when another client simulates it from now on
    void Rebirth() override;
    void Dead(std::int32_t reason) override;
};

} // namespace Client::Battle

using Client::Battle::GameSummon;
