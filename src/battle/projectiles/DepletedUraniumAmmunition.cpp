/*
 * A round that flies on through tank armour, modules and walls, and ends at terrain, builder
 * armour or a building's protective mask. Detecting casts one ray per step, lets the inherited
 * checks deliver tank hits, and then sends a second ray after terrain behind the struck object.
 * Stop is the shared ending: it clears isDetecting and starts the wait for Despawn.
 */
#include "battle/projectiles/DepletedUraniumAmmunition.h"

using namespace Engine;

namespace Client::Battle {

namespace {
constexpr LayerMask kGround = Layers::Mask({"Terrain"});
constexpr LayerMask kObstacles = Layers::Mask({"Rock", "Building", "Default"});
} // namespace

void DepletedUraniumAmmunition::OnCreate() {
    Bullet_Control_CS::OnCreate();
    despawnTime = 4;
    // With this layer out of the mask, CastRay reports no bridges and the round passes them.
    layerMask = Layers::kShell & ~Layers::Mask({"Bridge"});
}

void DepletedUraniumAmmunition::Detecting() {
    if (!isDetecting) return;
    const std::optional<RayHit> hit = CastRay();
    if (!hit) return;
    const Ref<Object> struck = hit->GetObject();
    if (Layers::Has(kGround, struck->Layer())) return HitGround();

    // Both checks have delivered the hit by the time they return true, so a tank hit goes straight
    // on to the ground ray with isDetecting still set.
    if (!CheckIfHitOnTankArmor(struck, *hit) && !CheckIfHitOnTankMoudle(struck, *hit)) {
        if (CheckIsOnHitBuilderArmor(struck)) {
            OnHitBuilderArmor(struck, hitPoint, AngleOfImpact(*hit));
            return Stop();
        }
        if (CheckHitOnBuildingProtectMask(struck)) return Stop();
        if (Layers::Has(kObstacles, struck->Layer())) PlayHitWallFX();
    }
    // The ground may be right behind what was struck: once below it, the round would never meet it.
    const Vector3 velocity = CurrentVelocity();
    const auto behind = GetWorld().Part<Physics>().Ray(
        GetObject()->Position(), velocity, glm::length(velocity) * kPhysicsStep, kGround, Triggers::Ignore);
    if (!behind) return;
    hitPoint = behind->point;
    HitGround();
}

void DepletedUraniumAmmunition::HitGround() {
    PlayHitGroundFX();
    Stop();
}

void DepletedUraniumAmmunition::Stop() {
    isDetecting = false;
    WaitForDespawn(despawnTime);
}

void DepletedUraniumAmmunition::PlayHitWallFX() {
    if (!hitWallFX) hitWallFX = MakeFX(HitWallFXName);
    PlayFX(hitWallFX);
}

void DepletedUraniumAmmunition::PlayHitGroundFX() {
    Bullet_Control_CS::PlayHitGroundFX();
    HideMesh();
    MakeProjectileStill();
}

void DepletedUraniumAmmunition::PlayFX(const Ref<ParticleFX>& effect) {
    if (!effect) return;
    // Detached, so the effect stays at hitPoint while the round flies on; RecoverFX reattaches it
    // in Despawn.
    effect->GetObject()->SetParent(nullptr, false);
    effect->GetObject()->SetPosition(hitPoint);
    effect->Play();
}

void DepletedUraniumAmmunition::Despawn() {
    RecoverFX(hitWallFX);
    Bullet_Control_CS::Despawn();
}

} // namespace Client::Battle
