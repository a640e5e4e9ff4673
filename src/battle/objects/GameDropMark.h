#pragma once

#include "engine/draw/MeshRenderer.h"
#include "tank/GameTank.h"

namespace Client::Battle {

// Shows both sides where something will come down, and a second later has its gun fire there, once.
class GameDropMark : public Tank::GameTank {
public:
    void Initialize() override;
    void Rebirth() override {}
    void Dead(std::int32_t /*reason*/) override {}
    void SetColorAndSize(); // of the circle that will be hit
    void Fire();

    Engine::Ref<Engine::MeshRenderer> mr; // of the circle
    Engine::Color teamColor, enemyColor;

private:
    bool isSet = false;
};

} // namespace Client::Battle

using Client::Battle::GameDropMark;
