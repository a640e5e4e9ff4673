/*
 * Brings changes in a tank's record to its running controllers, and shows the player those that he
 * should notice. OnStart and OnEnd call the base handler first, because the controllers and the
 * HUD are refreshed from what the rules have changed. Handlers with their own OnChanged refresh
 * the parts concerned there; the others do it at the start and end.
 */
#include "battle/buffs/ClientPropertyBuffs.h"

#include "battle/objects/BattleGraphicsManager.h"
#include "battle/session/BattleManager.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hud/TankHUDController.h"

namespace Client::Battle {

using Engine::Ref;

namespace {

Ref<TankBaseFireController> FireCtrlOf(const Buff& buff) {
    const Ref<Tank::GameTank> tank = BuffOwner::TankOf(buff);
    return tank ? tank->FireCtrl() : nullptr;
}

// The two signals differ: Blur keeps the picture blurred while a device breakdown lasts and skips
// a destroyed tank, but the notification follows the blinding alone.
void ShowDazzled(const Buff& buff, bool on) {
    BuffOwner::Blur(buff, on);
    if (BuffOwner::IsPlayerTank(buff))
        NotificationCenter::DefaultCenter().PostNotification("PlayerLaserBlindingDebuffChanged", on);
}

void ShowLaser(const Buff& buff) {
    const Ref<Tank::GameTank> tank = BuffOwner::TankOf(buff);
    // TankOf gives a tank only during a battle, so once there is one, BattleManager::Instance can
    // be used here and below.
    const Ref<Tank::GameTank> from = tank ? BattleManager::Instance->GetTank(buff.Producer()) : nullptr;
    // The hit tank's effects controller draws the laser, from the device point of the tank that
    // caused the buff. The last argument says whether the hit tank is on another side than the
    // player.
    if (from)
        tank->FXCtrl()->ShowDeviceLaser(from->FXCtrl()->DevicePoint(),
                                        tank->Alliance() != BattleManager::Instance->PlayerAlliacne());
}

void ApplyReloadTime(const Buff& buff) {
    const Ref<TankBaseFireController> fire = FireCtrlOf(buff);
    if (!fire || !fire->MainWeapon) return;
    // Must be read before ApplyGunProperties, which brings in the new time. If it goes from 10 to
    // 8, OnReloadTimeChanged gets both numbers and can adapt a reload that is under way.
    const float before = fire->MainWeapon->Reload_Time;
    fire->ApplyGunProperties(buff.Owner->Tank->MainWeapon());
    fire->MainWeapon->OnReloadTimeChanged(before, fire->MainWeapon->Reload_Time);
}

void ShowAim(const Buff& buff, bool on) {
    const Ref<Tank::GameTank> tank = BuffOwner::TankOf(buff);
    if (tank && tank->Hud()) tank->Hud()->SetBuffAimActive(on);
}

} // namespace

// Slowing down concerns two controllers, so the engine and the radar are both refreshed.
void ClientSlowDownHandler::OnChanged(Buff& buff) {
    BuffOwner::ApplyEngine(buff);
    BuffOwner::ApplyRadar(buff);
}

void ClientBuffEnhanceViewHandler::OnStart(Buff& buff, std::int64_t now) {
    BuffEnhanceViewHandler::OnStart(buff, now);
    const Ref<BattleGraphicsManager> graphics = BattleGraphicsManager::Instance;
    // This changes how enemies are drawn in the player's whole view, so a buff on another tank
    // must not trigger it.
    if (graphics && BuffOwner::IsPlayerTank(buff)) graphics->ChangeEnemyOcclusionToHeatMap();
}

void ClientBuffEnhanceViewHandler::OnEnd(Buff& buff, std::int64_t now) {
    BuffEnhanceViewHandler::OnEnd(buff, now);
    const Ref<BattleGraphicsManager> graphics = BattleGraphicsManager::Instance;
    if (graphics && BuffOwner::IsPlayerTank(buff)) graphics->RevertEnemyOcclusionToNormal();
}

void ClientLaserBlindingHandler::OnStart(Buff& buff, std::int64_t now) {
    LaserBlindingHandler::OnStart(buff, now);
    ShowDazzled(buff, true);
    ShowLaser(buff);
}

void ClientLaserBlindingHandler::OnEnd(Buff& buff, std::int64_t now) {
    LaserBlindingHandler::OnEnd(buff, now);
    ShowDazzled(buff, false);
}

void ClientLaserBlindingHandler::OnChanged(Buff& buff) {
    // Blinding changes both how the gun is handled and what the radar gives, hence the two
    // refreshes.
    BuffOwner::ApplyTurretAndGun(buff);
    BuffOwner::ApplyRadar(buff);
}

void ClientIncrLoadingSpeed::OnStart(Buff& buff, std::int64_t now) {
    IncrLoadingSpeedHandler::OnStart(buff, now);
    ApplyReloadTime(buff);
}

void ClientIncrLoadingSpeed::OnEnd(Buff& buff, std::int64_t now) {
    IncrLoadingSpeedHandler::OnEnd(buff, now);
    ApplyReloadTime(buff);
}

void ClientModifyPropertiesHandler::OnStart(Buff& buff, std::int64_t now) {
    ModifyPropertiesHandler::OnStart(buff, now);
    // All ids but BuffResourceEffect are done after ApplyAll; that one goes on to redraw the
    // health bar.
    if (buff.Id() != BuffId::BuffResourceEffect) return BuffOwner::ApplyAll(buff);
    const Ref<Tank::GameTank> tank = BuffOwner::TankOf(buff);
    // Both values are read after the base start, so the bar is set up with the changed maximum.
    if (tank && tank->Hud()) tank->Hud()->InitTankBlood(tank->Durability(), tank->MaxDurability());
    if (BuffOwner::IsLocal(buff)) NotificationCenter::DefaultCenter().PostNotification("InitPlayerData");
}

void ClientModifyPropertiesHandler::OnEnd(Buff& buff, std::int64_t now) {
    ModifyPropertiesHandler::OnEnd(buff, now);
    if (buff.Id() != BuffId::BuffResourceEffect) BuffOwner::ApplyAll(buff);
}

void ClientDebuffWheelBreakdown::OnEnd(Buff& buff, std::int64_t now) {
    // The wheel's id isn't BuffResourceEffect, so this also refreshes all controllers. Repair is
    // called by name because the class takes its start and end from the property handler.
    ClientModifyPropertiesHandler::OnEnd(buff, now);
    BreakdownHandler::Repair(buff);
}

void ClientBallisticComputer::OnStart(Buff& buff, std::int64_t now) {
    BuffHandler::OnStart(buff, now);
    // No property changes here: the whole effect is this switch on the fire controller, which
    // OnEnd turns back.
    if (const Ref<TankBaseFireController> fire = FireCtrlOf(buff)) fire->IsHoldAccuracy(true);
}

void ClientBallisticComputer::OnEnd(Buff& buff, std::int64_t now) {
    BuffHandler::OnEnd(buff, now);
    if (const Ref<TankBaseFireController> fire = FireCtrlOf(buff)) fire->IsHoldAccuracy(false);
}

void ClientModifyDamageHandler::OnStart(Buff& buff, std::int64_t now) {
    ModifyDamageHandler::OnStart(buff, now);
    // The sign goes on the owner's HUD whoever he is, not just on the player's own tank.
    ShowAim(buff, true);
}

void ClientModifyDamageHandler::OnEnd(Buff& buff, std::int64_t now) {
    ModifyDamageHandler::OnEnd(buff, now);
    ShowAim(buff, false);
}

} // namespace Client::Battle
