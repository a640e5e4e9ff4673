#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"
#include "foundation/effects/ParticleFX.h"
#include "foundation/events/NotificationCenter.h"

namespace Client::Battle {

// Whatever is shot. Every client flies every shot; it hands its hits to the armour that it strikes, which
// reports them on the one client that simulates the victim. It decides no damage itself.
//
// The factory takes it from the pool "Projectiles", fills it in and launches it.
class ProjectileBase : public Engine::Component {
public:
    virtual Engine::Vector3 CurrentVelocity() const { return currentVelocity; }
    virtual void Launch() {}
    // The battle server's answer to a hit, of this shot or another: Ptr<Pb::DamagePacket>.
    virtual void OnHitTank(NotificationArgs& /*args*/) {}
    // Ends the flight where it hit, with this effect if that can be seen.
    virtual void PlayFX(const Engine::Ref<ParticleFX>& effect);
    virtual void MakeProjectileStill();
    virtual void Despawn(); // back to the pool
    virtual void HideMesh() {}
    virtual bool CheckIfHitOnTankMoudle(const Engine::Ref<Engine::Object>& struck, const Engine::RayHit& hit);
    virtual void PlayHitGroundFX() {}
    virtual void WaitForDespawn(float /*seconds*/) {}
    virtual void CheckHitCanDestroyObjects(const Engine::Ref<Engine::Collider>& struck);
    // Looks for hits on the way of one physics step.
    virtual void Detecting();

    // These tell what was struck. CheckIfHitOnTankArmor also hands the hit to the armour, and
    // CheckHitOnBuildingProtectMask shows it.
    bool CheckIfHitOnSelf(const Engine::RayHit& hit) const;
    bool CheckIfHitOnTankArmor(const Engine::Ref<Engine::Object>& struck, const Engine::RayHit& hit);
    bool CheckIsOnHitBuilderArmor(const Engine::Ref<Engine::Object>& struck) const;
    bool CheckHitOnBuildingProtectMask(const Engine::Ref<Engine::Object>& struck);

    void OnHitBuilderArmor(const Engine::Ref<Engine::Object>& struck, const Engine::Vector3& point,
                           float angle);
    void OnAOEHitBuilderArmor(const Engine::Ref<Engine::Object>& struck, const Engine::Vector3& point);
    // Takes the effect back: until the next hit it waits with the projectile.
    void RecoverFX(const Engine::Ref<ParticleFX>& effect);
    bool IsInCameraView() const;

    float Penetration = 100;
    std::int64_t PlayerId = 0;     // who fired
    std::int32_t ProjectileId = 0; // the number of his shot; -1 once it is over
    std::int32_t WeaponId = 0;
    std::int64_t OwnerId = 0; // the player whose client simulates the shooter
    Corvane::Ironvale::Common::WeaponType WeaponType{};
    float Velocity = 0;
    float ExplosoinRadius = 0;
    float LifeTime = 5;
    Engine::Vector3 TargetPos{0};
    std::string APExplosionFXName, HitNotBreakdownFXName, JumpFXName, HitGroundFXName, HitSnowGroundFXName;
    std::string HitBuildingProtectFXName = "P_protect_bomb";
    std::string HitEnemyBuildingProtectFXName = "P_protect_bomb02";

protected:
    void OnCreate() override;
    int StageOrder() const override { return Engine::StageOrders::kShells; }

    // The nearest hit on the way of this step, other than on the shooter. Keeps the point and the object.
    std::optional<Engine::RayHit> CastRay();
    float AngleOfImpact(const Engine::RayHit& hit) const;
    void FlyOn(); // by one step, nose first
    bool IsFromOwnSide() const;
    Engine::Ref<ParticleFX> MakeFX(const std::string& name); // hidden; none for the name of no effect

    Engine::LayerMask layerMask = Engine::Layers::kShell; // what it can hit
    bool isDetecting = true;                              // it flies
    Engine::Vector3 hitPoint{0};
    Engine::Ref<Engine::Object> struckObject; // what the projectile has hit
    Engine::Vector3 struckPlace{0};           // where on that object, in its own frame
    float despawnTime = 2;                    // seconds from a hit
    Engine::Vector3 currentVelocity{0};

private:
    Engine::Ref<ParticleFX> hitBuildingProtectFX, hitEnemyBuildingProtectFX;
};

} // namespace Client::Battle

using Client::Battle::ProjectileBase;
