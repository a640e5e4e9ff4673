#pragma once

#include <string>

#include "battle/projectiles/Bullet_Control_CS.h"

namespace Client::Battle {

// Goes through tanks and walls; only the ground and a base stop it.
class DepletedUraniumAmmunition : public Bullet_Control_CS {
public:
    void PlayFX(const Engine::Ref<ParticleFX>& effect) override; // the round flies on
    void Despawn() override;
    void PlayHitGroundFX() override; // ends the flight
    void Detecting() override;
    void PlayHitWallFX();

    std::string HitWallFXName;

protected:
    void OnCreate() override;

private:
    void HitGround();
    void Stop();

    Engine::Ref<ParticleFX> hitWallFX;
};

} // namespace Client::Battle

using Client::Battle::DepletedUraniumAmmunition;
