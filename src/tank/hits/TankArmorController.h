#pragma once

#include <vector>

#include "battle/NotYet.h"
#include "battle/projectiles/ProjectileBase.h"
#include "rules/tank/TankObject.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Judges the hits on a tank that this client simulates and reports them.
class TankArmorController : public TankControllerBase {
public:
    bool OnBulletHitAmor(const Battle::ProjectileBase&, const Engine::Ref<Engine::Object>&,
                         const Engine::Vector3&, int) {
        NotYet("TankArmorController.OnBulletHitAmor");
        return false;
    }
    void OnBulletHitModule(const Battle::ProjectileBase&, const Engine::Ref<Engine::Object>&,
                           const Engine::Vector3&) {
        NotYet("TankArmorController.OnBulletHitModule");
    }
    void OnAOEProjectileHit(const Battle::ProjectileBase&, const Engine::Vector3&,
                            const std::vector<ModuleType>&, const Engine::Ref<Engine::Object>&, int) {
        NotYet("TankArmorController.OnAOEProjectileHit");
    }
    void ApplyArmorThickness(const Ptr<TankComponent>&, const Ptr<TankComponent>&) {
        NotYet("TankArmorController.ApplyArmorThickness");
    }
};

} // namespace Client::Tank

using Client::Tank::TankArmorController;
