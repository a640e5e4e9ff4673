/*
 * Keeps the sight in step with the weapon in use, the player's death and the locked targets. The
 * notifications store targets or switch parts of the presenter, and OnPicture later reads the
 * stored targets to place the lock frame. RefreshByWeaponType decides whether the missile signs
 * are shown, and this in turn decides whether missile targets come before the other locks.
 */
#include "ui/battle/signs/FrontSightController.h"

#include <algorithm>

#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "engine/draw/Camera.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "foundation/effects/UIAudioName.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/fire/Cannon_Fire_CS.h"

using Engine::Ref;

namespace Client::UI::Battle {

void FrontSightController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    using This = FrontSightController;
    center.AddObserver(this, "LockTargetChanged", &This::LockTargetChanged);
    center.AddObserver(this, "ManualLockTargetChanged", &This::ManualLockTargetChanged);
    center.AddObserver(this, "OnSinperModeChanged", &This::OnSinperModeChanged);
    center.AddObserver(this, "RefreshMainWeapon", &This::RefreshMainWeapon);
    center.AddObserver(this, "PlayerDead", &This::PlayerDead);
    center.AddObserver(this, "PlayerRebirth", &This::PlayerRebirth);
    center.AddObserver(this, "OnPlayerAttackEnemy", &This::OnPlayerAttackEnemy);
    center.AddObserver(this, "SwitchToSkillWeapon", &This::SwitchToSkillWeapon);
    center.AddObserver(this, "ResetToMainWeapon", &This::ResetToMainWeapon);
    center.AddObserver(this, "MissileLockTargetsChanged", &This::MissileLockTargetsChanged);
    center.AddObserver(this, "PrepareSummonSkill", &This::PrepareSummonSkill);
}

void FrontSightController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<FrontSightController> commands{
        {"manualReload", &FrontSightController::ManualReload}};
    commands.Run(*this, command, args);
}

void FrontSightController::ManualReload() {
    // Nothing is reloaded here; the wish is only announced to those who observe it.
    NotificationCenter::DefaultCenter().PostNotification("ManualReload");
}

void FrontSightController::PlayStowSuccessAudio() {
    if (isDead) return;
    Engine::Sounds& sounds = GetWorld().Part<Engine::Sounds>();
    // Main weapons of other types than these three stay silent.
    if (mainWeaponType == WeaponType::Gun) sounds.Play(UIAudioName::MainTankStow);
    if (mainWeaponType == WeaponType::MachineGun) sounds.Play(UIAudioName::machineTankStow);
    if (mainWeaponType == WeaponType::Rocket) sounds.Play(UIAudioName::RocketTankStow);
}

// --- what it is told

void FrontSightController::LockTargetChanged(Arguments& args) {
    const auto target = args.at(0).Or(Ref<Engine::Object>());
    // Without a target the lock is cleared, and OnPicture then hides the frame unless another lock
    // takes its place.
    lockTank = target ? target->Get<GameBaseObject>() : nullptr;
}

void FrontSightController::ManualLockTargetChanged(Arguments& args) {
    manualLockTank = args.at(0).Or(Ref<GameBaseObject>());
}

void FrontSightController::MissileLockTargetsChanged(Arguments& args) {
    missileTargetIds = args.at(0).Or(std::vector<std::int64_t>());
}

void FrontSightController::RefreshMainWeapon(Arguments& args) {
    const auto launcher = args.at(0).Or(Ref<Tank::Cannon_Fire_CS>());
    // Without a launcher the last known type stays in force.
    if (!launcher) return;
    mainWeaponType = launcher->WeaponType;
    Presenter().ShowReload(launcher->HasMagazine());
    // The second argument is optional. The sight goes back to the main weapon only if it names the
    // same type; otherwise the picture stays as it is.
    if (args.size() > 1 && args[1].Or(WeaponType{}) == mainWeaponType) ResetToMainWeapon();
}

void FrontSightController::PlayerDead(Arguments&) {
    // Also silences PlayStowSuccessAudio until PlayerRebirth.
    isDead = true;
    Presenter().ShowSight(false);
    Presenter().ShowCrossHair(false);
}

