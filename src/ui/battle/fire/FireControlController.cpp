/*
 * Carries touches on the fire controls to the gun and the gun's answers back to the reload rings.
 * OnCreate ties the battle's notifications to handlers. A press or release first passes the checks
 * on isFire, isPressOver and isInContinueFire, then reaches Fire, which reads the gun anew through
 * AskGun and posts either a request or a complaint. Reload events end in the presenter, mostly as
 * the time left until the next shot. The handlers share the values that AskGun cached, so those
 * are only as fresh as its last call.
 */
#include "ui/battle/fire/FireControlController.h"

#include <algorithm>

#include "battle/cameras/CameraManager.h"
#include "battle/objects/GameBaseObject.h"
#include "battle/session/BattleManager.h"
#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "foundation/effects/UIAudioName.h"
#include "tank/fire/Cannon_Fire_CS.h"
#include "ui/battle/fire/ActiveSkillIcon.h"

using Corvane::Ironvale::Common::WeaponType;

namespace Client::UI::Battle {

namespace {

void Post(std::string_view key) { NotificationCenter::DefaultCenter().PostNotification(key); }

} // namespace

void FireControlController::OnCreate() {
    PanelController::OnCreate();
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    using This = FireControlController;
    center.AddObserver(this, "OnTurretStartShortReload", &This::OnTurretStartReload);
    // The end of a short reload only retimes the rings from RestUntilShot; the end of a full one
    // sets them full at once.
    center.AddObserver(this, "OnTurretShortReloaded", &This::CutDownReload);
    center.AddObserver(this, "OnTurretStartReload", &This::OnTurretStartReload);
    center.AddObserver(this, "OnTurretReloaded", &This::OnTurretReloaded);
    center.AddObserver(this, "PlayerFreshBombLoadNum", &This::PlayerFreshBombLoadNum);
    center.AddObserver(this, "RefreshMainWeapon", &This::RefreshMainWeapon);
    center.AddObserver(this, "PlayerDead", &This::PlayerDead);
    center.AddObserver(this, "PlayerRebirth", &This::PlayerRebirth);
    center.AddObserver(this, "ShowBattleState", &This::RefreshSkills);
    center.AddObserver(this, "ManualLockTargetChanged", &This::ManualLockTargetChanged);
    center.AddObserver(this, "RefreshSkillIcon", &This::RefreshSkillIcon);
    center.AddObserver(this, "RemovePassivitySkill", &This::RemovePassivitySkill);
    center.AddObserver(this, "OnPlayerReduceReloadTimeOnce", [this](NotificationArgs&) { CutDownReload(); });
    center.AddObserver(this, "OnPlayerReloadTimeChanged", &This::CutDownReload);
    center.AddObserver(this, "SwitchToSkillWeapon", &This::SwitchToSkillWeapon);
    center.AddObserver(this, "ResetToMainWeapon", &This::ResetToMainWeapon);
    center.AddObserver(this, "OnPlayerAngerChanged", &This::OnPlayerAngerChanged);
    center.AddObserver(this, "PlayerLaserBlindingDebuffChanged", &This::PlayerLaserBlindingDebuffChanged);
    center.AddObserver(this, "PrepareSummonSkill", &This::PrepareSummonSkill);
}

void FireControlController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<FireControlController> commands{
        {"Fire", &FireControlController::Fire},
        {"Sniper", &FireControlController::Sniper},
        {"Lock", &FireControlController::Lock},
    };
    commands.Run(*this, command, args);
}

// --- commands

void FireControlController::Fire() {
    if (isDead) return;
    // The cached state may date from an earlier event, so it is read again before the checks
    // below. Without a weapon the old values stay; the initial ones (one shell, no reload) let the
    // request through.
    AskGun();
    // Ammunition is checked before loading, so an empty gun asks for another ammunition even
    // during a reload. In continuous fire the reload flags are ignored and each repeat posts its
    // request without a buzz.
    if (AmountNum < 1) {
        Post("ChangeAmmunitionScale");
        PlayErrorAudio();
    } else if ((!isShortReload && !isStartReload) || isInContinueFire) {
        Post("OnFireButtonClicked");
    } else {
        PlayErrorAudio();
    }
}

