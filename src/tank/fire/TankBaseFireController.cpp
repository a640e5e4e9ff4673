/*
 * Turns a tank's record into a gun that aims and shoots. ApplyTurretProperties has to come first,
 * since its Init sorts the model's launchers into main, secondary and skill weapons;
 * ApplyGunProperties then picks a launcher, and ApplyGun copies the record's numbers into
 * launcher, barrel and turret. currentWeaponId and currentWeaponType tell which weapon is chosen,
 * with -1 before the first. Aims pass through TargetPosition, to turret and gun alike; for another
 * client's tank OnPhysicsStep calls it, gliding towards the point that SetRemoteTargetPosition
 * worked out.
 */
#include "tank/fire/TankBaseFireController.h"

#include <algorithm>
#include <cmath>

#include "battle/channel/VLObject.h"
#include "engine/core/EngineLog.h"
#include "engine/physics/Physics.h"
#include "engine/tween/TweenPlayer.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"
#include "tank/drive/TankSyncController.h"
#include "tank/fire/SecondaryCannonFire.h"
#include "tank/fire/SkillWeaponCannon.h"
#include "tank/fire/SkillWeaponLauncher.h"
#include "ui/helpers/ClientUnits.h"

using namespace Engine;

namespace Client::Tank {

using Corvane::Ironvale::Common::WeaponType;

namespace {

// Metres a second. An aim that moves faster doesn't follow a tank: the player looks elsewhere.
constexpr float kFastestTarget = 40;

// Downward gravity is negative here. ApplyGun divides by the result and turns its sign, so it must
// be below zero for a positive range.
float GravityOf(WeaponType weapon) {
    switch (weapon) {
    case WeaponType::GunshotMissile: return ClientUnits::GunShotMissileGravity();
    case WeaponType::Rocket:
    case WeaponType::EMP: return ClientUnits::RocketGravity();
    case WeaponType::Mortar: return ClientUnits::MortarGravity();
    default: return Physics::Current().Gravity().y;
    }
}

template <class T>
bool IsUsable(const Ref<T>& launcher) {
    // The searches in Init also return inactive objects, so a launcher that is switched off has to
    // be left out here.
    return launcher->IsEnabled() && launcher->GetObject()->IsActive();
}

} // namespace

void TankBaseFireController::OnEnable() {
    TankControllerBase::OnEnable();
    isReloadAnimationEnd = true;
}

// --- the model's weapons

void TankBaseFireController::Init() {
    turret = GetObject()->GetInChildren<Turret_Horizontal_CS>(true);
    cannon = GetObject()->GetInChildren<Cannon_Vertical_CS>(true);
    turretSkillWeapons.clear();
    turretSkillCannons.clear();
    if (cannon) {
        for (const auto& launcher : cannon->GetObject()->GetAllInChildren<LauncherBase>(true)) {
            if (!IsUsable(launcher)) continue;
            // The secondary launcher is a Cannon_Fire_CS as well, so the special kinds are asked
            // for before the fallback. Of two launchers of one kind the last found wins.
            if (const auto second = launcher.As<SecondaryCannonFire>())
                secondaryWeapon = second;
            else if (const auto skill = launcher.As<SkillWeaponLauncher>())
                cannonSkillWeapon = skill;
            else
                normalWeapon = launcher.As<Cannon_Fire_CS>();
        }
    }
    if (!turret) return;
    for (const auto& launcher : turret->GetObject()->GetAllInChildren<SkillWeaponLauncher>(true)) {
        // The gun may hang below the turret, so this search can meet the gun's skill launcher
        // again; it must not count twice in SkillWeaponCount.
        if (launcher == cannonSkillWeapon || !IsUsable(launcher)) continue;
        turretSkillWeapons.push_back(launcher);
        // Pushed whatever the search for the mount gives, to keep both lists on the same index.
        turretSkillCannons.push_back(launcher->Get<SkillWeaponCannon>());
    }
}

void TankBaseFireController::ApplyTurretProperties(const Ptr<TankComponent>& turretData) {
    // Runs even without a record, so that the launchers of the present model are known to the
    // calls that follow.
    Init();
    if (!turretData) return;
    if (turret) turret->Speed_Mag = turretData->GetProperty(TankPropertyId::TraverseSpeed);
    if (cannon) cannon->SightingDispersion = turretData->GetProperty(TankPropertyId::SightingDispersion);
}

void TankBaseFireController::ApplyGun(const Ptr<TankGunModule>& gun, const Ref<LauncherBase>& launcher,
                                      const Ref<CannonBase>& barrel) {
    if (!launcher || !barrel) {
        EngineLog::Warning("Prefab not config correct! {0}", tank()->TankObject()->TankPrototype->Keyname);
        return;
    }
    const auto property = [&](TankPropertyId::Id id) { return gun->GetProperty(id); };
    const auto weapon = static_cast<WeaponKind>(ToInteger(property(TankPropertyId::GunType)));
    const float speed = gun->GetShellSpeed(), gravity = GravityOf(weapon);
    const bool isRocket = weapon == WeaponType::Rocket || weapon == WeaponType::EMP;

    // The record counts upwards as positive, the barrel as negative: arcs of 20 up and -8 down
    // become {-20, 8}. So x is the highest aim and y the lowest.
    barrel->AngleRange = {-property(TankPropertyId::MaxElevationArc),
                          -property(TankPropertyId::MinElevationArc)};
    barrel->BackAngleRange = {-property(TankPropertyId::MaxRearArc), -property(TankPropertyId::MinRearArc)};
    barrel->MovementShotDispersion = property(TankPropertyId::MovementShotDispersion);
    barrel->FireShotDispersion = property(TankPropertyId::FireShotDispersion);
    barrel->RotationShotDispersion = property(TankPropertyId::RotationShotDispersion);
    barrel->AimTime = property(TankPropertyId::AimTime);
    barrel->Accuracy = property(TankPropertyId::Accuracy);
    barrel->Speed_Mag = property(TankPropertyId::TraverseSpeed);
    barrel->WeaponType = weapon;
    barrel->Gravity = gravity;
    if (const auto mount = barrel.As<SkillWeaponCannon>())
        mount->ElevationAngleOfLauncher = property(TankPropertyId::ElevationAngleOfLauncher);

    launcher->WeaponId = gun->WeaponId;
    launcher->WeaponType = weapon;
    launcher->Penetration = gun->GetShellPenetration();
    launcher->BulletVel = speed;
    launcher->UseMainWeaponCannon = property(TankPropertyId::UseMainWeaponCannon) == 1;
    // Shells reach speed² / gravity on level ground at 45 degrees: speed 100 with gravity -10
    // gives 1000. For rockets the record sets the range, and the elevation is then limited to
    // match it.
    launcher->AttackRange = isRocket ? property(TankPropertyId::AttackRange) : -speed * speed / gravity;
    if (isRocket) {
        const float highest = GetRocketMaxElevationAngle(launcher->AttackRange, speed, gravity);
        barrel->AngleRange.x = barrel->BackAngleRange.x = -highest;
    }

    // Turret and main gun have to aim for every weapon that is fired from the gun.
    if (launcher == normalWeapon || launcher == secondaryWeapon || launcher == cannonSkillWeapon) {
        cannon->Bullet_Velocity = speed;
        turret->Bullet_Velocity = speed;
        turret->Gravity = gravity;
    } else {
        // A launcher on the turret has its own mount, so the main gun's aim stays as it is.
        barrel->Bullet_Velocity = speed;
    }

    launcher->Reload_Time = launcher->initReloadTime = property(TankPropertyId::ReloadTime);
    launcher->AmmoCapacity = ToInteger(property(TankPropertyId::AmmoCapacity));
    launcher->loadingType = static_cast<LoadingType>(ToInteger(property(TankPropertyId::LoadingType)));
    launcher->launchType = static_cast<Tank::LaunchType>(ToInteger(property(TankPropertyId::LaunchType)));
    launcher->FireRate = property(TankPropertyId::FireRate);
    launcher->ExplosionRadius = property(TankPropertyId::ExplosionRadius);
    // Comes last, after capacity, loading type and reload time have been set.
    launcher->InitializeAmmunition();
}

// The elevation of the flatter one of the two shots that reach so far.
float TankBaseFireController::GetRocketMaxElevationAngle(float range, float velocity, float gravity) const {
    // On level ground the range is speed² * sin(2a) / gravity, so share is sin(a) * cos(a), root
    // is cos²(2a) and square is sin²(a). With range 500, velocity 100 and gravity -10, share is
    // 0.25, root 0.75 and square about 0.067, which gives 15 degrees. A range beyond 1000 would
    // make root negative; then the angle is 45, the one that reaches farthest. A range of 0 ends
    // at 45 as well.
    const float share = range / (-2 * velocity * velocity / gravity);
    const float root = 1 - 4 * share * share;
    const float square = root < 0 ? 0 : (1 - std::sqrt(root)) / 2;
    const float angle = square > 0 ? std::asin(std::sqrt(square)) * kRadiansToDegrees : 45;
    if (tank()->IsPlayerTank)
        EngineLog::Error("alpha is {0} range {1}, velocity {2}, gravity {3}", angle, range, velocity,
                         gravity);
    return angle;
}

// --- the main weapon

Ref<Cannon_Fire_CS> TankBaseFireController::LauncherFor(const TankGunModule& gun) const {
    // A weapon other than the tank's first belongs to the secondary launcher, which may be
    // missing; UseMainWeapon copes with that.
    if (gun.WeaponId == tank()->TankObject()->InitMainWeaponId) return normalWeapon;
    return secondaryWeapon;
}

// One launcher is always in use: when the new one is missing, the former stays.
void TankBaseFireController::UseMainWeapon(const Ref<Cannon_Fire_CS>& launcher,
                                           const Ptr<TankGunModule>& gun) {
    if (!launcher) {
        logger->Error("副武器未配置！！");
        return;
    }
    if (normalWeapon) normalWeapon->IsUsing = launcher == normalWeapon;
    if (secondaryWeapon) secondaryWeapon->IsUsing = launcher == secondaryWeapon;
    MainWeapon = launcher;
    ApplyGun(gun, launcher, cannon);
    // Both are read back from the launcher, so ApplyGun has to run before: it writes them there.
    currentWeaponType = launcher->WeaponType;
    currentWeaponId = launcher->WeaponId;
}

void TankBaseFireController::ApplyGunProperties(const Ptr<TankGunModule>& gunData) {
    // -1 means that no weapon has been chosen yet. Later records only refresh the launcher in use;
    // one that comes while a skill's weapon is chosen is caught up by ResetToMainWeapon, which
    // reads the tank's record again.
    if (currentWeaponId == -1)
        UseMainWeapon(LauncherFor(*gunData), gunData);
    else if (currentWeaponType == MainWeapon->WeaponType) // else the weapon of a skill is chosen
        ApplyGun(gunData, MainWeapon, cannon);
}

void TankBaseFireController::SwitchMainWeapon() {
    const Ptr<TankGunModule> gun = tank()->TankObject()->MainWeapon();
    UseMainWeapon(LauncherFor(*gun), gun);
    // Reports the loading state of the launcher now in use, which may differ from that of the
    // former one.
    if (MainWeapon) MainWeapon->OnLoadingStatusChanged(MainWeapon->IsLoading());
}

// The tank's first weapon, unless the player swapped it before this client heard of his respawn.
void TankBaseFireController::ResetToDefaultMainWeapon() {
    const Ptr<TankGunModule> gun = tank()->TankObject()->MainWeapon();
    UseMainWeapon(LauncherFor(*gun), gun);
}

void TankBaseFireController::ResetToMainWeapon() {
    // When there is something to go back from, UseMainWeapon applies all numbers again: a skill
    // weapon fired from the gun shares its barrel, where ApplyGun overwrites arcs, speed and
    // gravity.
    if (!MainWeapon || IsMainWeapon()) return;
    UseMainWeapon(MainWeapon, tank()->TankObject()->MainWeapon());
}

bool TankBaseFireController::Fire() {
    // The shot is passed on only after the launcher really fired. While the skill weapon on the
    // gun is launching, the main weapon isn't even asked.
    if (SkillWeaponLaunching() || !MainWeapon || !MainWeapon->Fire()) return false;
    tank()->SyncCtrl()->SyncGunFire();
    return true;
}

void TankBaseFireController::ResetGun() {
    if (normalWeapon) normalWeapon->Reset();
    if (secondaryWeapon) secondaryWeapon->Reset();
}

// --- damage

void TankBaseFireController::SetGunBreakdown(bool broken) {
    // Both launchers get it, so the damage still holds after a switch of the main weapon.
    if (normalWeapon) normalWeapon->IsGunBreakdown(broken);
    if (secondaryWeapon) secondaryWeapon->IsGunBreakdown(broken);
}

void TankBaseFireController::SetRotatorBreakdown(bool broken) {
    if (turret) turret->IsBreakdown = broken;
}

void TankBaseFireController::SetDeviceBreakdown(bool broken) {
    if (cannon) cannon->IsDeviceBreakdown = broken;
}

void TankBaseFireController::SetTurretAmmobayBreakdown(bool broken) {
    if (turret) turret->IsAmmobayBreakdown = broken;
}

void TankBaseFireController::IsHoldAccuracy(bool hold) {
    if (cannon) cannon->IsHoldAccuracy = hold;
}

void TankBaseFireController::ResetTurretRotation() {
    if (turret) {
        // The pose comes first, since Initialize takes over the one it finds.
        turret->GetObject()->SetLocalRotation(kNoRotation);
        turret->Initialize();
    }
    if (cannon) cannon->GetObject()->SetLocalRotation(kNoRotation);
}

void TankBaseFireController::PlayReloadAnimation() {
    isReloadAnimationEnd = false;
    for (const auto& tween : GetObject()->GetAllInChildren<TweenPlayer>(true))
        if (tween->Group() == 0) tween->Restart();
    // The wait is 2.5 seconds whatever the weapon's reload time. The tweens of group 0 run during
    // it, those of group 1 start after it, and IsReloadAnimationEnd is false until then.
    CallLater("PlayReloadedAnimation", 2.5f, [this] { PlayReloadedAnimation(); });
}

void TankBaseFireController::PlayReloadedAnimation() {
    isReloadAnimationEnd = true;
    for (const auto& tween : GetObject()->GetAllInChildren<TweenPlayer>(true)) {
        if (tween->Group() == 0) tween->Stop();
        if (tween->Group() == 1) tween->Restart();
    }
}

// --- aim

void TankBaseFireController::TargetPosition(const Vector3& point) {
    // OnPhysicsStep blends each new aim from the former one, so a single NaN stored here would
    // never leave targetPosition again.
    if (!IsFinite(point)) return;
    targetPosition = point;
    if (turret) turret->TargetPosition(point);
    if (cannon) cannon->TargetPosition(point);
}

Vector3 TankBaseFireController::GetPredictionPosition(const Battle::GameBaseObject& object) const {
    return cannon ? cannon->GetPredictionPosition(object) : object.Center();
}

// Until the next record comes, the aim goes on as it moved between the last two, to stay on an enemy that
// drives. A look from the horizon to the ground isn't continued: it would end behind the tank.
void TankBaseFireController::SetRemoteTargetPosition(const Vector3& point, std::int64_t timestamp) {
    if (!IsFinite(point) || timestamp != Date::WithinCalendar(timestamp)) return;
    // The plain point is the fallback. It stays when the timestamp repeats, which leaves no time
    // to measure a velocity over, and when the aim moves too fast.
    targetSyncPos = point;
    if (timestamp == lastSyncTimestamp) {
        logger->ErrorFormat("SetRemoteTargetPosition tno.uid {0} old:{1}  new:{2} equal!", tno()->uid(),
                            lastSyncTimestamp, timestamp);
    } else {
        const auto seconds = [](std::int64_t from, std::int64_t to) {
            return static_cast<float>(to - from) / 1000;
        };
        // A shot sends the aim, too, maybe a few milliseconds after a record: too soon to tell how it moves.
        const float since = std::max(seconds(lastSyncTimestamp, timestamp), 0.1f);
        // Thanks to the floor of 0.1 s, a move of 0.3 m within 5 ms counts as 3 m/s and not as 60.
        const Vector3 velocity = (point - lastSyncPos) / since;
        // Leads by the record's age plus 0.1 s: at 10 m/s, a record 150 ms old is carried on by
        // 2.5 m.
        const Vector3 soon =
            point + velocity * (seconds(timestamp, OnlineManager::ServerNowTimestamp()) + 0.1f);
        if (glm::length(velocity) < kFastestTarget) targetSyncPos = soon;
        lastSyncTimestamp = timestamp;
    }
    // Keeps the point as sent, not the predicted one, so that the next velocity compares two real
    // aims.
    lastSyncPos = point;
}

void TankBaseFireController::OnPhysicsStep() {
    if (!tno() || tno()->isMine()) return;
    if (lastSyncTimestamp == 0) return AimAhead(); // its client has said nothing yet
    // Each step closes the same share of the gap, a fifth if a step is 0.02 s, so the turret
    // glides from record to record instead of jumping.
    TargetPosition(Lerp(targetPosition, targetSyncPos, 10 * kPhysicsStep));
}

void TankBaseFireController::AimAhead() {
    // The point lies 10 m from the gun in the hull's forward direction, so the barrel lines up
    // with the hull.
    if (cannon) TargetPosition(cannon->GetObject()->Position() + GetObject()->Forward() * 10.0f);
}

// --- what others ask

Quaternion TankBaseFireController::TurretLocalRotation() const {
    return turret ? turret->GetObject()->LocalRotation() : kNoRotation;
}

bool TankBaseFireController::CurrentWeaponUseMainWeaponCannon() const {
    // Before the first weapon is chosen the main gun counts as in use; an id that the tank doesn't
    // carry gives false.
    if (currentWeaponId == -1) return true;
    const auto& weapons = tank()->TankObject()->Weapons();
    const auto chosen = weapons.find(currentWeaponId);
    return chosen != weapons.end() && chosen->second->GetProperty(TankPropertyId::UseMainWeaponCannon) == 1;
}

bool TankBaseFireController::SkillWeaponLaunching() const {
    return cannonSkillWeapon && cannonSkillWeapon->Launching();
}

float TankBaseFireController::SkillAttackRange() const {
    return cannonSkillWeapon ? cannonSkillWeapon->AttackRange : 0;
}

float TankBaseFireController::TurretSkillAttackRange() const {
    // The first launcher speaks for all those on the turret.
    return turretSkillWeapons.empty() ? 0 : turretSkillWeapons.front()->AttackRange;
}

int TankBaseFireController::SkillWeaponCount() const {
    return static_cast<int>(turretSkillWeapons.size()) + (cannonSkillWeapon ? 1 : 0);
}

int TankBaseFireController::MissileWeaponCount() const {
    // With the main weapon chosen, the skills' launchers don't count. Otherwise four anti-tank
    // launchers on the turret and a GunshotMissile on the gun give 5. The kinds are those that
    // ApplyGun wrote into the launchers.
    if (IsMainWeapon()) return WeaponType() == WeaponKind::GunshotMissile ? 1 : 0;
    const auto onTurret = std::ranges::count_if(turretSkillWeapons, [](const auto& launcher) {
        return launcher->WeaponType == WeaponKind::AntiTankMissile ||
               launcher->WeaponType == WeaponKind::AntiTankMissileAllShot;
    });
    const bool onGun = cannonSkillWeapon && cannonSkillWeapon->WeaponType == WeaponKind::GunshotMissile;
    return static_cast<int>(onTurret) + (onGun ? 1 : 0);
}

void TankBaseFireController::OnAngerFull() {
    for (const auto& launcher : turretSkillWeapons)
        launcher->ShowMesh(true);
}

} // namespace Client::Tank
