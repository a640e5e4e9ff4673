/*
 * Moves the battle camera between a tank's normal, sniper and rocket views. The button's event and
 * AttachCamera both end in Sniper, which stores the wish in a flag and picks one of two switch
 * methods that read it. The sniper branch works out the point to look at first, then moves the
 * camera point and the rig, and for the player's own tank releases or removes the sniper skill. A
 * second flag pairs each release with one removal.
 */
#include "tank/TankCameraController.h"

#include <cmath>

#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "data/records/skills/EffectPrototype.h"
#include "data/records/tanks/TankPropertyId.h"
#include "engine/scene/Object.h"
#include "rules/records/Skill.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankLockController.h"
#include "tank/model/TankCameraPoint.h"

namespace Client::Tank {

namespace {

// Needs a living CameraManager. DetachCamera therefore asks for the instance before it comes here.
CameraManager& Rig() { return *CameraManager::Instance; }

} // namespace

void TankCameraController::OnEnable() {
    TankControllerBase::OnEnable();
    // A skill still marked as in use when the part is enabled again would block the next release.
    if (usingSniperSkill) RemoveSninperSkillEffect();
}

void TankCameraController::OnStart() {
    HotfixHook();
    // The button belongs to the player, so the controllers of other tanks neither listen to it nor
    // start the opening animation.
    if (!tank()->IsPlayerTank) return;
    NotificationCenter::DefaultCenter().AddObserver(this, "OnSnierButtonClicked",
                                                    &TankCameraController::OnSnierButtonClicked);
    StartRoutine(Rig().PlayStarGameAnimation());
}

void TankCameraController::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

Engine::Ref<TankCameraPoint> TankCameraController::CameraPoint() {
    // A failed search isn't remembered: the next call looks again.
    if (!cameraPoint) cameraPoint = GetObject()->GetInChildren<TankCameraPoint>(true);
    return cameraPoint;
}

void TankCameraController::AttachCamera() {
    Rig().Follow(CameraPoint()->GetObject(), CameraPoint()->NormalDistance());
    // Has to precede Sniper, which takes the rocket branch for any weapon while the rocket aim is
    // open.
    Rig().OpenRocketAim(false);
    Sniper(false);
}

void TankCameraController::DetachCamera() {
    if (CameraManager::Instance && CameraPoint())
        Rig().Detach(CameraPoint()->GetObject()); // summons have no camera point
}

void TankCameraController::ResetCameraPos() { Rig().RestCameraPos(); }

void TankCameraController::Sniper(bool on) {
    // Kept from before the change, because a rocket weapon enters its own view only from off to
    // on. The way back is recognised by the open rocket aim, even if the weapon has changed since.
    const bool wasOn = sniper;
    sniper = on;
    const bool rockets = FireCtrl()->WeaponType() == WeaponType::Rocket;
    if (Rig().RocketAim() || (rockets && !wasOn))
        SwitchRocketView();
    else
        SwitchSniperView();
}

void TankCameraController::SwitchRocketView() {
    const Engine::Ref<Engine::Object> point = CameraPoint()->GetObject();
    if (sniper) {
        Rig().Detach(point);
    } else {
        point->SetLocalPosition({0, CameraPoint()->NormalHeight(), 0});
        Rig().Follow(point, CameraPoint()->NormalDistance());
        Rig().UpdateCameraPosition();
    }
    Rig().OpenRocketAim(sniper);
    // Leaving the rocket view has just made the camera follow again, which a destroyed tank must
    // not keep.
    if (tank()->IsDestroyed()) DetachCamera();
}

void TankCameraController::SwitchSniperView() {
    const bool own = tank()->IsPlayerTank;
    const Engine::Ref<TankLockController> lock = own ? Get<TankLockController>() : nullptr;
    const Engine::Ref<Engine::Object> aim = lock ? lock->AimTarget() : nullptr;
    const Engine::Ref<GameBaseObject> locked = lock ? lock->LockTank() : nullptr;
    const float lockDistance =
        locked ? glm::distance(locked->GetObject()->Position(), GetObject()->Position()) : 0;
    Engine::Vector3 target = aim ? aim->Position() : Engine::Vector3(0);
    // An aim point nearer to the locked tank's centre than that tank's length counts as on it
    // already, and is left as it is.
    const bool atLocked = locked && glm::distance(target, locked->Center()) < locked->Length();
    // The locked target may stand behind a bank: the normal view sees over it, the gun and the sight don't.
    const Engine::Ref<GameBaseObject> shown = sniper && lock ? lock->ManualLockTarget() : locked;
    // Must run before the camera point moves below: SightTarget reads the main camera while it
    // still shows the sight's view.
    if (shown && !atLocked)
        target = shown->Center();
    else if (aim && !sniper && !atLocked)
        target = SightTarget(target);

    NotificationCenter::DefaultCenter().PostNotification("OnSinperModeChanged", sniper);
    const TankCameraPoint& point = *CameraPoint();
    point.GetObject()->SetLocalPosition({0, sniper ? point.SniperHeight() : point.NormalHeight(), 0});
    Rig().SetDistance(sniper ? point.SniperDistance() : point.NormalDistance());
    Rig().SetVerticalRange(sniper);
    Rig().ZoomCamera(sniper, lockDistance);
    if (aim) Rig().LookAtTargetOnce(target, true);
    if (!own) return;
    if (sniper) {
        ReleaseSinperSkill();
    } else {
        Rig().UpdateCameraPosition();
        RemoveSninperSkillEffect();
    }
}

// Where the normal view has to look to show the same as the sight. When the sight looks at a low wall close
// by, that is a point beyond it: the normal view sees over the wall and would turn to its foot.
Engine::Vector3 TankCameraController::SightTarget(const Engine::Vector3& aim) {
    constexpr float kCover = 40, kHorizon = 1000;
    const Engine::Object &tank = *GetObject(), &eye = *Rig().MainCamera()->GetObject();
    // Farther away than this, the height between the two views hardly changes the direction.
    if (glm::distance(aim, tank.Position()) > kCover) return aim;
    const float height = glm::dot(eye.Position() - tank.Position(), tank.Up()),
                fall = -glm::dot(eye.Forward(), tank.Up());
    // Follows the line of sight down to the plane the tank stands on. An eye 2 above it with a
    // fall of 0.05 meets it after 40 units. With a fall of 0.001 or a level look the test fails,
    // which avoids dividing by zero, and the horizon distance is used.
    const Engine::Vector3 beyond =
        eye.Position() + eye.Forward() * (fall * kHorizon > height ? height / fall : kHorizon);
    const Engine::Vector3 pivot = tank.ToWorldPoint({0, CameraPoint()->NormalHeight(), 0});
    // How steeply the normal view would look up or down to a point; the flatter one wins. From a
    // pivot 3 high, a wall point 10 away and 1 high gives about 0.2, ground 40 away about 0.07, so
    // the look goes beyond the wall.
    const auto slope = [&](const Engine::Vector3& point) {
        return std::abs(Engine::Normalized(point - pivot).y);
    };
    return slope(beyond) < slope(aim) ? beyond : aim;
}

void TankCameraController::ReleaseSinperSkill() {
    const Ptr<Skill> skill = tank()->Player()->Skills->GetSkill(kSniperSkill);
    // Entering the sniper view again while the skill runs must not release it twice.
    if (!skill || usingSniperSkill) return;
    Pb::ReleasedSkill released;
    released.set_skill_id(kSniperSkill);
    for (const Ptr<EffectPrototype>& effect : skill->Effects)
        released.add_effect_ids(effect->Id);
    BattleManager::Instance->PlayerReleaseSkill(tank()->PlayerId(), released);
    usingSniperSkill = true;
}

void TankCameraController::RemoveSninperSkillEffect() {
    const Ptr<Skill> skill = tank()->Player()->Skills->GetSkill(kSniperSkill);
    if (!skill || !usingSniperSkill) return;
    // Only the first effect's parameters are used, with Y negated. The turret and gun properties
    // are applied afterwards so that they take in the changed accuracy.
    if (!skill->Effects.empty()) {
        const EffectParams& parameters = skill->Effects.front()->Parameters;
        tank()->TankObject()->MainWeapon()->ModifyHitProperty(TankPropertyId::Accuracy,
                                                              {parameters.X(), -parameters.Y()});
        tank()->ApplyTurretAndGunProperties();
    }
    NotificationCenter::DefaultCenter().PostNotification("RemovePassivitySkill", kSniperSkill);
    usingSniperSkill = false;
}

} // namespace Client::Tank
