/*
 * Fires a gun and keeps its ammunition. Fire checks that the gun is ready and sends one shell, or
 * a volley, through LaunchWeapon, which takes the shell from the magazine and starts the loading
 * clocks. These are routines that share ammunition, Is_Loaded, isShortReloaded and the two start
 * times, and CanFire reads the outcome. OverallLoading refills the whole magazine once it is
 * empty; TimelyLoading adds shells one by one while the gun may go on firing. Bind has to run
 * first, since firing needs the muzzles and the barrel it finds.
 */
#include "tank/fire/Cannon_Fire_CS.h"

#include "battle/channel/VLObject.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "foundation/effects/FXManager.h"
#include "foundation/events/NotificationCenter.h"
#include "program/GameManager.h"
#include "proto/battle_event.pb.h"
#include "tank/GameTank.h"
#include "tank/fire/CannonLaser.h"
#include "tank/fire/Cannon_Vertical_CS.h"
#include "tank/fire/Recoil_Brake_CS.h"
#include "tank/fire/TankBaseFireController.h"
#include "ui/battle/tips/BattleTipsManager.h"

using namespace Engine;

namespace Client::Tank {

using Corvane::Ironvale::Common::WeaponType;

// --- its parts

void Cannon_Fire_CS::OnStart() {
    Initialize();
    NotificationCenter::DefaultCenter().AddObserver(this, "ManualReload", &Cannon_Fire_CS::ManualReload);
}

void Cannon_Fire_CS::Bind(std::string_view muzzles) {
    FindWeaponPoints(muzzles);
    tank = GetObject()->GetInParents<GameTank>();
    if (const auto turret = GetObject()->Parent())
        recoilScripts = turret->GetAllInChildren<Recoil_Brake_CS>(true);
    cannon = Get<Cannon_Vertical_CS>();
}

void Cannon_Fire_CS::Initialize() {
    // Comes first because the boss test needs the tank that Bind finds.
    Bind("[weapon]");
    if (GameManager::IsInGameScene() && tank && tank->Player() && tank->Player()->IsBoss())
        cannonLaser = GetObject()->Add<CannonLaser>();
}

void Cannon_Fire_CS::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void Cannon_Fire_CS::OnEnable() {
    if (!tank) return;
    MakeReady(); // its clocks ended when it was switched off
    Tell("OnTurretShortReloaded");
    Tell("OnTurretReloaded");
    if (loadingType == LoadingType::TimelyLoading) Tell("PlayerFreshBombLoadNum", ammunition, 0.0f, true);
}

void Cannon_Fire_CS::Reset() {
    // A clock left running would later overwrite the fresh state, and a volley would go on firing.
    StopAllRoutines();
    MakeReady();
}

void Cannon_Fire_CS::MakeReady() {
    // Read before the fields below are set, since IsLoading is derived from them. The end of
    // loading is reported only if loading was under way.
    const bool wasLoading = IsLoading();
    isVolleying = false;
    ammunition = AmmoCapacity;
    Is_Loaded = true;
    isShortReloaded = true;
    IsGunBreakdown(false);
    if (wasLoading) OnLoadingStatusChanged(false);
}

void Cannon_Fire_CS::IsGunBreakdown(bool broken) {
    isGunBreakdown = broken;
    Tell("OnGunBreakdown", broken);
}

void Cannon_Fire_CS::ReplaceMuzzleFX(const std::string& name) {
    if (muzzleFX) muzzleFX->GetObject()->Destroy();
    muzzleFX = FXManager::Instance().CreateTankFX(name, GetObject());
    if (muzzleFX) muzzleFX->Hide();
}

// Guns of other tanks, and guns not in use, run through the same code, but only the gun that the
// player is using may speak to the interface.
template <class... Args>
void Cannon_Fire_CS::Tell(std::string_view event, Args&&... args) const {
    if (IsUsing && tank && tank->IsPlayerTank)
        NotificationCenter::DefaultCenter().PostNotification(event, std::forward<Args>(args)...);
}

// --- firing

bool Cannon_Fire_CS::CanFire() const {
    // isVolleying keeps a second volley from starting while LaunchAll waits between two shots. The
    // tank is used without a check, which is why Fire looks it up first.
    return Is_Loaded && isShortReloaded && !isGunBreakdown && !isVolleying && ammunition > 0 &&
           tank->tno()->isMine() && !tank->IsDestroyed() && !tank->IsStuned();
}

bool Cannon_Fire_CS::Fire() {
    if (!tank) tank = GetObject()->GetInParents<GameTank>();
    if (!tank || WeaponPoints.empty() || !CanFire()) return false;
    if (cannonLaser) cannonLaser->Show(true);
    // A single shot picks its muzzle by the shells already spent: with a capacity of 4 and 3 left,
    // MuzzleOf gets 1. LaunchWeapon applies MuzzleOf to the result again, so a second pass must
    // not change it.
    if (launchType == LaunchType::VolleyShot)
        StartClock(LaunchAll());
    else
        LaunchWeapon(MuzzleOf(AmmoCapacity - ammunition));
    // Runs once for each Fire, so a whole volley gives one recoil and one push.
    for (const auto& barrel : recoilScripts)
        if (barrel) barrel->Fire_Linkage(direction);
    StartClock(AddImpulse());
    return true;
}

Routine Cannon_Fire_CS::LaunchAll() {
    isVolleying = true;
    for (int i = 0; i < AmmoCapacity; ++i) {
        // The magazine may have been changed, and the tank lost, since the last shot.
        if (ammunition <= 0 || !Is_Loaded || tank->IsDestroyed()) break;
        LaunchWeapon(MuzzleOf(i));
        // Also waits after the last shot: three shells with a FireRate of 0.2 leave at about 0,
        // 0.2 and 0.4 seconds, and the volley ends at about 0.6.
        co_await Seconds{FireRate};
    }
    isVolleying = false;
}

void Cannon_Fire_CS::LaunchWeapon(int index) {
    // Has to be read before the shell is taken. Only the first shot from a full magazine starts
    // TimelyReload; after later ones that clock is still running, and a second would load twice as
    // fast.
    const bool wasFull = ammunition == AmmoCapacity;
    --ammunition;
    const Vector3 position = StartOfShot(*WeaponPoints[static_cast<std::size_t>(MuzzleOf(index))]);
    const Quaternion rotation = cannon->GetFireRotation();
    PlayFireFX(index);
    ++FireCtrl().CurrentProjectileId;
    if (WeaponType == WeaponType::GunshotMissile || WeaponType == WeaponType::AntiTankMissile)
        LaunchMissile(position, rotation, index);
    else
        LaunchProjectile(position, rotation, index);
    if (const auto gun = cannon.As<Cannon_Vertical_CS>()) gun->OnCannonFire();

    if (loadingType == LoadingType::OverallLoading) {
        Tell("PlayerFreshBombLoadNum", ammunition);
        StartClock(ammunition == 0 ? Reload() : ShortReload());
    } else if (loadingType == LoadingType::TimelyLoading) {
        // From a full magazine no shell was being loaded, so startReloadTime is out of date and
        // the progress is 0.
        const float passed = wasFull ? 0 : static_cast<float>(Now() - startReloadTime);
        Tell("PlayerFreshBombLoadNum", ammunition, passed);
        EngineLog::Error("cannon fire ammunition {0} pass {1}", ammunition, passed);
        if (wasFull) {
            OnLoadingStatusChanged(true);
            StartClock(TimelyReload());
        }
        StartClock(ShortReload());
    }
}

// Waits for the end of the frame, when physics and picture have the tank at the same place.
Routine Cannon_Fire_CS::AddImpulse() {
    co_await EndOfFrame{};
    Kick();
}

void Cannon_Fire_CS::Kick() {
    if (recoilScripts.empty() || !tank->Rigid()) return;
    // The push acts at the gun and not at the centre of mass, so it can tilt the tank as well as
    // move it.
    tank->Rigid()->AddImpulse(GetObject()->Forward() * -Recoil_Force, GetObject()->Position());
}

// Shows a shot without firing one: no shell is spent, no projectile is launched and no clock
// starts.
void Cannon_Fire_CS::FakeFire() {
    constexpr float kInMenus = 1.0f / 3;
    if (muzzleFX) muzzleFX->SetVolume(kInMenus);
    PlayFireFX(0);
    for (const auto& barrel : recoilScripts)
        if (barrel) barrel->Fire_Linkage(direction);
    if (tank) Kick();
}

// --- loading. Each clock runs by itself; a shot may start two of them.

void Cannon_Fire_CS::StartClock(Routine clock) { StartRoutine(std::move(clock), WhenInactive::End); }

bool Cannon_Fire_CS::HasNextShell() const {
    // With OverallLoading an empty magazine is marked by Is_Loaded instead, so this is true even
    // at 0 shells.
    return loadingType == LoadingType::OverallLoading || ammunition > 0;
}

bool Cannon_Fire_CS::IsLoading() const {
    // With TimelyLoading a gun holding 3 of 4 shells is loading and can still fire.
    return loadingType == LoadingType::OverallLoading ? !Is_Loaded : ammunition < AmmoCapacity;
}

float Cannon_Fire_CS::CalculateShortReloadTime() const {
    return HasNextShell() ? FireRate : RestReloadTime();
}

float Cannon_Fire_CS::RestUntilShot() const {
    if (!Is_Loaded || !HasNextShell()) return RestReloadTime();
    // With a FireRate of 0.5 and a pause that began 0.2 seconds ago, 0.3 remain.
    return isShortReloaded ? 0 : std::max(0.0f, FireRate - static_cast<float>(Now() - startShootTime));
}

// A trigger that is held down fires in the first frame after the pause. The delay until then belongs to the
// next pause, or the gun would fire more slowly at low frame rates.
double Cannon_Fire_CS::BeginOfPause() const {
    constexpr float kMostFrames = 3;
    const double due = startShootTime + FireRate, late = Now() - due;
    // Example: a pause from 10.0 with a FireRate of 0.1 is due at 10.1. A held trigger fires in
    // the frame at 10.11, and the next pause counts from 10.1, so it ends at 10.2 and not 10.21.
    // After three frames or more the trigger counts as newly pulled; counting from the old time
    // would let the pause end too early.
    const bool isHeld = launchType == LaunchType::ContinuousShot && late > 0 &&
                        late < kMostFrames * GetWorld().FrameSeconds();
    return isHeld ? due : Now();
}

Routine Cannon_Fire_CS::ShortReload() {
    isShortReloaded = false;
    startShootTime = BeginOfPause();
    // Shorter pauses aren't shown: the screen would flicker with each shot of a quick burst.
    constexpr float kSeen = 0.3f;
    if (const float pause = CalculateShortReloadTime(); pause >= kSeen)
        Tell("OnTurretStartShortReload", pause);
    // After the last shell the pause lasts until the next one is loaded.
    const bool awaitsShell = !HasNextShell();
    // Which of the two waits applies is settled once, at the start. The one for a shell ends as
    // soon as TimelyReload adds it, whatever FireRate says.
    while (awaitsShell ? !HasNextShell() : Now() - startShootTime < FireRate)
        co_await NextFrame{};
    isShortReloaded = true;
    // The magazine may have been emptied meanwhile, and then the end of this pause doesn't make
    // the gun ready.
    if (Is_Loaded) Tell("OnTurretShortReloaded");
}

// Nobody loads a gun that isn't in use: its time stands still.
bool Cannon_Fire_CS::AwaitsLoad() {
    // More than a query: each call moves the start on by a frame. With 3 seconds loaded, a gun
    // laid aside for 5 still has 3 when it is taken up again.
    if (!IsUsing) startReloadTime += GetWorld().FrameSeconds();
    return Now() - startReloadTime < Reload_Time; // buffs change both
}

Routine Cannon_Fire_CS::Reload() {
    Tell("OnTurretStartReload", initReloadTime);
    Is_Loaded = false;
    OnLoadingStatusChanged(true);
    startReloadTime = Now();
    if (cannonLaser) cannonLaser->Show(false);
    while (AwaitsLoad())
        co_await NextFrame{};
    ammunition = AmmoCapacity;
    Is_Loaded = true;
    OnLoadingStatusChanged(false);
    if (cannonLaser && FireCtrl().TargetTransform()) cannonLaser->Show(true);
    Tell("OnTurretReloaded");
    if (loadingType == LoadingType::OverallLoading) Tell("PlayerFreshBombLoadNum", ammunition);
}

Routine Cannon_Fire_CS::TimelyReload() {
    while (ammunition < AmmoCapacity) {
        // Every shell gets its full time: two missing shells at a Reload_Time of 5 take about 10
        // seconds. Shots fired meanwhile only lower ammunition, and the loop runs longer.
        startReloadTime = Now();
        while (AwaitsLoad())
            co_await NextFrame{};
        ammunition = std::min(ammunition + 1, AmmoCapacity);
        Tell("PlayerFreshBombLoadNum", ammunition, 0.0f, true);
    }
    OnLoadingStatusChanged(false);
}

void Cannon_Fire_CS::ManualReload() {
    if (!IsUsing || !tank || !tank->IsPlayerTank || loadingType != LoadingType::OverallLoading) return;
    // Is_Loaded tells the two refusals apart: if it is true here, the magazine must be full.
    if (!Is_Loaded || ammunition == AmmoCapacity) {
        using UI::Battle::BattleTipsManager;
        BattleTipsManager::Instance().AddBattleTipsInQuene(
            BattleTipsManager::TipType::GenerealText,
            {ConfigManager::Instance()->GetLocalization(Is_Loaded ? "L264-AlreadyReloaded"
                                                                  : "L265-AlreadyReloading")});
        return;
    }
    // The shells left are given up. This also ends a volley under way, since LaunchAll stops at 0.
    ammunition = 0;
    Tell("PlayerFreshBombLoadNum", ammunition);
    Tell("OnTurretShortReloaded");
    // From here Is_Loaded alone holds back the next shot, so the short pause must not outlast the
    // reload.
    isShortReloaded = true;
    StartClock(Reload());
}

void Cannon_Fire_CS::OnReloadTimeChanged(float before, float now) {
    const auto passed = static_cast<float>(Now() - startReloadTime);
    if (before <= passed) return;
    // Keeps the share already loaded. Going from 10 to 8 seconds with 4 passed, the rest is 0.8 *
    // 6 = 4.8, so the start is set 3.2 seconds back: 3.2 of 8 is the same 40 percent as 4 of 10.
    const float rest = now / before * (before - passed);
    startReloadTime = Now() - (now - rest);
    EngineLog::Error("reload time old {0} new {1} rest {2}", before, now, rest);
    Tell("OnPlayerReloadTimeChanged", now);
}

void Cannon_Fire_CS::ReduceReloadTime(float seconds) {
    // An earlier start counts as time already spent: at 4 of 10 seconds, a cut of 3 leaves 3 to
    // wait. The clock notices at its next check.
    if (Reload_Time > Now() - startReloadTime) startReloadTime -= seconds;
    Tell("OnPlayerReduceReloadTimeOnce", seconds);
}

void Cannon_Fire_CS::OnLoadingStatusChanged(bool loading) {
    // Each tank is reported only by the client it belongs to; copies elsewhere stay silent.
    if (!tank->tno()->isMine()) return;
    Pb::TankStatusRequest report;
    report.set_player_id(tank->PlayerId());
    report.set_t_status(Pb::MianWeaponLoading);
    report.set_value(loading);
    Battle::BattleManager::SendCustomPacket(VolleyPacket::Packet::ReportState, report);
}

} // namespace Client::Tank
