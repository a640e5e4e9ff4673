/*
 * Raises and lowers a skill's launcher towards its target at a limited speed and supplies the
 * rotation for its shots. OnPhysicsStep stores the target, turns it into a wanted angle above the
 * horizon, takes off the lean of what carries the launcher and moves the local x angle one step
 * closer. GetFireRotation later reads the stored target when SkillWeaponLauncher fires. For the
 * player's own mortar, OnPicture also draws the arc and posts the point where it ends.
 */
#include "tank/fire/SkillWeaponCannon.h"

#include <algorithm>
#include <cmath>

#include "battle/session/BattleManager.h"
#include "engine/scene/World.h"
#include "foundation/events/NotificationCenter.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/fire/Ballistics.h"
#include "tank/fire/LaunchArcRenderer.h"
#include "tank/fire/SkillWeaponLauncher.h"
#include "tank/fire/SkillWeaponTurret.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankLockController.h"

using namespace Engine;

namespace Client::Tank {

using Corvane::Ironvale::Common::WeaponType;

void SkillWeaponCannon::OnStart() {
    tank = GetObject()->GetInParents<GameTank>();
    // Only x changes later; y and z keep the angles that the object starts with.
    currentLocalAngles = GetObject()->LocalEuler();
    angleX = currentLocalAngles.x;
    turret = GetObject()->GetInParents<Turret_Horizontal_CS>();
    launcher = Get<SkillWeaponLauncher>();
    skillWeaponTurret = GetObject()->GetInParents<SkillWeaponTurret>();
    HotfixHook();
}

float SkillWeaponCannon::CalculateLaunchAngleTan(const Vector3& target, const Vector3& launch) const {
    return LaunchAngle(launch, target, Bullet_Velocity, Gravity, CannonBase::WeaponType == WeaponType::Mortar,
                       1);
}

// --- elevation

void SkillWeaponCannon::OnPhysicsStep() {
    if (!GameManager::IsInBattle() || !tank || !turret || !tank->FireCtrl() || tank->IsDestroyed()) return;
    // Stored before ElevationAngle is called, because WantedAngle reads targetPosition.
    targetPosition = Target();
    // A negative x angle points up, while ElevationAngle counts up as positive, so their sum is
    // the gap. At x = -10 with 30 wanted, the gap is 20, and subtracting it leads to -30.
    const float gap = ElevationAngle() + ClampAngle(angleX), most = Speed_Mag * kPhysicsStep;
    // An angle that is not a number would stay in angleX for good, so such a step is left out.
    if (!std::isfinite(gap)) return;
    angleX -= std::clamp(gap, -most, most);
    currentLocalAngles.x = angleX;
    GetObject()->SetLocalEuler(currentLocalAngles);
    // The gap was measured before this step's move and against the limited angle, so a launcher
    // resting at its limit counts as ready.
    Is_Ready = std::abs(gap) <= 1;
}

// A specified target comes first, then for a mortar the manually locked one with lead, and
// otherwise the aim point of the fire control.
Vector3 SkillWeaponCannon::Target() const {
    if (launcher && launcher->SpecifiedTarget) return launcher->SpecifiedTarget->Center();
    const auto lock =
        CannonBase::WeaponType == WeaponType::Mortar ? tank->Get<TankLockController>() : nullptr;
    const auto locked = lock ? lock->ManualLockTarget() : nullptr;
    const auto body = locked ? locked->Get<Body>() : nullptr;
    if (!body) return tank->FireCtrl()->TargetPosition();
    // A mortar shell flies for seconds, for which the gun's lead is far too short.
    const Vector3 place = GetObject()->Position(), center = locked->Center();
    // The flight time is the flat distance over the flat part of the speed. At 60 degrees and a
    // velocity of 50 that part is 25, so 100 units take 4 seconds, and a target moving at 10 is
    // led by 40 units.
    const float angle = std::atan(CalculateLaunchAngleTan(center, place));
    return center + body->Velocity() * (FlatDistance(place, center) / (Bullet_Velocity * std::cos(angle)));
}

// WantedAngle is measured from the horizon, but the launcher turns relative to its mount. With a
// mount leaning up by 5 and 30 wanted, the local x angle is 5 - 30 = -25, which is held within the
// limits and returned with its sign turned.
float SkillWeaponCannon::ElevationAngle() const {
    const Vector3 forward =
        skillWeaponTurret ? skillWeaponTurret->GetObject()->Forward() : turret->GetObject()->Forward();
    const float lean = std::atan2(forward.y, glm::length(Vector2(forward.x, forward.z))) * kRadiansToDegrees;
    const Vector2& limits = LimitsNow();
    return -std::min(std::max(lean - WantedAngle(), limits.x), limits.y);
}

float SkillWeaponCannon::WantedAngle() const {
    const Vector3 place = GetObject()->Position();
    if (CannonBase::WeaponType == WeaponType::SmokeGrenade) return ElevationAngleOfLauncher;
    if (CannonBase::WeaponType != WeaponType::AntiTankMissile)
        return std::atan(CalculateLaunchAngleTan(targetPosition, place)) * kRadiansToDegrees;

    // The nearer the target, the straighter the missile starts towards it. From 100 on it climbs fully.
    const auto& targets = tank->FireCtrl()->MissileTargetIds;
    const auto target =
        targets.empty() ? nullptr : Battle::BattleManager::Instance->GetGameObject(targets.front());
    const Vector3 aim = target ? target->Center() : targetPosition;
    const float distance = FlatDistance(place, aim);
    const float direct = std::atan2(aim.y - place.y, distance) * kRadiansToDegrees;
    // With a direct angle of 2, a launcher angle of 40 and a distance of 25, the missile starts at
    // 2 + 38 * 0.25 = 11.5 degrees.
    return Lerp(direct, ElevationAngleOfLauncher, distance / 100);
}

Quaternion SkillWeaponCannon::GetFireRotation() {
    // The turret aims for the main gun, and on a leaning hull a stun grenade would miss. So mortars and stun
    // grenades aim by themselves.
    const bool aimsItself = CannonBase::WeaponType == WeaponType::Mortar ||
                            (CannonBase::WeaponType == WeaponType::StunGrenades && turret->Is_Ready);
    if (!aimsItself) return GetObject()->Rotation();
    // The angle is worked out anew from the muzzle, since the elevation above was measured from
    // this object's own position.
    const Vector3 muzzle = launcher->WeaponPoint()->Position(), way = targetPosition - muzzle;
    const float pitch = -std::atan(CalculateLaunchAngleTan(targetPosition, muzzle)) * kRadiansToDegrees;
    // The heading comes from the flattened way and the roll is 0, so the lean of the hull does not
    // enter the shot.
    return FromEuler({pitch, ToEuler(LookRotation({way.x, 0, way.z})).y, 0});
}

// --- what the player sees of a mortar

void SkillWeaponCannon::OnPicture() {
    if (CannonBase::WeaponType != WeaponType::Mortar || !GameManager::IsInBattle() || !tank->IsPlayerTank ||
        tank->IsDestroyed() || tank->FireCtrl()->CurrentWeaponType() != WeaponType::Mortar)
        return;
    const Vector3 start = launcher->WeaponPoint()->Position(), forward = GetObject()->Forward();
    Vector3 end = Shown(Target());
    float tangent = CalculateLaunchAngleTan(end, start);
    // An unreachable target gives exactly 1, which is 45 degrees. The throw then covers the
    // squared velocity over the gravity, whose value is negative, hence the minus: 50 and -10 give
    // 250 units, ending at the muzzle's height.
    if (tangent <= 1) { // too far: the longest throw straight ahead
        end = start +
              Normalized(Vector3(forward.x, 0, forward.z)) * (-Bullet_Velocity * Bullet_Velocity / Gravity);
        tangent = 1;
    }
    if (LaunchArcRenderer::Instance)
        LaunchArcRenderer::Instance->RenderArc(start, end, Bullet_Velocity, Gravity,
                                               -std::atan(tangent) * kRadiansToDegrees);
    // One state object serves all posts, so its fields are filled before it goes out.
    stateData->aoeRadius = launcher->ExplosionRadius;
    stateData->aimPosition = end;
    stateData->weapon = WeaponType::Mortar;
    NotificationCenter::DefaultCenter().PostNotification("RefreshCrosshairPosition", stateData);
}

} // namespace Client::Tank