void FrontSightController::PlayerRebirth() {
    isDead = false;
    Presenter().ShowSight(true);
    ResetToMainWeapon();
}

void FrontSightController::RefreshByWeaponType(WeaponType type) {
    Presenter().SetFrontSinghtImg(type);
    // A type that isn't listed gets no cross hair, as with AntiTankMissile.
    switch (type) {
    case WeaponType::Gun:
    case WeaponType::GunshotMissile:
    case WeaponType::MachineGun:
    case WeaponType::DepletedUraniumAmmunition:
    case WeaponType::StunGrenades:
    case WeaponType::HESH: ShowCrossHair(true); break;
    case WeaponType::Rocket:
        // A rocket loses the cross hair while RocketAim is on. With no camera manager to ask, it
        // is shown.
        ShowCrossHair(!CameraManager::Instance || !CameraManager::Instance->RocketAim());
        break;
    default: ShowCrossHair(false);
    }
    // GunshotMissile is the one type here that has both the cross hair and the signs.
    Presenter().ShowMissileLockSigns(type == WeaponType::GunshotMissile ||
                                     type == WeaponType::AntiTankMissile ||
                                     type == WeaponType::AntiTankMissileAllShot);
}

// --- what is locked

void FrontSightController::OnPicture() {
    const Ref<BattleManager> battle = BattleManager::Instance;
    // Until the own player is in the battle, the view is left untouched.
    if (!battle || !battle->Players().Contains(PlayerData::OwnId())) return;
    FrontSightPresenter& view = Presenter();
    // Repeated for each picture, because a change of weapon can switch the signs on again while he
    // is dead.
    if (battle->IsPlayerDead()) {
        view.SetLockFrameVisible(false);
        view.ShowMissileLockSigns(false);
        return;
    }
    using Type = FrontSightPresenter::LockFrameType;
    // The order is the priority: missile targets while their signs are shown, then the manual
    // lock, then the automatic one. Of several missile targets the first gets the frame, while the
    // signs below take the whole list.
    if (view.IsShowingMissileLockSigns() && !missileTargetIds.empty())
        RefreshLockFrame(battle->GetTank(missileTargetIds.front()), Type::Auto);
    else if (manualLockTank)
        RefreshLockFrame(manualLockTank, Type::Manual);
    else
        RefreshLockFrame(lockTank, Type::Auto);
    view.RefreshMissileLockSigns(missileTargetIds);
}

void FrontSightController::RefreshLockFrame(const Ref<GameBaseObject>& target,
                                            FrontSightPresenter::LockFrameType type) {
    const Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    // GetTank or a cleared lock may give no target, and without a camera nothing can be projected.
    // The frame is hidden then, so that it doesn't stay at its last place.
    if (!target || !camera) return Presenter().SetLockFrameVisible(false);
    const Ref<Engine::Object> body = target->GetObject();
    // Half sizes along the target's own axes, so the box turns and tilts with it.
    const Engine::Vector3 ahead = body->Forward() * (target->Length() / 2),
                          up = body->Up() * (target->Height() / 2),
                          side = body->Right() * (target->Width() / 2);
    std::array<Engine::Vector3, 8> corners;
    // Each bit of i picks one side of the box: 4 the front, 2 the top, 1 the right. So 5, which is
    // 4 + 1, gives the corner at the front, bottom and right.
    for (int i = 0; i < 8; ++i)
        corners[static_cast<std::size_t>(i)] =
            target->Center() + (i & 4 ? ahead : -ahead) + (i & 2 ? up : -up) + (i & 1 ? side : -side);
    // A corner that isn't in front of the camera has no usable place on the screen, so a single
    // one is enough to hide the frame.
    const bool visible = std::ranges::all_of(
        corners, [&](const Engine::Vector3& corner) { return camera->WorldToScreen(corner).z > 0; });
    Presenter().SetLockFrameVisible(visible);
    if (visible) Presenter().RefreshLockFrame(corners, type);
}

} // namespace Client::UI::Battle
