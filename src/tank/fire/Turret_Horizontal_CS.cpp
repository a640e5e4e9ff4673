/*
 * Turns the turret step by step towards the target position and tells when the gun may fire. Each
 * physics step works out the launch angle for the current weapon, derives from it the heading
 * relative to the hull, and moves the kept angle towards that by a limited amount. The body's
 * rotation is then built anew from the hull's rotation and this angle. Initialize has to run
 * first, as it finds the tank and the body.
 */
#include "tank/fire/Turret_Horizontal_CS.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/World.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/fire/Ballistics.h"
#include "tank/fire/TankBaseFireController.h"
#include "ui/helpers/ClientBattles.h"
#include "ui/helpers/ClientUnits.h"

using namespace Engine;

namespace Client::Tank {

float Turret_Horizontal_CS::UnReachableAngleTan = 1;

void Turret_Horizontal_CS::Initialize() {
    // Takes over the angle the turret has now, so that the next step turns on from there.
    angleY = GetObject()->LocalEuler().y;
    tank = GetObject()->GetInParents<GameTank>();
    rigid = Get<Body>();
    if (!rigid) rigid = GetObject()->Add<Body>();
    rigid->SetKinematic(true); // it rides along with the hull
    rigid->SetGravity(false);
    rigid->SetDrag(0, 0);
    IsAmmobayBreakdown = false;
    const auto drive = tank ? tank->Engine().As<TankDriveEngineController>() : nullptr;
    if (drive && drive->IsHydraulic) OPEN_FIRE_ANGLE = 0.1f;
}

// --- angles

float Turret_Horizontal_CS::CalculateLaunchAngleTan(const Vector3& target, const Vector3& launch) const {
    const WeaponType weapon = tank->FireCtrl()->CurrentWeaponType();
    // This weapon leaves at a fixed angle, wherever the target is.
    if (weapon == WeaponType::BallisticMissile)
        return std::tan(ClientUnits::BallisticMissileLaunchAngle * kDegreesToRadians);
    return LaunchAngle(launch, target, Bullet_Velocity, Gravity, weapon == WeaponType::Mortar,
                       UnReachableAngleTan);
}

Vector3 Turret_Horizontal_CS::CalculateLaunchDirection(const Vector3& target, const Vector3& launch) const {
    // The height is the tangent times the flat distance: at 100 away and a tangent of 0.1, the
    // direction rises by 10.
    return {target.x - launch.x, CalculateLaunchAngleTan(target, launch) * FlatDistance(launch, target),
            target.z - launch.z};
}

float Turret_Horizontal_CS::CalculateTargetAngle(const Vector3& target, const Vector3& launch) {
    const Ref<Object> parent = GetObject()->Parent();
    launchAngleTan = CalculateLaunchAngleTan(target, launch);
    // A steep shot leaves nearly upwards. On a leaning hull its direction says little about the heading.
    Vector3 way =
        launchAngleTan > UnReachableAngleTan
            ? parent->ToLocalPoint(target)
            : parent->ToLocalDirection(
                  {target.x - launch.x, launchAngleTan * FlatDistance(launch, target), target.z - launch.z});
    // Only the heading in the hull's plane counts for the turret.
    way.y = 0;

    // While it is loaded the gun points to the rear, and gets there quickly.
    const bool loads =
        ClientBattles::Is89Tank(tank->Player()->TankId()) && !tank->FireCtrl()->IsReloadAnimationEnd();
    turnSpeed = loads ? 2 * Speed_Mag : Speed_Mag;
    return loads ? -180 : SignedAngle(kForward, way, kUp);
}

float Turret_Horizontal_CS::CalculateHorizontalTargetAngle() {
    return CalculateTargetAngle(targetPosition, tank->FireCtrl()->CannonTransform()->Position());
}

Quaternion Turret_Horizontal_CS::WorldRotation() const {
    const Vector3 forward =
        AngleAxis(turretTargetAngle, GetObject()->Up()) * GetObject()->Parent()->Forward();
    return LookRotation(forward, kForward);
}

// --- turning

bool Turret_Horizontal_CS::IsHeld() const {
    // TurretTracking tests the fire controller before it calls this, since it is used here
    // unchecked.
    return !GameManager::IsInBattle() || IsBreakdown || tank->IsDestroyed() ||
           tank->FireCtrl()->SkillWeaponLaunching() || tank->IsStuned();
}

void Turret_Horizontal_CS::TurretTracking() {
    if (!tank) return;
    if (!GameManager::IsInGameScene()) return rigid->SetRotation(tank->Rigid()->Rotation());

    // Comes before the test for being held, so a stunned or broken turret still moves along with
    // its hull.
    if (!IsAmmobayBreakdown) rigid->SetPosition(GetObject()->Parent()->Position());
    if (!tank->FireCtrl() || IsHeld()) return;
    // Has to precede the computation of the step, because it also sets turnSpeed.
    const float wanted = CalculateHorizontalTargetAngle();
    // A NaN added to angleY would stay there for good, as each step builds on the last.
    if (!std::isfinite(wanted)) return;
    turretTargetAngle = wanted;
    // Here the hull does the aiming, so the turret keeps in line with it.
    if (const auto drive = tank->Engine().As<TankDriveEngineController>(); drive && drive->HorizontalAiming) {
        Is_Ready = std::abs(wanted) <= OPEN_FIRE_ANGLE; // what the hull still has to turn
        return rigid->SetRotation(tank->Rigid()->Rotation());
    }
    // At 10 degrees a second and a step of 0.02 seconds the most is 0.2 degrees. A gap of 5 gives
    // a rate of 1 and a turn of 0.2; a gap of 0.05 gives 0.25 and is closed in full.
    const float gap = DeltaAngle(angleY, wanted), most = turnSpeed * kPhysicsStep;
    Turn_Rate = std::clamp(gap / most, -1.0f, 1.0f);
    angleY += std::clamp(gap, -most, most);
    rigid->SetRotation(tank->Rigid()->Rotation() * FromEuler({0, angleY, 0}));
    // Uses the gap from before this step's turn.
    Is_Ready = std::abs(gap) <= OPEN_FIRE_ANGLE;
}

} // namespace Client::Tank
