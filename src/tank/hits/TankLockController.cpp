/*
 * Picks the player's targets each late frame and turns them into the point that his gun aims at.
 * Rays through the middle of the view find the automatic lock, while a notification sets or drops
 * the manual one, which takes precedence for the aim. From both follow the colour of the aim
 * point, the missile targets and finally the position handed to the fire controller. The steps
 * share lockTarget, manualLockTaret and aimRange, so their order within the frame matters. Changes
 * of lock also drive outlines, armour display, collider layers and the camera. On tanks other than
 * the player's, nothing of this runs.
 */
#include "tank/hits/TankLockController.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "engine/draw/Screen.h"
#include "engine/scene/StageOrders.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankArmorController.h"
#include "tank/hits/TankRadarController.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/battle/voice/BattleVoiceManager.h"

namespace Client::Tank {

namespace {

using Engine::Layers::Mask;
using UI::Battle::BattleTipsManager;
using UI::Battle::BattleVoiceManager;

constexpr float kMostAimRange = 1000;
// Limits the search for the nearest tank. An enemy under the crosshair can be locked by hand from
// farther away.
constexpr float kManualLockRange = 400;
constexpr float kRocketAimReach = 14; // from the aim point to a target that stays locked

// Enemies wait in the first layer and the locked one moves to the second, so a ray can ask for the
// locked target alone.
constexpr Engine::LayerMask kAimLockLayer = Mask({"TankAimLockLayer"});
constexpr Engine::LayerMask kAimingLockLayer = Mask({"TankAimingLockLayer"});

Engine::Ref<Battle::GameBaseObject> ObjectOf(const Engine::RayHit& hit) {
    return hit.Root()->Get<Battle::GameBaseObject>();
}

void ShowArmor(const Engine::Ref<Battle::GameBaseObject>& target, bool show) {
    if (!target) return;
    if (const auto armor = target->GetObject()->GetInChildren<TankArmorController>())
        armor->ShowArmorSurfaces(show);
}

// The collider that catches the crosshair. That of the locked target has a layer of its own.
void SetLockLayer(const Engine::Ref<Battle::GameBaseObject>& target, std::string_view layer) {
    // The target must not be null here. Callers make sure of it through IsEnemy, which is false
    // for null.
    if (const auto collider = target->GetObject()->ChildByName("AimLockCollider"))
        collider->SetLayer(Engine::Layers::Number(layer));
}

void LookAt(const Engine::Ref<Battle::GameBaseObject>& target) {
    if (const auto& rig = CameraManager::Instance)
        rig->SetLookAtTarget(target ? target->GetObject() : nullptr);
}

} // namespace

int TankLockController::StageOrder() const { return Engine::StageOrders::kLock; }

void TankLockController::OnStart() {
    // The aim point and the observers exist for the player's tank alone. OnLateFrame turns back
    // for other tanks before it would use the missing aim point.
    if (tank()->IsPlayerTank) {
        NotificationCenter& center = NotificationCenter::DefaultCenter();
        center.AddObserver(this, "OnSinperModeChanged", &TankLockController::OnSinperModeChanged);
        center.AddObserver(this, "SwitchManualLockTarget", &TankLockController::SwitchManualLockTarget);
        center.AddObserver(this, "OpenRocketAim", &TankLockController::OpenRocketAim);
        center.AddObserver(this, "OnPlayerTankDead", &TankLockController::OnPlayerTankDead);
        center.AddObserver(this, "SwitchToSkillWeapon", &TankLockController::SwitchToSkillWeapon);
        aimTarget = GetWorld().Create("aimTarget");
    }
    HotfixHook();
}

void TankLockController::OnDestroy() {
    NotificationCenter::DefaultCenter().RemoveObserver(this);
    if (aimTarget) aimTarget->Destroy();
}

void TankLockController::OnLateFrame() {
    if (!tank()->IsPlayerTank || tank()->IsDestroyed()) return;
    if (!FireCtrl() || !FireCtrl()->CannonTransform()) return;
    // Comes first because it also sets aimRange, which the later casts use. In rocket aim it still
    // reads the aim point of the previous frame.
    const Target target = CalculateAutoLockTarget();
    if (target != lockTarget) OnAutoLockTargetChanged(lockTarget, target);
    CalculateAimPointColor();
    // A manual lock that has been lost is dropped before the missile targets and the aim point are
    // worked out, or both would still follow it for this frame.
    CheckManualLockTarget();
    CalculateMissileTargetIds();
    CalculateAimTarget();
    FireCtrl()->TargetPosition(aimTarget->Position());
}

// --- rays, and what can be locked

TankLockController::Hit TankLockController::Cast(const Engine::Ray& ray, float length,
                                                 Engine::LayerMask layers) const {
    return GetWorld().Part<Engine::Physics>().Ray(ray.origin, ray.direction, length, layers,
                                                  Engine::Triggers::Ignore);
}

Engine::Ray TankLockController::GunRay() const {
    const auto gun = FireCtrl()->CannonTransform();
    return {gun->Position(), gun->Forward()};
}

Engine::Ray TankLockController::ViewRay(const Engine::Camera& camera) const {
    const auto& screen = GetWorld().Part<Engine::Screen>();
    // Both the lock and the aim point start from this ray through the middle of the screen, so
    // they agree on what the crosshair covers.
    Engine::Ray ray =
        camera.ScreenRay({static_cast<float>(screen.Width()) / 2, static_cast<float>(screen.Height()) / 2});
    // The ray starts level with the tank: whatever is closer to the camera stands behind the gun. In the view
    // from above everything does, so the ray isn't moved.
    if (!rocketAim)
        ray.origin += ray.direction * std::max(glm::dot(tank()->Center() - ray.origin, ray.direction), 0.0f);
    return ray;
}

float TankLockController::GetTargetLockAngle(const Battle::GameBaseObject& object) const {
    const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    // Without a camera the answer is 30 degrees, which is within both the missile limit and the
    // manual limit of 36, so no target is refused for its angle.
    if (!camera) return Constants::MissileLockAngle;
    const auto eye = camera->GetObject();
    return Engine::Angle(eye->Forward(), object.GetObject()->Position() - eye->Position());
}

// A null object is no enemy, so callers can pass a lock that may be empty.
bool TankLockController::IsEnemy(const Target& object) const {
    return object && object->Alliance() != tank()->Alliance();
}

// Allies pass as well. Callers that want enemies have to ask IsEnemy too.
bool TankLockController::CanLock(const Target& object) const {
    return object && object.Get() != tank().Get() && object->GetObject()->IsActiveInScene() &&
           !object->IsDestroyed() && object->Spoted();
}

// --- the lock that comes by itself

TankLockController::Target TankLockController::CalculateAutoLockTarget() {
    const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    if (!camera) return nullptr;
    // While the camera turns by itself, whatever sweeps past the crosshair doesn't take over the
    // lock.
    if (CameraManager::Instance && CameraManager::Instance->CameraIsAutoRoating()) return lockTarget;

    const Engine::Ray ray = ViewRay(*camera);
    // A mortar can't lock anything beyond its own reach. The value stays in aimRange for the other
    // casts of the frame.
    aimRange = FireCtrl()->CurrentWeaponType() == WeaponType::Mortar ? FireCtrl()->TurretSkillAttackRange()
                                                                     : kMostAimRange;
    if (lockTarget) {
        // The locked target's own collider keeps the lock, as long as no other enemy gets in front.
        if (const Hit hit = Cast(ray, aimRange, kAimingLockLayer | armorLayers)) {
            // Armour was met before the locked target's collider. A lockable enemy takes over the
            // lock at once. Anything else takes it only if the locked collider isn't on the ray at
            // all, so an ally who drives through the line of sight doesn't break the lock.
            if (!Engine::Layers::Has(kAimingLockLayer, hit->GetObject()->Layer())) {
                const Target other = ObjectOf(*hit);
                if (CanLock(other) && IsEnemy(other)) return other;
                if (!Cast(ray, aimRange, kAimingLockLayer)) return CanLock(other) ? other : KeepInRocketAim();
            }
            return CanLock(lockTarget) ? lockTarget : KeepInRocketAim();
        }
    }
    // The colliders for the crosshair are asked before the armour, even if some armour is nearer.
    // Allies have theirs switched off by TankRadarController, so they are found through their
    // armour.
    Hit hit = Cast(ray, aimRange, kAimLockLayer);
    if (!hit) hit = Cast(ray, aimRange, armorLayers);
    const Target found = hit ? ObjectOf(*hit) : nullptr;
    return CanLock(found) ? found : KeepInRocketAim();
}

TankLockController::Target TankLockController::KeepInRocketAim() const {
    // In the view from above, a target stays locked near the aim point even if the ray misses it.
    // One that is 10 away is kept, one at 14 or more is let go.
    const bool keeps =
        rocketAim && CanLock(lockTarget) &&
        glm::distance(lockTarget->GetObject()->Position(), aimTarget->Position()) < kRocketAimReach;
    return keeps ? lockTarget : nullptr;
}

// Both targets come by value, because callers pass lockTarget itself as the first, and the next
// line overwrites it. That assignment in turn has to precede MarkLocked, which compares against
// the new lock.
void TankLockController::OnAutoLockTargetChanged(Target before, Target target) {
    lockTarget = target;
    ShowArmor(before, false);
    ShowArmor(target, sniper);
    MarkLocked(before);
    MarkLocked(target);
    if (before) {
        before->ShowOutline(false);
        // The old target goes back to the common layer, or it would still be taken for the locked
        // one.
        if (IsEnemy(before)) SetLockLayer(before, "TankAimLockLayer");
    }
    if (target) {
        // While a manual lock exists, the outline belongs to that target, and
        // CheckManualLockTarget decides on it.
        if (!manualLockTaret && !target->IsDestroyed()) target->ShowOutline(true);
        if (IsEnemy(target)) SetLockLayer(target, "TankAimingLockLayer");
    }
    // Observers of this notification get an empty object for an ally, although lockTarget does
    // hold him.
    const bool enemy = IsEnemy(target);
    NotificationCenter::DefaultCenter().PostNotification(
        "LockTargetChanged", enemy ? target->GetObject() : Engine::Ref<Engine::Object>());

    if (!enemy || manualLockTaret) {
        LookAt(nullptr);
        return;
    }
    LookAt(target);
    const auto drive = Engine().As<TankDriveEngineController>();
    // Turns the camera once towards the predicted position. It is left alone in sniper mode and
    // while the drive aims horizontally.
    if (CameraManager::Instance && !sniper && !(drive && drive->HorizontalAiming))
        CameraManager::Instance->LookAtTargetOnce(FireCtrl()->GetPredictionPosition(*target), false);
}

// --- the lock that the player sets

void TankLockController::SwitchManualLockTarget() {
    if (tank()->IsDestroyed()) return;
    // The enemy under the crosshair goes first. If he is locked by hand already, the search below
    // looks for another one.
    if (IsEnemy(lockTarget) && lockTarget != manualLockTaret) {
        SetManualLockTarget(lockTarget);
        return;
    }
    Target nearest;
    // Four passes, from strict to lenient: in view and unhidden, then at any angle, then hidden
    // but within the angle, then neither condition. The current manual lock is left out of each,
    // so with no other enemy the result is null and the lock is released.
    for (const bool ignoreObstacle : {false, true})
        for (const bool ignoreAngle : {false, true})
            if (!nearest) nearest = GetMinDistanceTank(ignoreAngle, ignoreObstacle);
    SetManualLockTarget(nearest);
}

TankLockController::Target TankLockController::GetMinDistanceTank(bool ignoreAngle,
                                                                  bool ignoreObstacle) const {
    const Engine::Vector3 from = GetObject()->Position();
    const WeaponType weapon = FireCtrl()->CurrentWeaponType();
    // Rockets are measured in a straight line, EMP and mortar along the ground. A target 30 away
    // on the map and 40 higher is 50 away for a rocket but 30 for a mortar. The limit of 400 is a
    // straight line for all.
    const auto inReach = [&](float distance, float alongGround) {
        if (distance > kManualLockRange) return false;
        if (weapon == WeaponType::Rocket) return distance <= FireCtrl()->AttackRange();
        if (weapon == WeaponType::EMP) return alongGround <= FireCtrl()->SkillAttackRange();
        if (weapon == WeaponType::Mortar) return alongGround <= FireCtrl()->TurretSkillAttackRange();
        return true;
    };
    const auto isHidden = [&](const Target& object) {
        return !Radar()->CanSee(*object) ||
               Radar()->HasObstacle(from, FireCtrl()->GetPredictionPosition(*object));
    };

    Target nearest;
    float least = std::numeric_limits<float>::infinity();
    for (const Target& object : BattleManager::Instance->AllGameObjects()) {
        if (!IsEnemy(object) || !CanLock(object) || !object->InCameraView() || object == manualLockTaret)
            continue;
        const Engine::Vector3 way = object->GetObject()->Position() - from;
        const float distance = glm::length(way);
        // The cheap distance test comes before the rays of isHidden, so tanks farther than the
        // best one so far cost no ray. Of two at equal distance, the first is kept.
        if (distance >= least || !inReach(distance, glm::length(Engine::Vector2(way.x, way.z)))) continue;
        if (!ignoreObstacle && isHidden(object)) continue;
        if (!ignoreAngle && GetTargetLockAngle(*object) > Constants::ManualLockAngle) continue;
        nearest = object;
        least = distance;
    }
    return nearest;
}

void TankLockController::SetManualLockTarget(const Target& target) {
    // Setting the same target again, or null without a lock, does nothing. Callers can therefore
    // release the lock without asking whether there is one.
    if (target == manualLockTaret) return;
    const auto tell = [](const Target& object, bool locked) {
        BattleTipsManager::Instance().AddBattleTipsInQuene(BattleTipsManager::TipType::LockTank,
                                                           {locked, object->PlayerId()});
    };
    // The member has to change before the calls below, since MarkLocked compares against it.
    const Target before = std::exchange(manualLockTaret, target);
    if (before) {
        before->ShowOutline(false);
        tell(before, false);
    }
    // Without a manual lock the tank under the crosshair has its outline again.
    if (lockTarget) lockTarget->ShowOutline(!target);
    MarkLocked(before);
    MarkLocked(target);
    NotificationCenter::DefaultCenter().PostNotification("ManualLockTargetChanged", manualLockTaret);
    // Once the lock is released, the camera follows the enemy under the crosshair again, or
    // nobody.
    if (!manualLockTaret) return LookAt(IsEnemy(lockTarget) ? lockTarget : nullptr); // as before the lock

    if (CameraManager::Instance && !BattleManager::Instance->LockFollowDebugFlag)
        CameraManager::Instance->HorizontalLookAtTargetOnce(manualLockTaret->GetObject()->Position(), false);
    LookAt(nullptr);
    tell(manualLockTaret, true);
    if (BattleVoiceManager::Instance)
        BattleVoiceManager::Instance->PlayBattleVoice(UI::Battle::BattleVoiceType::LockEnemy);
}

void TankLockController::CheckManualLockTarget() {
    if (!manualLockTaret) return;
    // The lock ends when the target is destroyed, inactive or no longer spotted.
    if (!CanLock(manualLockTaret)) {
        SetManualLockTarget(nullptr);
        return;
    }
    const Hit hit = Cast(GunRay(), aimRange, Engine::Layers::kAim);
    // The outline tells the player that the gun really points at the locked target, with nothing
    // in front of it.
    manualLockTaret->ShowOutline(hit && hit->Root() == manualLockTaret->GetObject());
}

// --- what changes elsewhere

void TankLockController::OnSinperModeChanged(NotificationArgs& args) {
    // The manual lock doesn't outlast a change of sniper mode, in either direction.
    SetManualLockTarget(nullptr);
    sniper = args.at(0).As<bool>();
    ShowArmor(lockTarget, sniper);
    // Needed because the release above returns early when there was no manual lock, and then it
    // doesn't touch the camera.
    if (sniper && IsEnemy(lockTarget)) LookAt(lockTarget);
}

void TankLockController::OpenRocketAim(NotificationArgs& args) {
    SetManualLockTarget(nullptr);
    rocketAim = args.at(0).As<bool>();
}

void TankLockController::SwitchToSkillWeapon(NotificationArgs& args) {
    // This weapon chooses its targets without regard to a manual lock, so the lock is given up.
    if (args.at(1).Or(WeaponType{}) == WeaponType::AntiTankMissileAllShot) SetManualLockTarget(nullptr);
}

// OnLateFrame stops for a destroyed tank, so the locks have to be cleared here. The automatic one
// goes first, or releasing the manual one would outline that target and turn the camera to it
// again.
void TankLockController::OnPlayerTankDead() {
    OnAutoLockTargetChanged(lockTarget, nullptr);
    SetManualLockTarget(nullptr);
    CalculateMissileTargetIds();
}

} // namespace Client::Tank
