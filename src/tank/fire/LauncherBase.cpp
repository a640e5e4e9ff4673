/*
 * Holds what launchers share: the magazine and its two reload clocks, the choice of muzzle, the
 * muzzle effect and the sending of shots. The number of shells gone from the magazine picks the
 * muzzle, so several barrels take turns. Reloads are routines that compare the world's time with a
 * stored start once a frame. A shot is created on this client first and then sent on with the same
 * values.
 */
#include "tank/fire/LauncherBase.h"

#include <algorithm>

#include "battle/channel/VLObject.h"
#include "battle/objects/VLCreater.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"
#include "foundation/effects/FXManager.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankBaseFireController.h"

using namespace Engine;

namespace Client::Tank {

void LauncherBase::OnCreate() {
    muzzleFX = FXManager::Instance().CreateTankFX(MuzzleEffectName, GetObject());
    if (muzzleFX) muzzleFX->Hide();
}

void LauncherBase::OnDisable() {
    if (muzzleFX) muzzleFX->Hide();
}

double LauncherBase::Now() const { return GetWorld().Time(); }

TankBaseFireController& LauncherBase::FireCtrl() const { return *tank->FireCtrl(); }

// --- magazine

void LauncherBase::InitializeAmmunition() {
    // Only the first call fills the magazine; a later one must not refill it for free.
    if (std::exchange(initilizedAmmunition, true)) return;
    ammunition = AmmoCapacity;
}

Routine LauncherBase::ShortReload() {
    isShortReloaded = false;
    startShootTime = Now();
    // FireRate is a time in seconds between shots, not a rate. Start and length are read anew each
    // frame, so changing either moves the end of a running wait.
    while (Now() - startShootTime < FireRate)
        co_await NextFrame{};
    isShortReloaded = true;
}

Routine LauncherBase::Reload() {
    Is_Loaded = false;
    startReloadTime = Now();
    while (Now() - startReloadTime < Reload_Time)
        co_await NextFrame{};
    // The shells come all at once at the end; a routine stopped earlier adds none and leaves
    // Is_Loaded false.
    ammunition = AmmoCapacity;
    Is_Loaded = true;
}

float LauncherBase::RestReloadTime() const {
    return std::clamp(Reload_Time - static_cast<float>(Now() - startReloadTime), 0.0f, Reload_Time);
}

float LauncherBase::PassTimeFromStartReload() const {
    const auto passed = static_cast<float>(Now() - startReloadTime);
    // A finished reload gives 0, the same as one that has just begun.
    return passed < Reload_Time ? passed : 0;
}

// --- muzzles

void LauncherBase::FindWeaponPoints(std::string_view name) {
    const Ref<Object> base = GetObject()->ChildByName("Barrel_Base");
    if (!base) return;
    // Muzzles are added in the order of the children, which becomes the firing order. A further
    // call adds to the list and doesn't replace it.
    for (const auto& child : base->Children())
        if (child->Name() == name) WeaponPoints.push_back(child);
}

int LauncherBase::MuzzleOf(int shot) const {
    const int count = static_cast<int>(WeaponPoints.size());
    // The second remainder keeps negative shots in range: with 2 muzzles, shot 3 gives 1 and shot
    // -1 gives 1 as well.
    return count == 0 ? -1 : (shot % count + count) % count;
}

Ref<Object> LauncherBase::WeaponPoint() const {
    if (WeaponPoints.empty()) return nullptr;
    // With a capacity of 4 and 1 shell left, 3 are gone, so 2 muzzles give index 1. More shells
    // than the capacity give the first muzzle.
    const int shots = AmmoCapacity - ammunition;
    return WeaponPoints[static_cast<std::size_t>(shots < 0 ? 0 : MuzzleOf(shots))];
}

Vector3 LauncherBase::StartOfShot(const Object& muzzle) const {
    constexpr float kBefore = 0.1f;
    const Vector3 end = muzzle.Position(), forward = GetObject()->Forward();
    const float barrel = glm::dot(end - GetObject()->Position(), forward);
    float free = barrel;
    // A barrel may poke through a wall, so the shot starts just before the first foreign thing
    // along it. With a barrel of 5 and a hit at 3, 2.9 are free and the start moves back by 2.1.
    // All hits are needed because the tank's own parts may come first.
    for (const RayHit& hit : GetWorld().Part<Physics>().RayAll(end - forward * barrel, forward, barrel,
                                                               Layers::kShell, Triggers::Include))
        if (hit.Root() != GetObject()->Root()) free = std::min(free, std::max(0.0f, hit.distance - kBefore));
    return end - forward * (barrel - free);
}

// Through the sight the effect is weaker: flash and smoke would hide what the player hits.
void LauncherBase::PlayFireFX(int index) {
    constexpr float kSeenThroughSight = 0.1f;
    const int muzzle = MuzzleOf(index);
    // Other tanks' effects are skipped while out of the camera's view.
    if (!muzzleFX || muzzle < 0 || !tank || !(tank->IsPlayerTank || tank->InCameraView())) return;
    muzzleFX->GetObject()->SetPosition(WeaponPoints[static_cast<std::size_t>(muzzle)]->Position());
    muzzleFX->GetObject()->SetRotation(GetObject()->Rotation());
    muzzleFX->SetShare(tank->FXCtrl() && tank->FXCtrl()->LooksThrough() ? kSeenThroughSight : 1);
    muzzleFX->Play();
}

// --- shots

void LauncherBase::LaunchProjectile(const Vector3& position, const Quaternion& rotation, int index) {
    const std::int64_t owner = tank->tno()->ownerID(), player = tank->PlayerId();
    // Read once, so that the local projectile and the message carry the same number.
    const std::int32_t number = FireCtrl().CurrentProjectileId;
    VLCreater::CreateProjectile(position, rotation, BulletVel, owner, player, WeaponId, number);
    FireCtrl().SendCreateProjectile(position, rotation, BulletVel, owner, player, index, WeaponId, number);
}

void LauncherBase::LaunchMissile(const Vector3& position, const Quaternion& rotation, int index) {
    const auto& targets = FireCtrl().MissileTargetIds;
    // With no targets, the missile is still launched, with 1 as its target id.
    LaunchMissileAt(position, rotation, index, targets.empty() ? 1 : targets.front());
}

void LauncherBase::LaunchMissile(const Vector3& position, const Quaternion& rotation, int index, int target) {
    const auto& targets = FireCtrl().MissileTargetIds;
    // Here an index outside the list launches nothing, unlike in the overload above.
    if (target >= 0 && static_cast<std::size_t>(target) < targets.size())
        LaunchMissileAt(position, rotation, index, targets[static_cast<std::size_t>(target)]);
}

void LauncherBase::LaunchMissileAt(const Vector3& position, const Quaternion& rotation, int index,
                                   std::int64_t targetPlayerId) {
    const std::int64_t owner = tank->tno()->ownerID(), player = tank->PlayerId();
    const std::int32_t number = FireCtrl().CurrentProjectileId;
    const Vector3 aim = FireCtrl().TargetPosition();
    VLCreater::CreateMissile(position, rotation, BulletVel, owner, player, WeaponId, number, aim,
                             targetPlayerId);
    FireCtrl().SendCreateMissile(position, rotation, BulletVel, owner, player, index, WeaponId, number, aim,
                                 targetPlayerId);
}

} // namespace Client::Tank
