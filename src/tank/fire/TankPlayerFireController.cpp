/*
 * Turns the player's button presses, which arrive as notifications, into shots, weapon changes and
 * summons, and posts notifications back for the screen. Skills with a weapon and most summons take
 * two presses: the first chooses, the second releases. The two choices exclude each other, so
 * choosing one drops the other; IsChosen tells which press it is. summonSkillReady, summonSkill
 * and looksFromAbove hold a summon whose place is still being looked for. Apart from the buttons,
 * OnFrame turns the hull when a rocket weapon can't aim low enough.
 */
#include "tank/fire/TankPlayerFireController.h"

#include <algorithm>

#include "battle/cameras/CameraManager.h"
#include "battle/field/SummonCirclePosRot.h"
#include "battle/session/BattleManager.h"
#include "program/GameManager.h"
#include "tank/GameTank.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/drive/TankSyncController.h"
#include "ui/helpers/ClientExtensions.h"

using namespace Engine;

namespace Client::Tank {

namespace {

NotificationCenter& Events() { return NotificationCenter::DefaultCenter(); }

// Gives none if the first argument holds no skill. The handlers read from the result, so whoever
// posts has to send one.
Ptr<Skill> SkillOf(const NotificationArgs& args) { return args.at(0).Or<Ptr<Skill>>(nullptr); }

} // namespace

void TankPlayerFireController::OnStart() {
    auto& events = Events();
    events.AddObserver(this, "OnFireButtonClicked", &TankPlayerFireController::OnFireButtonClicked);
    events.AddObserver(this, "OnWeaponSkillButtonClicked",
                       &TankPlayerFireController::OnWeaponSkillButtonClicked);
    events.AddObserver(this, "OnPlayerUseSkill", &TankPlayerFireController::OnUseSkill);
    events.AddObserver(this, "OpenRocketAim", &TankPlayerFireController::OpenRocketAim);
    events.AddObserver(this, "OnSnierButtonClicked", &TankPlayerFireController::OnSnierButtonClicked);
    events.AddObserver(this, "OnSummonSkillButtonClicked",
                       &TankPlayerFireController::OnSummonSkillButtonClicked);
    events.AddObserver(this, "OnPlayerTankDead", &TankPlayerFireController::CancelReleaseSummonSkill);
    events.AddObserver(this, "BattleEnd", [this](NotificationArgs&) { CancelReleaseSummonSkill(); });
}

// The observers are registered with this object's address, so they must go before it does.
void TankPlayerFireController::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void TankPlayerFireController::OnFrame() {
    // The battle's instance is only touched once IsInBattle has said yes, so the order of the two
    // tests matters.
    if (GameManager::IsInBattle() && Battle::BattleManager::Instance->GameStart)
        AutoTurnWhenTurretUnreachable();
}

// --- buttons

void TankPlayerFireController::OnFireButtonClicked() {
    // With a skill's weapon chosen, this press only goes back to the main weapon; it takes another
    // one to fire.
    if (MainWeapon && !IsMainWeapon()) {
        ResetToMainWeapon();
    } else if (MainWeapon && MainWeapon->Fire()) {
        Events().PostNotification("OnPlayerFire");
        if (CameraManager::Instance) CameraManager::Instance->ShakeCameraWhenFire(WeaponType());
        tank()->SyncCtrl()->SyncGunFire();
    }
    // Drops a summon on every press, even if no shot came of it.
    CancelReleaseSummonSkill();
}

void TankPlayerFireController::OnUseSkill(NotificationArgs& args) {
    const Ptr<Skill> skill = SkillOf(args);
    // The player has held the button while he looked for the place.
    if (summonSkillReady && ClientExtensions::IsSummonNpcSkill(*skill))
        ReleaseSummonSkill(skill);
    else
        UseSkill(skill);
}

// The first press chooses the weapon, the second asks for the shot.
void TankPlayerFireController::OnWeaponSkillButtonClicked(NotificationArgs& args) {
    const Ptr<Skill> skill = SkillOf(args);
    if (IsChosen(skill)) {
        UseSkill(skill);
        Events().PostNotification("OnPlayerUseWeaponSkill");
    } else {
        // The cancel comes before the switch, so the screen ends the search for a place before it
        // hears of the new weapon.
        CancelReleaseSummonSkill();
        SwitchToSkillWeapon(skill);
        Events().PostNotification("SwitchToSkillWeapon", skill, GetSkillWeaponType(skill));
    }
}

void TankPlayerFireController::OpenRocketAim(NotificationArgs& args) {
    // Remembers whether the view from above was opened for a summon or just for rockets;
    // OnSnierButtonClicked cancels only in the first case.
    if (args.at(0).As<bool>())
        looksFromAbove = summonSkillReady;
    else
        ResetToMainWeapon();
}

// Leaving the view from above cancels the summon: the next press looks for a place again.
void TankPlayerFireController::OnSnierButtonClicked(NotificationArgs& args) {
    if (!args.at(0).As<bool>() && looksFromAbove) CancelReleaseSummonSkill();
}

void TankPlayerFireController::OnSummonSkillButtonClicked(NotificationArgs& args) {
    const Ptr<Skill> skill = SkillOf(args);
    const TankType type = ClientExtensions::GetSummonType(*skill);
    if (!IsChosen(skill)) CancelReleaseSummonSkill(); // the place was for another summon
    // Bunkers and drones are released at the first press, without looking for a place. For the
    // others the first press prepares and the second releases; a press for summon B while A is
    // prepared cancels A and prepares B.
    if (summonSkillReady || type == TankType::Bunker || type == TankType::Drone)
        ReleaseSummonSkill(skill);
    else
        PrepareSummonSkill(skill);
}

// --- what the screen hears

void TankPlayerFireController::PostRefreshMainWeapon() {
    Events().PostNotification("RefreshMainWeapon", MainWeapon, currentWeaponType);
}

void TankPlayerFireController::FinishedApplyProperties() {
    PostRefreshMainWeapon();
    // The circle on the minimap is refreshed for Rocket only, not for EMP.
    if (currentWeaponType == WeaponKind::Rocket)
        Events().PostNotification("RefreshRocketRangeCircleMiniMap", AttackRange());
}

void TankPlayerFireController::ResetToDefaultMainWeapon() {
    TankBaseFireController::ResetToDefaultMainWeapon();
    FinishedApplyProperties(); // he may have died with a skill's weapon chosen
}

void TankPlayerFireController::SwitchMainWeapon() {
    TankBaseFireController::SwitchMainWeapon();
    PostRefreshMainWeapon();
}

void TankPlayerFireController::ResetToMainWeapon() {
    TankBaseFireController::ResetToMainWeapon();
    // Posted even if the main weapon was already chosen and the base method changed nothing.
    Events().PostNotification("ResetToMainWeapon");
}

// --- summons

bool TankPlayerFireController::IsChosen(const Ptr<Skill>& skill) const {
    // A weapon skill is known by the id of its weapon, a summon by being the very skill object
    // that was prepared.
    if (ClientExtensions::IsWeaponSkill(*skill))
        return currentWeaponId == ClientExtensions::GetSkillWeaponId(*skill);
    return summonSkillReady && skill == summonSkill;
}

void TankPlayerFireController::PrepareSummonSkill(const Ptr<Skill>& skill) {
    // Has to happen before the summon is marked as ready, so that the main weapon is back when the
    // screen hears of it.
    if (MainWeapon && !IsMainWeapon()) ResetToMainWeapon();
    summonSkill = skill;
    looksFromAbove = false;
    // Sets summonSkillReady before the notification goes out: a listener that answers with
    // OpenRocketAim would otherwise find it false.
    TankBaseFireController::PrepareSummonSkill(skill);
    Events().PostNotification("PrepareSummonSkill", true, skill);
}

void TankPlayerFireController::CancelReleaseSummonSkill() {
    // Many events end up here, the fire button among them; the screen is told only if there was
    // something to cancel.
    if (!summonSkillReady) return;
    summonSkillReady = false;
    Events().PostNotification("PrepareSummonSkill", false);
}

void TankPlayerFireController::ReleaseSummonSkill(const Ptr<Skill>& skill) {
    TankBaseFireController::ReleaseSummonSkill(skill);
    Events().PostNotification("PrepareSummonSkill", false);
}

std::vector<std::int64_t> TankPlayerFireController::CalculateSummonPosRotDataByType(TankType type) {
    // For these two kinds the place is the one the player picked with the summon circle; the base
    // method finds it for the rest.
    if (type == TankType::SummonTurret || type == TankType::Dropmark)
        return SummonPlace(SummonCirclePosRot::Pos, SummonCirclePosRot::Rot);
    return TankBaseFireController::CalculateSummonPosRotDataByType(type);
}

// --- rockets can't be aimed low over every side of the hull: it turns out of their way while nobody steers

void TankPlayerFireController::AutoTurnWhenTurretUnreachable() {
    if (currentWeaponType != WeaponKind::EMP && currentWeaponType != WeaponKind::Rocket) return;
    // Fetched at the first need and kept. It stays empty if the tank has another kind of engine,
    // and then the hull doesn't turn.
    if (!engine) engine = tank()->Engine().As<TankDriveEngineController>();
    if (!engine || !engine->NoInput || !cannon || !cannon->DownUnreachable) return;
    const float before = cannon->AngleRange.y, behind = cannon->BackAngleRange.y;
    // A larger y means a lower aim. If the limit where the turret points now is already the larger
    // of front and rear, turning would gain nothing.
    if (cannon->CurrentAngleRange().y >= std::max(before, behind)) return; // nowhere can it aim lower
    const Object& hull = *GetObject();
    const float angle = SignedAngle(hull.Forward(), turret->GetObject()->Forward(), hull.Up());
    // Brings the end of the hull that allows the lower aim under the turret. With before 5, behind
    // 10 and an angle of 30 the comparison is false == true, so the input is -1; with before 10
    // and behind 5 it is false == false, so 1. A negative angle swaps both. The second value stays
    // 0: the hull turns on the spot.
    engine->UnsafeSetInputValues((angle < 0) == (behind > before) ? 1.0f : -1.0f, 0);
}

} // namespace Client::Tank
