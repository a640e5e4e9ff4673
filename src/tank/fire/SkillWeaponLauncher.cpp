/*
 * Fires a skill's weapon on the client that owns the tank and passes ballistic missiles and smoke
 * on to the other clients itself. Fire checks whether a shot is allowed, then launches one at once
 * or, for rockets, starts a volley that runs on over several frames. Both ways end in
 * LaunchWeapon, which takes the muzzle and rotation, uses up ammunition, picks the kind of
 * projectile and starts the reloading. The flag launching covers volleys and the AI's series, so
 * that a second one doesn't start beside the first.
 */
#include "tank/fire/SkillWeaponLauncher.h"

#include <algorithm>

#include "battle/channel/VLObject.h"
#include "battle/objects/VLCreater.h"
#include "battle/projectiles/BallisticMissile.h"
#include "engine/core/EngineLog.h"
#include "foundation/logging/Log.h"
#include "foundation/util/EnumText.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/Ballistics.h"
#include "tank/fire/CannonBase.h"
#include "tank/fire/TankBaseFireController.h"

using namespace Engine;

namespace Client::Tank {

using Corvane::Ironvale::Common::WeaponType;

namespace {

// These boxes hold one missile and vanish with it. The next box comes with full anger.
constexpr std::int32_t kFirstBoxWeapon = 303501, kLastBoxWeapon = 303503;

} // namespace

void SkillWeaponLauncher::Initialize() {
    if (!GameManager::IsInBattle()) return;
    FindWeaponPoints("[s-weapon]");
    tank = GetObject()->GetInParents<GameTank>();
    cannon = Get<CannonBase>();
    HotfixHook();
}

void SkillWeaponLauncher::ShowMesh(bool shown) {
    // Looks for the tank anew, because the member is set only by Initialize during battle.
    const auto owner = GetObject()->GetInParents<GameTank>();
    if (const auto look = owner ? owner->FXCtrl() : nullptr) look->SetPartThere(*GetObject(), shown);
}

// --- firing

bool SkillWeaponLauncher::Fire() {
    if (!tank || WeaponPoints.empty() || !Is_Loaded || !isShortReloaded || ammunition <= 0 ||
        !tank->tno()->isMine() || tank->IsDestroyed())
        return false;
    if (WeaponType == WeaponType::Rocket) {
        if (launching) return false;
        if (tank->Player()->IsBoss())
            EngineLog::Error("tank boss is ammocapacity {0} {1}", AmmoCapacity, EnumText(WeaponType));
        // The result is true as soon as the volley starts, not when its last missile has left.
        StartRoutine(LaunchAll());
        return true;
    }
    // The shots already gone from the magazine give the muzzle: with a capacity of 4 and 3 left,
    // this is shot 1, from the second muzzle.
    LaunchWeapon(MuzzleOf(AmmoCapacity - ammunition));
    if (WeaponId >= kFirstBoxWeapon && WeaponId <= kLastBoxWeapon) ShowMesh(false);
    return true;
}

// Launches the missiles in pairs.
Routine SkillWeaponLauncher::LaunchAll() {
    launching = true;
    ammunition = AmmoCapacity; // the last volley may have ended with the tank
    for (int i = 0; i < AmmoCapacity; ++i) {
        if (i > 0 && i % 2 == 0) co_await Seconds{FireRate};
        // Checked after the wait, during which the tank may have been destroyed.
        if (ammunition <= 0 || tank->IsDestroyed()) break;
        LaunchWeapon(MuzzleOf(i));
    }
    launching = false;
}

void SkillWeaponLauncher::AIContinuousShot() {
    if (!launching) StartRoutine(ContinuousShot());
}

Routine SkillWeaponLauncher::ContinuousShot() {
    launching = true;
    while (!tank->IsDestroyed() && ammunition > 0 && SpecifiedTarget && !SpecifiedTarget->IsDestroyed()) {
        // A refused shot, for instance during the short reload, does not end the series; it is
        // tried again after the pause.
        Fire();
        co_await Seconds{FireRate};
    }
    launching = false;
}

void SkillWeaponLauncher::LaunchWeapon(int index) {
    const bool atAll = WeaponType == WeaponType::AntiTankMissileAllShot;
    // Tested before anything is spent, so a launcher without a target of its own keeps its
    // ammunition.
    if (atAll && static_cast<std::size_t>(weaponIndex) >= FireCtrl().MissileTargetIds.size()) {
        logger->ErrorFormat("导弹 index {0}没有可攻击的目标", weaponIndex);
        return;
    }
    const Vector3 position = StartOfShot(*WeaponPoints[static_cast<std::size_t>(MuzzleOf(index))]);
    // GetFireRotation may ask for the muzzle of the next shot, so it is called before the
    // ammunition goes down.
    const Quaternion rotation = cannon->GetFireRotation();
    --ammunition;
    PlayFireFX(index);
    // Raised before the launch, because the missile is created and announced under this number.
    ++FireCtrl().CurrentProjectileId;
    switch (WeaponType) {
    case WeaponType::GunshotMissile:
    case WeaponType::AntiTankMissile: LaunchMissile(position, rotation, index); break;
    case WeaponType::AntiTankMissileAllShot: LaunchMissile(position, rotation, index, weaponIndex); break;
    case WeaponType::BallisticMissile: LaunchBallisticMissile(position, rotation, index); break;
    case WeaponType::SmokeGrenade: LaunchSmokeGrenade(position, kNoRotation); break;
    default: LaunchProjectile(position, rotation, index);
    }
    // With a capacity of 4, the first three shots are followed by the short reload and the fourth
    // by the full one.
    if (loadingType == LoadingType::OverallLoading) StartRoutine(ammunition > 0 ? ShortReload() : Reload());
}

// The missile comes down at the aim point, or beyond it when that is too near.
void SkillWeaponLauncher::LaunchBallisticMissile(const Vector3& position, const Quaternion& rotation,
                                                 int index) {
    const Vector3 aim = FireCtrl().TargetPosition();
    const float nearest = Battle::BallisticMissile::CalculateNearestRange(GetObject()->Euler().x, BulletVel,
                                                                          aim.y - position.y);
    // Only the heading is taken from the rotation. With a nearest range of 60, an aim point 40
    // away moves the landing to 60 along that heading, while one 100 away keeps its distance.
    const Vector3 way = rotation * kForward;
    Vector3 landing =
        position + Normalized(Vector3(way.x, 0, way.z)) * std::max(FlatDistance(position, aim), nearest);
    landing.y = aim.y;

    const std::int64_t owner = tank->tno()->ownerID(), player = tank->PlayerId();
    const std::int32_t number = FireCtrl().CurrentProjectileId;
    VLCreater::CreateBallisticMissile(position, rotation, BulletVel, owner, player, WeaponId, number,
                                      landing);
    // Sends the same values that made the missile here, with the muzzle's number added, so that
    // the other clients build the same flight.
    FireCtrl().SendCreateBallisticMissile(position, rotation, BulletVel, owner, player, index, WeaponId,
                                          number, landing);
}

void SkillWeaponLauncher::LaunchSmokeGrenade(const Vector3& position, const Quaternion& rotation) {
    VLCreater::CreateSmokeGrenade(position, rotation, tank->PlayerId(), WeaponId);
    FireCtrl().SendCreateSmokeGrenade(position, rotation, tank->PlayerId(), WeaponId);
}

} // namespace Client::Tank