void FireControlController::PlayErrorAudio() {
    const double now = GetWorld().Time();
    constexpr float kBuzz = 1; // seconds; a machine gun would otherwise buzz six times a second
    // The longer of the two times counts: with a fireRate of 0.1 the sound comes at most about
    // once a second, with 5 only after more than five seconds. The very low initial time lets the
    // first one through.
    if (now - lastPlayErrorAudioTime <= std::max(fireRate, kBuzz)) return;
    GetWorld().Part<Engine::Sounds>().Play(UIAudioName::ErrorClick);
    lastPlayErrorAudioTime = now;
}

void FireControlController::Sniper(bool on) {
    GetWorld().Part<Engine::Sounds>().Play(on ? UIAudioName::Telescope_Open : UIAudioName::Telescope_Close);
    NotificationCenter::DefaultCenter().PostNotification("OnSnierButtonClicked", on);
}

void FireControlController::Lock() { Post("SwitchManualLockTarget"); }

// --- the fire buttons: guns fire on release, all other weapons on press, and some keep firing

void FireControlController::OnSkillPressDown() {
    isPressOver = false;
    Presenter().SetCannonTypeImg(true);
    // For a gun, the press changes only the picture and OnSkillPressUp fires. A second finger that
    // lands while the repeat is pending must not start another one.
    if (mainWeaponType == WeaponType::Gun || IsCallPending("ContinuousFire")) return;
    isInContinueFire = false;
    if (autoType != Tank::LaunchType::ContinuousShot) {
        isFire = true;
        Fire();
        return;
    }
    // Stays false until the repeat first runs, so a tap that ends earlier still gets its one shot
    // from OnSkillPressUp.
    isFire = false;
    CancelCalls("ContinuousFire");
    // The last argument is a fifth of the time between shots, but at least one frame: a fireRate
    // of 0.5 gives 0.1 seconds. Fire is thus asked more often than the weapon can shoot.
    CallRepeatedly("ContinuousFire", 0.3f, std::max(0.2f * fireRate, GetWorld().FrameSeconds()),
                   [this] { ContinuousFire(); });
}

// Both flags are set before Fire: one lets it pass the reload check, the other keeps the release
// from adding a shot.
void FireControlController::ContinuousFire() {
    isFire = isInContinueFire = true;
    Fire();
    if (isDead || scrollCircle->dragDistance >= dragMaxDiatance) OnSkillPressUp();
}

bool FireControlController::IsHeld() const {
    // The drag limit applies to the main button alone; the second button counts as held wherever
    // its finger has moved.
    return secondButton->IsPressed() ||
           (scrollCircle->Get<Engine::Button>()->IsPressed() && scrollCircle->dragDistance < dragMaxDiatance);
}

void FireControlController::OnSkillPressUp() {
    const bool isDragged = scrollCircle->dragDistance >= dragMaxDiatance;
    const bool isMainPressed = scrollCircle->Get<Engine::Button>()->IsPressed();
    // With a finger on each button, lifting one must not stop the repeat that the other still
    // holds.
    if (IsHeld() && IsCallPending("ContinuousFire")) return;
    Presenter().SetCannonTypeImg(false);
    // EndPress has closed this press already, so its late release may restore the picture but not
    // fire.
    if (isPressOver) return;
    CancelCalls("ContinuousFire");
    // A finger lifted beyond the drag limit cancels the shot. If it is still down there, as when
    // ContinuousFire calls this, the code goes on and clears isInContinueFire.
    if (isDragged && !isMainPressed) return;
    if (mainWeaponType != WeaponType::Gun) {
        isInContinueFire = false;
        if (isFire) return;
    }
    Fire();
}

// Stopping the repeat alone would not be enough, because a gun fires on release. isPressOver
// blocks that until the next OnSkillPressDown clears it.
void FireControlController::EndPress() {
    isPressOver = true;
    CancelCalls("ContinuousFire");
    Presenter().SetCannonTypeImg(false);
    Presenter().HideFireButtonFX();
}

