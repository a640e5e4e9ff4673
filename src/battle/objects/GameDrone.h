#pragma once

#include "battle/objects/GameSummon.h"

namespace Client::Battle {

// Hovers over its master. Every client moves it by itself, so nothing is sent.
class GameDrone : public GameSummon {
public:
    void Initialize() override;

protected:
    void OnPhysicsStep() override;

private:
    float FlyingHeight() const;
    float WantedHeight() const;
    void SwitchColliders(bool on);

    Engine::Ref<Tank::GameTank> master; // none: it stays where it is
    float targetHeight = 40;            // in the world
};

} // namespace Client::Battle

using Client::Battle::GameDrone;
