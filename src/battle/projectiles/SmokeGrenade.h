#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Component.h"
#include "foundation/effects/ParticleFX.h"

namespace Client::Battle {

// A cloud of smoke, in which the tanks of its side are harder to see. Each side sees it with an effect of its
// own. The factory takes it from the pool "Projectiles", fills it in and launches it.
class SmokeGrenade : public Engine::Component {
public:
    void Launch();

    std::string FxName, FxForEnemyName;
    float LifeTime = 5;        // s
    float HideFactor = 0;      // concealment that it gives
    float Radius = 0;          // m
    std::int64_t PlayerId = 0; // who threw it

protected:
    void OnFrame() override;

private:
    void WaitForDespawn(float seconds);
    void StopFX();
    void Despawn();
    // When clouds overlap, the one that calls this last decides.
    void HideTanks(bool inCloud) const;

    Engine::Ref<ParticleFX> explosionObject, enemyExplosionObject;
    std::int64_t stopFXTimeKey = 0, despawnTimeKey = 0;
    std::int64_t alliance = 0; // of the player who threw it
    bool isLiving = false;
    double lastCheckTime = 0; // engine time
};

} // namespace Client::Battle

using Client::Battle::SmokeGrenade;
