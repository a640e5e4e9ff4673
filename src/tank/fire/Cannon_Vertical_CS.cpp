/*
 * Raises the gun toward a target, keeps the width of its aiming cone, and turns both into a shot's
 * direction and the mark the player sees. Each physics step in battle elevates first and updates
 * the cone second, because the cone widens while the gun isn't ready. Elevating also sets the
 * unreachable flags, by which RangeNow and GetAimPosition later choose how to find the end of a
 * shot. Pitch is below 0 when the gun points up, but elevation is above 0, so signs flip wherever
 * the two meet.
 */
#include "tank/fire/Cannon_Vertical_CS.h"

#include <algorithm>
#include <cmath>

#include "battle/channel/VLObject.h"
#include "battle/projectiles/BallisticMissile.h"
#include "engine/core/RandomSource.h"
#include "engine/physics/Physics.h"
#include "foundation/events/NotificationCenter.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/fire/Ballistics.h"
#include "tank/fire/LaunchArcRenderer.h"
#include "tank/fire/SkillWeaponLauncher.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/model/TankHull.h"
#include "ui/helpers/ClientBattles.h"
#include "ui/helpers/ClientUnits.h"

using namespace Engine;

namespace Client::Tank {

using Corvane::Ironvale::Common::WeaponType;

namespace {

Vector3 Flat(const Vector3& way) { return Normalized(Vector3(way.x, 0, way.z)); }

// A rotation along "way", but with the given pitch.
Quaternion Along(const Vector3& way, float pitch) {
    // LookRotation would point straight at the goal. Its pitch is replaced so that a ballistic one
    // can be used, while heading and roll stay.
    const Vector3 euler = ToEuler(LookRotation(way));
    return FromEuler({pitch, euler.y, euler.z});
}

bool AimsByHull(const GameTank& tank) {
    const auto drive = tank.Engine().As<TankDriveEngineController>();
    return drive && drive->VerticalAiming && tank.Hull();
}

// Where the gun's present pitch takes a shell, whatever it was aimed at.
Vector3 Landing(const Cannon_Vertical_CS& gun) {
    // Follows the path in at most 50 straight pieces and stops at the first that meets the Terrain
    // layer. Without a hit, the point at 400 is returned.
    constexpr float kFarthest = 400, kPiece = 8;
    Vector3 from = gun.CalculatePositionByDistance(0);
    for (float flown = kPiece; flown <= kFarthest; flown += kPiece) {
        const Vector3 to = gun.CalculatePositionByDistance(flown), way = to - from;
        const auto ground = gun.GetWorld().Part<Physics>().Ray(from, way, glm::length(way),
                                                               Layers::Mask({"Terrain"}), Triggers::Ignore);
        if (ground) return ground->point;
        from = to;
    }
    return from;
}

} // namespace

void Cannon_Vertical_CS::Initialize() {
    // Elevation starts from the pitch the object has now; Elevate changes only x and reuses this
    // yaw and roll.
    currentLocalAngles = GetObject()->LocalEuler();
    angleX = currentLocalAngles.x;
    cannonFires = GetObject()->GetAll<Cannon_Fire_CS>();
    tank = GetObject()->GetInParents<GameTank>();
    turret = GetObject()->GetInParents<Turret_Horizontal_CS>();
    cannonRigid = Get<Body>();
    if (!cannonRigid) cannonRigid = GetObject()->Add<Body>();
    cannonRigid->SetKinematic(true); // it rides along with the turret
    cannonRigid->SetGravity(false);
    cannonRigid->SetDrag(0, 0);
}

Ref<Cannon_Fire_CS> Cannon_Vertical_CS::cannonFire() const {
    // Gives null when no launcher is in use, so callers that can't rule this out must check.
    const auto used =
        std::ranges::find_if(cannonFires, [](const auto& each) { return each && each->IsUsing; });
    return used == cannonFires.end() ? nullptr : *used;
}

TankBaseFireController& Cannon_Vertical_CS::FireCtrl() const { return *tank->FireCtrl(); }

void Cannon_Vertical_CS::OnPhysicsStep() {
    if (!tank || !turret) return;
    if (!GameManager::IsInBattle()) {
        // Outside battle the gun copies the hull; in battle Elevate passes the rotation the other
        // way.
        if (AimsByHull(*tank)) GetObject()->SetLocalRotation(tank->Hull()->GetObject()->LocalRotation());
        return;
    }
    // ElevationAngle uses the launcher unchecked, so a tank with none in use has to stop here.
    // While a skill weapon launches, gun and cone both stand still.
    if (!tank->FireCtrl() || !cannonFire() || tank->IsDestroyed() || FireCtrl().SkillWeaponLaunching())
        return;
    Elevate();
    if (tank->tno() && tank->tno()->isMine()) UpdateAccuracy();
}

// --- elevation

float Cannon_Vertical_CS::ElevationAngle(const Vector3& target) {
    const float tangent = turret->LaunchAngleTan();
    const Vector3 place = cannonRigid->Position();
    float wanted;
    // A tangent at the turret's limit means out of range, and the gun asks for 45 degrees, which
    // carries farthest on flat ground. A mortar follows its tangent however steep it is.
    unreachable = tangent >= Turret_Horizontal_CS::UnReachableAngleTan &&
                  cannonFire()->WeaponType != WeaponType::Mortar;
    if (unreachable) {
        wanted = 45;
    } else if (turret->Is_Ready) {
        // The launch slope is built in the world and then seen from the turret, so a tilted tank
        // still gets the right pitch. Dropping x afterwards leaves out the small turn the turret
        // may still lack.
        const Vector3 way = turret->GetObject()->ToLocalDirection(
            {target.x - place.x, tangent * FlatDistance(place, target), target.z - place.z});
        wanted = SignedAngle({0, way.y, way.z}, kForward, kRight);
    } else {
        // Until the turret faces the target, its local direction would mislead, so only the
        // turret's own lean is taken off. A tangent of 0.1 is about 5.7 degrees; with a lean of 2
        // the gun wants 3.7.
        const Vector3 forward = turret->GetObject()->Forward();
        const float lean = std::atan2(forward.y, glm::length(Vector2(forward.x, forward.z)));
        wanted = (std::atan(tangent) - lean) * kRadiansToDegrees;
    }

    currentAngleRange = LimitsNow();
    // The limits are pitches, hence the changed sign. With limits -20 and 5, a wanted 30 ends at
    // pitch -20 and is unreachable; a wanted -10 ends at 5 and sets DownUnreachable too.
    const float pitch = std::min(std::max(-wanted, currentAngleRange.x), currentAngleRange.y);
    DownUnreachable = false;
    if (pitch != -wanted) {
        unreachable = true;
        DownUnreachable = pitch == currentAngleRange.y;
    }
    // Such a tank brings its gun to 0 until the reload animation ends, but the flags above still
    // describe the target.
    const bool loads =
        ClientBattles::Is89Tank(tank->Player()->TankId()) && !FireCtrl().IsReloadAnimationEnd();
    return loads ? 0 : -pitch;
}

void Cannon_Vertical_CS::Elevate() {
    // The body has to be on its mount before ElevationAngle reads its position.
    cannonRigid->SetPosition(GetObject()->Parent()->Position());
    // The wanted elevation plus the present pitch is the way still to go. Wanting 10 at an angleX
    // of -4 leaves 6; if most is 0.5, this step gives -4.5 and a Turn_Rate of -1.
    const float gap = ElevationAngle(targetPosition) + ClampAngle(angleX), most = Speed_Mag * kPhysicsStep;
    // A NaN would stay in angleX for good, since each step builds on the last.
    if (!std::isfinite(gap)) return;
    Turn_Rate = -std::clamp(gap / most, -1.0f, 1.0f);
    angleX -= std::clamp(gap, -most, most);

    const bool byHull = AimsByHull(*tank);
    if (byHull && !tank->Engine().As<TankDriveEngineController>()->NoInput) angleX = 0;
    currentLocalAngles.x = angleX;
    cannonRigid->SetRotation(turret->Rigid()->Rotation() * FromEuler(currentLocalAngles));
    if (byHull) tank->Hull()->GetObject()->SetLocalRotation(GetObject()->LocalRotation());
    // Uses the gap from before this step's turn, so it can become true one step late.
    Is_Ready = std::abs(gap) <= 1;
}

// --- the cone

void Cannon_Vertical_CS::UpdateAccuracy() {
    // The flag is taken even while the cone is held, so that an old shot can't widen it later.
    const bool fired = std::exchange(isFiring, false);
    if (IsHoldAccuracy) {
        currentAccuracy = Accuracy;
        return;
    }
    const float speed = glm::length(tank->Rigid()->Velocity());
    // A turret or gun that isn't ready counts with its full speed, however slowly it really turns.
    const float turning = glm::length(tank->Rigid()->AngularVelocity()) +
                          (turret->Is_Ready ? 0 : turret->Speed_Mag) + (Is_Ready ? 0 : Speed_Mag);
    const bool steady = speed < 2 && tank->HasBuff(BuffId::BuffStaticAccuracy);
    const float shot = fired && !steady ? FireShotDispersion : 0;
    const float sights = IsDeviceBreakdown ? SightingDispersion + 1 : 1;
    // With Accuracy 0.3, whole sights, speed 10, a movement factor of 0.1 and no turning or shot,
    // this is 0.3 * (1 + 1) = 0.6.
    targetAccuracy =
        sights * Accuracy * (shot + speed * MovementShotDispersion + turning * RotationShotDispersion + 1);
    // Widening is immediate. When narrowing, the divisor cancels the width that is left, so each
    // step takes off kPhysicsStep / AimTime: with an AimTime of 2, going from 0.6 to 0.3 takes 0.6
    // seconds. If the tank keeps moving, the next step lifts the cone back to its target.
    if (targetAccuracy > currentAccuracy)
        currentAccuracy = targetAccuracy;
    else // narrows by a fixed amount a second
        currentAccuracy =
            Lerp(currentAccuracy, Accuracy, kPhysicsStep / ((currentAccuracy - Accuracy) * AimTime));
}

Vector3 Cannon_Vertical_CS::CalculateAimTargetPosition(const Vector3& target) const {
    // A hundredth of the accuracy serves as an angle in radians: 0.3 at a distance of 100 gives a
    // radius of about 0.3.
    const float radius = glm::distance(target, GetObject()->Position()) * std::tan(currentAccuracy / 100);
    const Vector2 off = RandomSource::Current().InDisc() * radius;
    // Rockets scatter flat around the point, other shells across the line of the gun.
    if (TankBaseFireController::IsRocket(cannonFire()->WeaponType)) return target + Vector3(off.x, 0, off.y);
    return target + GetObject()->ToWorldDirection({off.x, off.y, 0});
}

// --- where shells go

float Cannon_Vertical_CS::Pitch() const { return ClampAngle(GetObject()->Euler().x); }

Vector3 Cannon_Vertical_CS::CalculatePositionByDistance(float distance) const {
    const float angle = -Pitch() * kDegreesToRadians;
    const float gravity = FireCtrl().WeaponType() == WeaponType::GunshotMissile
                              ? ClientUnits::GunShotMissileGravity()
                              : Gravity;
    // The speed over the ground is constant, so distance gives time and time gives height. A level
    // shot at speed 100 with gravity -10 needs 2 seconds for 200 and drops by 20.
    const float flight = distance / (Bullet_Velocity * std::cos(angle));
    const float seconds = std::isfinite(flight) ? flight : 0;
    Vector3 place = GetObject()->Position() + Flat(GetObject()->Forward()) * distance;
    place.y += Bullet_Velocity * std::sin(angle) * seconds + 0.5f * gravity * seconds * seconds;
    return place;
}

float Cannon_Vertical_CS::ClaclualteRange(float pitch) const {
    const float angle = -pitch * kDegreesToRadians;
    // At speed 100, pitch -45 and gravity -10 this gives 1000. A gun pointing below the horizon
    // gets a negative range, which is why RangeNow leaves DownUnreachable out.
    return Bullet_Velocity * Bullet_Velocity * std::sin(angle) * std::cos(angle) * -2 / Gravity;
}

float Cannon_Vertical_CS::RangeNow() const {
    return unreachable && !DownUnreachable ? ClaclualteRange(Pitch())
                                           : FlatDistance(GetObject()->Position(), Shown(targetPosition));
}

Vector3 Cannon_Vertical_CS::CalculateBallisticMissilePosition() const {
    const SkillWeaponLauncher& launcher = *FireCtrl().CannonSkillWeapon();
    const Vector3 start = launcher.WeaponPoint()->Position(), target = Shown(targetPosition);
    const float nearest =
        Battle::BallisticMissile::CalculateNearestRange(Pitch(), launcher.BulletVel, target.y - start.y);
    // The point lies on the gun's heading, not on the target, and moves outward when the target is
    // nearer than the missile can come down at this pitch.
    Vector3 place = start + Flat(GetObject()->Forward()) * std::max(FlatDistance(start, target), nearest);
    place.y = target.y;
    return place;
}

float Cannon_Vertical_CS::GetFireRotationAngleX(const Vector3& target) const {
    return std::atan(turret->CalculateLaunchAngleTan(target, cannonFire()->WeaponPoint()->Position())) *
           kRadiansToDegrees;
}

Quaternion Cannon_Vertical_CS::GetFireRotation() {
    if (FireCtrl().CurrentWeaponType() == WeaponType::BallisticMissile) {
        const Vector3 start = FireCtrl().CannonSkillWeapon()->WeaponPoint()->Position();
        const Vector3 way = CalculateBallisticMissilePosition() - start;
        return Along({way.x, 0, way.z}, Pitch());
    }
    const Vector3 muzzle = cannonFire()->WeaponPoint()->Position();
    // A mortar shell goes for the target point itself, without scatter.
    if (CannonBase::WeaponType == WeaponType::Mortar) {
        const Vector3 way = targetPosition - muzzle;
        return Along({way.x, 0, way.z}, -GetFireRotationAngleX(targetPosition));
    }
    // Scatter is applied to the point the gun reaches at its present pitch, so a shot fired too
    // early follows the gun and not the wish. The final pitch is then worked out from the muzzle.
    const Vector3 aim = CalculateAimTargetPosition(CalculatePositionByDistance(RangeNow()));
    // A shot at something nearer than the muzzle would fly backwards.
    if (glm::dot(Flat(aim - muzzle), Flat(GetObject()->Forward())) <= 0) return GetObject()->Rotation();
    return Along(aim - muzzle, -GetFireRotationAngleX(aim));
}

Vector3 Cannon_Vertical_CS::GetPredictionPosition(const Battle::GameBaseObject& target) const {
    if (target.IsBuilder()) return target.Center();
    const auto* other = dynamic_cast<const GameTank*>(&target);
    const Vector3 aim =
        target.Center() - Vector3(0, 0.1f * target.Height() * (other ? other->RootScale() : 1), 0);
    const auto body = target.Get<Body>();
    // A target 200 away, with a level gun and a speed of 100, is led by 2 seconds of its velocity.
    // Without a body or a finite time there is no lead.
    const float seconds = FlatDistance(GetObject()->Position(), target.GetObject()->Position()) /
                          (Bullet_Velocity * std::cos(Pitch() * kDegreesToRadians));
    return body && std::isfinite(seconds) ? aim + body->Velocity() * seconds : aim;
}

// --- what the player sees of it

void Cannon_Vertical_CS::OnPicture() {
    if (!tank || !tank->IsPlayerTank || !GameManager::IsInBattle() || tank->IsDestroyed()) return;
    const Ref<Cannon_Fire_CS> launcher = tank->FireCtrl() ? cannonFire() : nullptr;
    // Having no launcher is treated like a mortar, so nothing is shown.
    const WeaponKind weapon = launcher ? FireCtrl().CurrentWeaponType() : WeaponType::Mortar;
    if (weapon == WeaponType::Mortar) return; // SkillWeaponCannon shows its aim

    stateData->lockTargetPosition = targetPosition;
    stateData->aimPosition = GetAimPosition();
    // Something within 10 of the muzzle would stop the shot early, so the mark moves onto it. A
    // hit on the tank itself doesn't count.
    const auto obstacle =
        GetWorld().Part<Physics>().Ray(launcher->StartOfShot(*launcher->WeaponPoint()),
                                       GetObject()->Forward(), 10, Layers::kAim, Triggers::Ignore);
    if (obstacle && obstacle->Root() != GetObject()->Root()) stateData->aimPosition = obstacle->point;

    stateData->isReady = turret->Is_Ready;
    stateData->currentAccuracy = currentAccuracy;
    stateData->accuracy = Accuracy;
    stateData->raidus =
        glm::distance(targetPosition, GetObject()->Position()) * std::tan(currentAccuracy / 100);
    if (weapon == WeaponType::Rocket)
        stateData->aoeRadius = FireCtrl().MainWeapon->ExplosionRadius;
    else if (const auto& skill = FireCtrl().CannonSkillWeapon();
             skill && (weapon == WeaponType::BallisticMissile || weapon == WeaponType::EMP))
        stateData->aoeRadius = skill->ExplosionRadius;
    stateData->weapon = weapon;
    NotificationCenter::DefaultCenter().PostNotification("RefreshCrosshairPosition", stateData);
}

Vector3 Cannon_Vertical_CS::GetAimPosition() {
    const WeaponKind weapon = FireCtrl().CurrentWeaponUseMainWeaponCannon() ? FireCtrl().CurrentWeaponType()
                                                                            : FireCtrl().WeaponType();
    // The last case takes the target's distance but the height of the present pitch, so the mark
    // nears the target as the gun lifts.
    const Vector3 end = weapon == WeaponType::BallisticMissile ? CalculateBallisticMissilePosition()
                        : unreachable                          ? Landing(*this)
                                                               : CalculatePositionByDistance(RangeNow());
    if (tank->IsPlayerTank) DrawWay(weapon, end);
    return end;
}

void Cannon_Vertical_CS::DrawWay(WeaponKind weapon, const Vector3& end) {
    const Ref<LaunchArcRenderer>& arc = LaunchArcRenderer::Instance;
    if (!arc) return;
    const Vector3 muzzle = cannonFire()->WeaponPoint()->Position();
    switch (weapon) {
    case WeaponType::BallisticMissile: {
        const SkillWeaponLauncher& launcher = *FireCtrl().CannonSkillWeapon();
        // Both arc calls want angles below 0 upwards: Pitch already is so, GetFireRotationAngleX
        // has to be negated.
        arc->RenderBallisticMissileArc(launcher.WeaponPoint()->Position(), end, launcher.BulletVel, Pitch());
        break;
    }
    case WeaponType::DepletedUraniumAmmunition:
    case WeaponType::StunGrenades:
    case WeaponType::HESH: arc->RenderBeeline(muzzle, end, {1, 0, 0, 1}); break;
    case WeaponType::Rocket:
    case WeaponType::EMP: {
        const bool fromMuzzle = weapon == WeaponType::EMP || FireCtrl().IsMainWeapon();
        arc->RenderArc(fromMuzzle ? muzzle : GetObject()->Position() + GetObject()->Forward(), end,
                       Bullet_Velocity, Gravity, -GetFireRotationAngleX(end));
        break;
    }
    case WeaponType::Mortar: break; // SkillWeaponCannon draws it
    // RenderBeeline turns the line on by itself, so weapons without a line must turn it off.
    default: arc->Show(false);
    }
}

} // namespace Client::Tank
