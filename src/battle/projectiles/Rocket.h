#pragma once

#include <vector>

#include "battle/projectiles/Bullet_Control_CS.h"
#include "data/records/tanks/TankTypes.h"
#include "engine/draw/Gradient.h"
#include "engine/draw/MeshRenderer.h"

namespace Client::Battle {

// Bursts on the first thing that it meets, and reaches every tank with a module near by.
class Rocket : public Bullet_Control_CS {
public:
    void Launch() override;
    void OnHitTank(NotificationArgs& /*args*/) override {} // the burst has shown it already
    void HideMesh() override { SetMeshes(false); }
    void ShowMesh() override { SetMeshes(true); }
    bool CheckIfHitOnTankMoudle(const Engine::Ref<Engine::Object>& struck,
                                const Engine::RayHit& hit) override;
    void Detecting() override;
    // The rocket bursts. Armour and triangle are those that it struck, if any.
    virtual void OnExploed(const Engine::Vector3& point, const Engine::Ref<Engine::Object>& armor,
                           int triangle);

    Engine::Gradient teamateColor, enemyColor; // of the trail, by the shooter's side

protected:
    void OnCreate() override;
    float Gravity() const override;
    // Another tank was caught by the burst.
    virtual void OnTargetCaught(const Engine::Ref<Engine::Object>& /*target*/) {}

private:
    void SetMeshes(bool shown);
    void CollectHitTargetMoudles(const Engine::Ref<Engine::Object>& target,
                                 const std::vector<Engine::Ref<Engine::Collider>>& colliders);
    void CheckAOEHitBuilderArmor(const Engine::Vector3& point);
    void CheckCanDestroyItem();

    std::vector<Engine::Ref<Engine::Object>> children; // those that the template gave it
    std::vector<Engine::Ref<Engine::MeshRenderer>> meshes;
    std::vector<Engine::Ref<Engine::Object>> hitTargets;
    std::vector<ModuleType> hitMoudles;
};

} // namespace Client::Battle

using Client::Battle::Rocket;
