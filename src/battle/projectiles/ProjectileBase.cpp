/*
 * Shared hit handling for projectiles: a ray covers the way of one step, and Detecting sorts the
 * nearest hit by layer, delivers it to tank armour, a module or builder armour, or shows it on a
 * mask or the surroundings, then ends the flight. CastRay must come first, because the freeze, the
 * effects and the module check read the hitPoint that it stores. Effects are made once, detached
 * to play, and reattached to the projectile before it returns to the pool.
 */
#include "battle/projectiles/ProjectileBase.h"

#include "battle/field/PalingTrigger.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/templates/ObjectPool.h"
#include "foundation/effects/FXManager.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/hits/BuilderArmorController.h"
#include "tank/hits/TankArmorController.h"

using namespace Engine;

namespace Client::Battle {

namespace {

constexpr int kArmorSurfaceLayer = Layers::Number("ArmorSurface");
constexpr int kMoudleLayer = Layers::Number("TankModule");
constexpr int kBuilderArmorLayer = Layers::Number("BuilderArmorLayer");
constexpr int kBuildingProtectLayer = Layers::Number("BuildingProtectMask");

} // namespace

void ProjectileBase::OnCreate() {
    GetObject()->ShowBetweenSteps();
    // The pointer names a virtual method, so the override of the actual class answers; Rocket's
    // does nothing.
    NotificationCenter::DefaultCenter().AddObserver(this, "ProjectileHitTank", &ProjectileBase::OnHitTank);
}

// --- flight

std::optional<RayHit> ProjectileBase::CastRay() {
    // At 500 m/s and a step of 0.02 s the ray is 10 m long, the same distance that FlyOn moves, so
    // no stretch of the path goes untested. RayAll is needed because the shooter's own parts may
    // come first and have to be skipped.
    const Vector3 velocity = CurrentVelocity();
    std::optional<RayHit> nearest;
    // Fences are triggers, and shells break them. The shooter's own parts hide nothing that lies behind them.
    for (const RayHit& hit : GetWorld().Part<Physics>().RayAll(GetObject()->Position(), velocity,
                                                               glm::length(velocity) * kPhysicsStep,
                                                               layerMask, Triggers::Include))
        if ((!nearest || hit.distance < nearest->distance) && !CheckIfHitOnSelf(hit)) nearest = hit;
    if (!nearest) return nearest;
    hitPoint = nearest->point;
    struckObject = nearest->GetObject();
    // Kept in the object's own frame, so the place stays right if the object moves afterwards.
    struckPlace = struckObject->ToLocalPoint(hitPoint);
    return nearest;
}

void ProjectileBase::FlyOn() {
    GetObject()->SetPosition(GetObject()->Position() + currentVelocity * kPhysicsStep);
    GetObject()->SetRotation(LookRotation(currentVelocity));
}

void ProjectileBase::Detecting() {
    if (!isDetecting) return;
    const std::optional<RayHit> hit = CastRay();
    if (!hit) return;

    const Ref<Object> struck = hit->GetObject();
    // Armour is tried first, and each check delivers its hit itself; this branch only has to end
    // the flight.
    if (CheckIfHitOnTankArmor(struck, *hit) || CheckIfHitOnTankMoudle(struck, *hit)) {
        isDetecting = false;
        WaitForDespawn(despawnTime);
        MakeProjectileStill();
    } else if (CheckIsOnHitBuilderArmor(struck)) {
        // Must precede MakeProjectileStill, which zeroes currentVelocity: the angle of impact is
        // worked out from it.
        OnHitBuilderArmor(struck, hitPoint, AngleOfImpact(*hit));
        MakeProjectileStill();
        isDetecting = false;
        WaitForDespawn(despawnTime);
    } else {
        // On a mask, the check has already played the effect and frozen the projectile through
        // PlayFX, so only unshielded hits go on to the ground effect and the fences.
        const bool shielded = CheckHitOnBuildingProtectMask(struck);
        isDetecting = false;
        if (!shielded) {
            PlayHitGroundFX();
            CheckHitCanDestroyObjects(hit->collider);
        }
        WaitForDespawn(despawnTime);
    }
}

void ProjectileBase::MakeProjectileStill() {
    GetObject()->SetPosition(hitPoint);
    currentVelocity = Vector3(0);
}

void ProjectileBase::Despawn() {
    ProjectileId = -1; // a late answer to its hit matches nothing
    MakeProjectileStill();
    // Effects played at a hit were detached. They are hidden and reattached before the object is
    // handed back, so they go with it and serve its next flight.
    RecoverFX(hitBuildingProtectFX);
    RecoverFX(hitEnemyBuildingProtectFX);
    if (GameManager::IsInGameScene())
        GetWorld().Part<ObjectPools>()["Projectiles"].Despawn(GetObject());
    else
        GetObject()->SetActive(false);
}

// --- what was struck

bool ProjectileBase::CheckIfHitOnSelf(const RayHit& hit) const {
    const Ref<Tank::GameTank> tank = hit.Root()->Get<Tank::GameTank>();
    // A tank without a player never counts as the shooter's own, so it can be hit.
    return tank && tank->Player() && tank->PlayerId() == PlayerId;
}

bool ProjectileBase::CheckIfHitOnTankArmor(const Ref<Object>& struck, const RayHit& hit) {
    if (struck->Layer() != kArmorSurfaceLayer) return false;
    if (const auto armor = struck->GetInParents<Tank::TankArmorController>())
        armor->OnBulletHitAmor(*this, struck, hit.point, hit.triangle);
    // The layer alone decides the answer: the hit counts as armour even if no controller was found
    // to receive it.
    return true;
}

bool ProjectileBase::CheckIfHitOnTankMoudle(const Ref<Object>& struck, const RayHit&) {
    if (struck->Layer() != kMoudleLayer) return false;
    if (const auto armor = struck->GetInParents<Tank::TankArmorController>())
        armor->OnBulletHitModule(*this, struck, hitPoint);
    // A module that sticks out may have armour right behind it.
    const auto behind =
        GetWorld().Part<Physics>().Ray(hitPoint, GetObject()->Forward(), Velocity * kPhysicsStep,
                                       Layers::Mask({"ArmorSurface"}), Triggers::Include);
    // One shot can therefore deliver two hits, first to the module and then to the armour behind
    // it, if that lies within one step's travel.
    if (behind) CheckIfHitOnTankArmor(behind->GetObject(), *behind);
    return true;
}

bool ProjectileBase::CheckIsOnHitBuilderArmor(const Ref<Object>& struck) const {
    return struck->Layer() == kBuilderArmorLayer;
}

// The normal points out of the surface, so it is reversed: a head-on hit gives 0, a grazing one
// nearly 90 degrees.
float ProjectileBase::AngleOfImpact(const RayHit& hit) const { return Angle(-hit.normal, CurrentVelocity()); }

void ProjectileBase::OnHitBuilderArmor(const Ref<Object>& struck, const Vector3& point, float angle) {
    if (const auto armor = struck->Root()->Get<Tank::BuilderArmorController>())
        armor->OnBulletHitAmor(*this, point, angle);
}

void ProjectileBase::OnAOEHitBuilderArmor(const Ref<Object>& struck, const Vector3& point) {
    if (const auto armor = struck->Root()->Get<Tank::BuilderArmorController>())
        armor->OnAOEProjectileHit(*this, point);
}

bool ProjectileBase::CheckHitOnBuildingProtectMask(const Ref<Object>& struck) {
    if (struck->Layer() != kBuildingProtectLayer) return false;
    if (!hitBuildingProtectFX) hitBuildingProtectFX = MakeFX(HitBuildingProtectFXName);
    if (!hitEnemyBuildingProtectFX) hitEnemyBuildingProtectFX = MakeFX(HitEnemyBuildingProtectFXName);
    const auto builder = struck->GetInParents<GameBuilder>();
    // A mask without a GameBuilder above it counts as the enemy's.
    const bool own = builder && builder->Alliance() == BattleManager::Instance->PlayerAlliacne();
    PlayFX(own ? hitBuildingProtectFX : hitEnemyBuildingProtectFX);
    return true;
}

void ProjectileBase::CheckHitCanDestroyObjects(const Ref<Collider>& struck) {
    const auto fence = struck->GetObject()->Get<PalingTrigger>();
    if (!fence) return;
    const Vector3 forward = GetObject()->Forward();
    // The height is dropped, so the fence gets a level direction even from a shell that falls
    // steeply.
    fence->PlayDestroyedAnimation({forward.x, 0, forward.z});
}

// --- effects. They keep the rotation that their templates gave them, however the projectile flies.

Ref<ParticleFX> ProjectileBase::MakeFX(const std::string& name) {
    const Ref<ParticleFX> effect = FXManager::Instance().CreateProjectileFX(name, nullptr);
    // Hides the new effect and parents it to the projectile; a null effect passes through
    // unharmed.
    RecoverFX(effect);
    return effect;
}

void ProjectileBase::PlayFX(const Ref<ParticleFX>& effect) {
    if (effect) {
        effect->GetObject()->SetParent(nullptr, false);
        effect->GetObject()->SetPosition(hitPoint);
        // Visibility is judged from the projectile's position before it moves to hitPoint. With no
        // effect, or out of view, the mesh is still hidden and the flight still stopped.
        if (IsInCameraView()) effect->Play();
    }
    HideMesh();
    MakeProjectileStill();
}

void ProjectileBase::RecoverFX(const Ref<ParticleFX>& effect) {
    if (!effect) return;
    effect->Hide();
    effect->GetObject()->SetParent(GetObject(), false);
}

bool ProjectileBase::IsInCameraView() const {
    const Ref<Camera> camera = Camera::Main(GetWorld());
    // Without a main camera the effect is played anyway.
    if (!camera) return true;
    const Vector3 point = camera->WorldToScreen(GetObject()->Position());
    const auto& screen = GetWorld().Part<Screen>();
    // A negative z lies behind the camera. On a screen 1920 wide, x from 0 to 1920 passes, both
    // ends included.
    return point.z >= 0 && point.x >= 0 && point.x <= static_cast<float>(screen.Width()) && point.y >= 0 &&
           point.y <= static_cast<float>(screen.Height());
}

bool ProjectileBase::IsFromOwnSide() const {
    const Ptr<BattlePlayer>* shooter = BattleManager::Instance->Players().Find(PlayerId);
    // A shooter missing from the player list counts as the other side.
    return shooter && (*shooter)->Alliance == BattleManager::Instance->PlayerAlliacne();
}

} // namespace Client::Battle