// A request to hide is ignored while either button is held, so lifting one of two fingers leaves
// the effect running.
void FireControlController::ShowFireButtonFX(bool show) {
    if (show)
        Presenter().PlayFireButtonFX();
    else if (!IsHeld())
        Presenter().HideFireButtonFX();
}

void FireControlController::CalculateAmmoCnt() {
    curBombNum = std::min(AmmoCapacity, curBombNum + perTime);
    NotificationCenter::DefaultCenter().PostNotification("CalculateMachineBomb", curBombNum);
}

// --- from the gun

void FireControlController::AskGun() {
    if (!mainWeapon) return;
    fireRate = mainWeapon->FireRate;
    autoType = mainWeapon->launchType;
    AmmoCapacity = mainWeapon->AmmoCapacity;
    mainWeaponType = mainWeapon->WeaponType;
    AmountNum = mainWeapon->Ammunition();
    loadingType = mainWeapon->loadingType;
    // Both flags are negated: true means that the loading is still going on.
    isShortReload = !mainWeapon->IsShortReloaded();
    isStartReload = !mainWeapon->Is_Loaded;
}

void FireControlController::OnTurretReloaded() {
    Presenter().OnTurretReloaded();
    AskGun();
    // Needs the loadingType that AskGun has just read. A weapon with a capacity of 1 stays silent
    // here, as does a type without a sound below.
    if (loadingType != LoadingType::OverallLoading || AmmoCapacity <= 1) return;
    const char* const sound = mainWeaponType == WeaponType::Gun          ? UIAudioName::MainTankStow
                              : mainWeaponType == WeaponType::Rocket     ? UIAudioName::RocketTankStow
                              : mainWeaponType == WeaponType::MachineGun ? UIAudioName::machineTankStow
                                                                         : nullptr;
    if (sound) GetWorld().Part<Engine::Sounds>().Play(sound);
}

void FireControlController::PlayerFreshBombLoadNum(Arguments& args) {
    if (args.size() >= 3) CutDownReload(); // the event has a third argument when a shell was loaded
}

void FireControlController::RefreshMainWeapon(Arguments& args) {
    // An argument of another type becomes an empty reference, and the present weapon is kept.
    const auto launcher = args.at(0).Or(Engine::Ref<Tank::Cannon_Fire_CS>());
    if (!launcher) return;
    mainWeapon = launcher;
    AskGun();
    // The same weapon again only needs its remaining time corrected; a different id starts the
    // rings anew.
    if (launcher->WeaponId == mainWeaponId) {
        CutDownReload();
    } else {
        mainWeaponId = launcher->WeaponId;
        // A loaded weapon sweeps the rings once over its fireRate, while one that is still loading
        // resumes at the part already passed.
        if (launcher->Is_Loaded)
            Presenter().OnTurretReload(fireRate, 0);
        else
            Presenter().OnTurretReload(launcher->Reload_Time, launcher->PassTimeFromStartReload());
    }
    // Called on every refresh, but it does its work only once, as soon as the player's skills
    // exist.
    InitPlayerTankSkill();
}

void FireControlController::CutDownReload() {
    if (mainWeapon) Presenter().CutDownTurretReload(mainWeapon->RestUntilShot());
}

// --- from the tank and its lock

void FireControlController::PlayerDead(Arguments&) {
    // Must be set before RefreshSkills, which resets the passive icons too only when the player is
    // dead.
    isDead = true;
    EndPress();
    Presenter().SetAmmoCapacityProcess(1);
    Presenter().CloseSniper();
    RefreshSkills();
}

void FireControlController::ManualLockTargetChanged(Arguments& args) {
    Presenter().SelectLockButton(args.at(0).Or(Engine::Ref<GameBaseObject>()) != nullptr);
}

void FireControlController::PlayerRebirth() {
    isDead = false;
    // ShowLockButton reads this flag, so it has to be cleared first.
    Presenter().HideLock = false;
    Presenter().ShowLockButton();
    RefreshSkills();
}

} // namespace Client::UI::Battle
