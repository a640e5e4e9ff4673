/*
 * Makes a widget for each tank but the player's own during a battle, keeps it above the tank, and
 * hands it health, buffs, points and marks. Where there is no widget the calls to it are skipped,
 * but InitTankBlood, SetBuffBlood and HideHud still post the health for other parts of the screen.
 * The flags isLocked and showHud are kept here, so they outlast a missing widget or a disabled
 * component.
 */
#include "tank/hud/TankHUDController.h"

#include "battle/session/BattleManager.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/Object.h"
#include "foundation/events/NotificationCenter.h"
#include "program/GameManager.h"
#include "rules/buffs/Buff.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "ui/battle/overhead/HUD.h"
#include "ui/battle/overhead/HUDCanvas.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::Tank {

void TankHUDController::OnCreate() {
    if (!tank()->IsPlayerTank && GameManager::IsInBattle()) CreateHUD();
}

void TankHUDController::CreateHUD() {
    if (!HUDCanvas::root) return;
    if (const auto made = ClientUtil::Create("UI/Battle/HUD", HUDCanvas::root->GetObject()))
        hud = made->Get<HUD>();
    if (hud) hud->TakeAway(); // it has no place yet in this frame's picture
    InitializeHud();
}

void TankHUDController::InitializeHud() {
    if (!hud) return;
    const BattlePlayer& player = *tank()->Player();
    const bool ally = tank()->Alliance() == BattleManager::Instance->PlayerAlliacne();
    hud->SetPlayerName(*tank(), player.IsRobot, ally, player.PlayerId());
    hud->SetAlliance(ally, player.Tank->TankPrototype->SubFamily->Keyname);
    hud->InitTankBlood(tank()->Durability(), tank()->MaxDurability());
    hud->SetTankPoint(player.Point);
    // Kept for OnPicture, which needs it in every frame to choose the height.
    isBoss = player.IsBoss();
    if (isLocked) IsLocked(true); // it stays locked through its death
}

void TankHUDController::OnPicture() {
    if (!hud) return;
    // The widget hangs 8 units above a boss and 3 above other tanks, measured from the tank's
    // position.
    hud->SetPosition(GetObject()->Position() + Engine::kUp * (isBoss ? 8.0f : 3.0f));
    // The name shows up to and including 200 from the player's tank, and never over a wreck.
    const bool near =
        BattleManager::Instance->CalculateDistance(tank()->PlayerId(), PlayerData::OwnId()) <= 200;
    SetTeamNameActive(near && !tank()->IsDestroyed());
}

void TankHUDController::ShowHud(bool show) {
    if (showHud == show) return;
    showHud = show;
    UpdateHud();
}

void TankHUDController::UpdateHud() {
    // Both conditions must hold. ShowHud(true) on a disabled component only sets the flag, and
    // OnEnable then brings the widget back.
    if (hud) hud->GetObject()->SetActive(showHud && IsRunning());
}

void TankHUDController::HideHud() {
    // The last health goes to the widget before HideHUD, so the bar does not keep the value from
    // before the final loss.
    if (hud) hud->SetHealth(tank()->Durability(), tank()->MaxDurability());
    TellHealth(); // a fire may have taken the last health without a hit
    if (hud) hud->HideHUD();
}

void TankHUDController::IsLocked(bool locked) {
    // The flag is stored even for a wreck or without a widget, because InitializeHud reads it to
    // show the details again after a respawn.
    isLocked = locked;
    if (hud && !tank()->IsDestroyed()) hud->SetHudInfoActive(locked);
}

void TankHUDController::SetPoint(std::int32_t points) {
    if (hud) hud->SetTankPoint(points);
}

void TankHUDController::InitTankBlood(float current, float most) {
    if (hud) hud->InitTankBlood(current, most);
    TellHealth();
}

void TankHUDController::SetBlood(float health, const Pb::DamagePacket& hit) {
    // Nothing is posted here, unlike in SetBuffBlood, since a call to TellHealth would announce
    // the same hit a second time.
    if (hud) hud->SetBlood(health, tank()->MaxDurability(), hit);
}

void TankHUDController::SetBuffBlood(float health, const BuffDamagePacket& tick) {
    if (tank()->IsPlayerTank)
        Engine::EngineLog::Error("BLOOD {0} DAMAGE{1} BuffId {2}", health, tick.Damage,
                                 static_cast<std::int32_t>(tick.buff->Id()));
    if (hud) hud->SetBuffBlood(health, tank()->MaxDurability(), tick);
    // TellHealth reads the tank's own durability and not the health argument, so the tank must
    // already hold the new value when this method is called.
    TellHealth();
}

// A boss has a health bar at the top of the screen, and each ally who fights him a card. Hits are told by the
// battle's session.
void TankHUDController::TellHealth() {
    const BattleManager& battle = *BattleManager::Instance;
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    if (tank()->Player()->IsBoss()) center.PostNotification("UI_FlushBossHP", tank()->Durability());
    // This test does not depend on the one above: a boss posts his health in any mode, while an
    // ally's card is refreshed only in boss mode.
    if (battle.GetModeId() == BattleModeId::Boss && tank()->Alliance() == battle.PlayerAlliacne())
        center.PostNotification("UI_BossModeTeamHpReduce", tank()->Player());
}

void TankHUDController::RemoveBuff(const Corvane::Ironvale::Common::Buff& buff) {
    if (hud) hud->RemoveBuff(buff);
}

void TankHUDController::SetBuff(const OrderedMap<BuffId, Ptr<Corvane::Ironvale::Common::Buff>>& buffs,
                                const BattlePlayer::PbBuffs* added) {
    if (hud) hud->SetBuff(buffs, added);
}

void TankHUDController::ShowRevenge(bool show) {
    if (hud) hud->ShowRevengeIcon(show);
}

void TankHUDController::SetExpression(std::int32_t itemId) {
    if (hud) hud->SetExpression(itemId);
}

void TankHUDController::SetBuffAimActive(bool active) {
    if (hud) hud->SetBuffAimActive(active);
}

void TankHUDController::SetTeamNameActive(bool active) {
    if (hud) hud->SetHudNameActive(active);
}

} // namespace Client::Tank
