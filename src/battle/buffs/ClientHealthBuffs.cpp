/*
 * Runs the buffs that change health or anger over time and shows what they do. For health,
 * OnUpdate gets the amount and ShowTick sends it to the tank's HUD and, for the local player, to
 * his panel; OnEnd takes both away through HideTicks. The drone's buff shows no tick but raises
 * its owner's anger through the battle.
 */
#include "battle/buffs/ClientHealthBuffs.h"

#include "battle/buffs/BuffOwner.h"
#include "battle/session/BattleManager.h"
#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "foundation/events/NotificationCenter.h"
#include "rules/hits/BuffDamagePacket.h"
#include "tank/GameTank.h"
#include "tank/effects/TankFXController.h"
#include "tank/hud/TankHUDController.h"
#include "ui/battle/voice/BattleVoiceManager.h"

namespace Client::Battle {

using Engine::Ref;
using Engine::ToInteger;

namespace {

Ref<TankHUDController> HudOf(const Buff& buff) {
    const Ref<Tank::GameTank> tank = BuffOwner::TankOf(buff);
    return tank ? tank->Hud() : nullptr;
}

// Damage and healing both come through here, packed as a collision by the buff's producer.
void ShowTick(const Buff& buff, std::int32_t amount) {
    const auto tick = MakePtr<BuffDamagePacket>();
    tick->WeaponType = static_cast<std::int32_t>(Corvane::Ironvale::Common::WeaponType::Collision);
    tick->AttackPlayerId = buff.Producer();
    tick->UnderAttackPlayerId = buff.Owner->PlayerId();
    tick->Damage = amount;
    // The packet gets its own copy, so it doesn't depend on how long the live buff exists.
    tick->buff = MakePtr<Buff>(buff);
    // A HUD is found only through a tank, so TankOf can't be empty here. The durability is read at
    // this moment, so callers must change the health before they show the tick.
    if (const auto hud = HudOf(buff)) hud->SetBuffBlood(BuffOwner::TankOf(buff)->Durability(), *tick);
    if (BuffOwner::IsLocal(buff))
        NotificationCenter::DefaultCenter().PostNotification("FlushPlayerBuffData", tick);
}

void HideTicks(const Buff& buff) {
    if (const auto hud = HudOf(buff)) hud->RemoveBuff(buff);
    if (BuffOwner::IsLocal(buff))
        NotificationCenter::DefaultCenter().PostNotification("RemovePlayerBuffData", MakePtr<Buff>(buff));
}

void ShowFire(const Buff& buff, bool burning) {
    if (const Ref<Tank::GameTank> tank = BuffOwner::TankOf(buff)) tank->FXCtrl()->OnTankFire(burning);
}

} // namespace

void ClientFireHandler::OnStart(Buff& buff, std::int64_t now) {
    DebuffFireHandler::OnStart(buff, now);
    ShowFire(buff, true);
}

void ClientFireHandler::OnUpdate(Buff& buff, std::int64_t now) {
    DebuffFireHandler::OnUpdate(buff, now);
    // Damage is read after the base update has run; zero means there is nothing to show.
    if (buff.Damage != 0) ShowTick(buff, buff.Damage);
}

void ClientFireHandler::OnEnd(Buff& buff, std::int64_t now) {
    DebuffFireHandler::OnEnd(buff, now);
    ShowFire(buff, false);
    HideTicks(buff);
}

void ClientBloodLossHandler::OnStart(Buff& buff, std::int64_t now) {
    using namespace UI::Battle;
    BloodLossHandler::OnStart(buff, now);
    const Ref<BattleVoiceManager> announcer = BattleVoiceManager::Instance;
    if (announcer && BuffOwner::IsLocal(buff)) announcer->PlayBattleVoice(BattleVoiceType::Debuff_Storm);
}

void ClientBloodLossHandler::OnUpdate(Buff& buff, std::int64_t now) {
    BloodLossHandler::OnUpdate(buff, now);
    if (buff.Damage != 0) ShowTick(buff, buff.Damage);
}

void ClientBloodLossHandler::OnEnd(Buff& buff, std::int64_t now) {
    BloodLossHandler::OnEnd(buff, now);
    HideTicks(buff);
}

// Replaces the base update instead of extending it, so that the amount added to the record is the
// very one shown.
void ClientBloodIncrHandler::OnUpdate(Buff& buff, std::int64_t now) {
    Corvane::Ironvale::Common::TankObject& tank = *buff.Owner->Tank;
    // Three numbers are needed because the period is read from Data()[2] below.
    if (tank.Destroyed || !buff.HasData(3)) return;
    // Periods that passed since are made up for in one step: with 50 health for each and two
    // passed, 100 is added and shown as a single tick.
    const auto periods = static_cast<double>(buff.PassedPeriods(now, buff.Data()[2]));
    const std::int32_t amount = ToInteger(ChangeHealth(buff) * periods);
    tank.IncrHealth(amount);
    ShowTick(buff, amount);
}

void ClientBloodIncrHandler::OnEnd(Buff& buff, std::int64_t now) {
    IncrHealthHandler::OnEnd(buff, now);
    HideTicks(buff);
}

void ClientRestoreHealth::OnUpdate(Buff& buff, std::int64_t now) {
    RestoreHealthHandler::OnUpdate(buff, now);
    // The update itself is left to the base; here the amount is only shown, and not for a
    // destroyed tank.
    if (!buff.Owner->Tank->Destroyed) ShowTick(buff, ChangeHealth(buff));
}

void ClientRestoreHealth::OnEnd(Buff& buff, std::int64_t now) {
    RestoreHealthHandler::OnEnd(buff, now);
    HideTicks(buff);
}

void ClientBuffDroneHandler::OnUpdate(Buff& buff, std::int64_t now) {
    const BattlePlayer& owner = *buff.Owner;
    // Without its drone the buff has no purpose: it is set to expire now and gives no anger in
    // this update.
    if (!owner.ExistSlaveNpc(TankType::Drone)) return buff.SetExpiredAt(now);
    const Ref<BattleManager> battle = BattleManager::Instance;
    if (!battle || owner.AngerIsFull() || !buff.HasData(1)) return;
    // The battle is told the new total, not the gain: with 40 anger and 5 in the data, it gets 45.
    // Whether the anger is full was tested on the old value, so the sum isn't capped here.
    if (const Ptr<BattlePlayer> player = battle->GetPlayerData(owner.PlayerId()))
        battle->OnPlayerAngerChanged(player,
                                     ToInteger(static_cast<double>(owner.Anger) + ToInteger(buff.Data()[0])));
}

} // namespace Client::Battle
