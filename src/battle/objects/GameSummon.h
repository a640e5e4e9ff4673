#pragma once

#include "tank/GameTank.h"

namespace Client::Battle {

// What a skill puts on the field for its master, and what others can shoot at. Of a tank it has the model,
// the bar overhead, the mark on the minimap and the end, but nothing that drives it: no camera, tree or place
// in the list of tanks.
class GameSummon : public Tank::GameTank {
public:
    void Initialize() override; // also when another client simulates it from now on
    void Rebirth() override;
    void Dead(std::int32_t reason) override;
};

} // namespace Client::Battle

using Client::Battle::GameSummon;
