#pragma once

#include "battle/NotYet.h"
#include "battle/channel/VLBehaviour.h"
#include "battle/projectiles/ProjectileBase.h"

namespace Client::Tank {

// Reports the hits on a base that this client simulates.
class BuilderArmorController : public VLBehaviour {
public:
    void OnBulletHitAmor(const Battle::ProjectileBase&, const Engine::Vector3&, float) {
        NotYet("BuilderArmorController.OnBulletHitAmor");
    }
    void OnAOEProjectileHit(const Battle::ProjectileBase&, const Engine::Vector3&) {
        NotYet("BuilderArmorController.OnAOEProjectileHit");
    }
};

} // namespace Client::Tank

using Client::Tank::BuilderArmorController;
