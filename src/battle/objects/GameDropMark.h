#pragma once

#include "engine/draw/MeshRenderer.h"
#include "tank/GameTank.h"

namespace Client::Battle {

// Marks the place that a weapon from above will hit.
class GameDropMark : public Tank::GameTank {
public:
    Engine::Ref<Engine::MeshRenderer> mr; // of the circle
    Engine::Color teamColor, enemyColor;
};

} // namespace Client::Battle

using Client::Battle::GameDropMark;
