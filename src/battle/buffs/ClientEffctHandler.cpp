/*
 * Carries out the effects of released skills on the player's tank. Each effect takes its numbers
 * from EffectParams, changes the tank's record or its fire controller, and returns whether it was
 * done; only ChangeMainWeapon can report false.
 */
#include "battle/buffs/ClientEffctHandler.h"

#include "battle/session/BattleManager.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"
#include "ui/helpers/ClientBattles.h"

namespace Client::Battle {

namespace {

// None when the tank isn't there: using it then throws, which ends the release.
Engine::Ref<Tank::GameTank> TankOf(const BattlePlayer& player) {
    return BattleManager::Instance->GetTank(player.PlayerId());
}

// The id comes among the effect's general numbers, so it is turned into an integer first.
std::int32_t FirstId(const EffectParams& parameters) { return Engine::ToInteger(parameters.DParams.at(0)); }

} // namespace

bool ClientEffctHandler::LaunchWeapon(BattlePlayer& player, const EffectParams& parameters) {
    TankOf(player)->FireCtrl()->FireSkillWeapon(FirstId(parameters));
    return true;
}

bool ClientEffctHandler::LaunchSmokeBomb(BattlePlayer& player, const EffectParams& parameters) {
    return LaunchWeapon(player, parameters);
}

bool ClientEffctHandler::ImmediateLoading(BattlePlayer& player, const EffectParams& parameters) {
    const auto fire = TankOf(player)->FireCtrl();
    fire->MainWeapon->ReduceReloadTime(parameters.X());
    if (ClientBattles::Is89Tank(player.TankId())) fire->PlayReloadAnimation();
    return true;
}

// Reports success without doing anything.
bool ClientEffctHandler::ClientHandle(BattlePlayer&, const EffectParams&) { return true; }

bool ClientEffctHandler::Sniper(BattlePlayer& player, const EffectParams& parameters) {
    const auto tank = TankOf(player);
    tank->TankObject()->MainWeapon()->ModifyHitProperty(TankPropertyId::Accuracy,
                                                        ModifyValue(parameters.X(), parameters.Y()));
    // The line above changes only the record; this passes the new spread on to the controllers.
    tank->ApplyTurretAndGunProperties();
    return true;
}

// Switches to the weapon of the skill, or back.
bool ClientEffctHandler::ChangeMainWeapon(BattlePlayer& player, const EffectParams& parameters) {
    const auto tank = TankOf(player);
    Corvane::Ironvale::Common::TankObject& record = *player.Tank;
    // The mounted gun decides the direction. With initial weapon 10 and skill weapon 20, the first
    // release mounts 20; the next finds 20 instead of 10 and goes back to 10.
    const bool hasFirst = record.MainWeapon()->WeaponId == record.InitMainWeaponId;
    const Ptr<TankGunModule> weapon =
        record.GetWeapon(hasFirst ? FirstId(parameters) : record.InitMainWeaponId);
    // Tested before anything is mounted, so a failure leaves the present gun in place.
    if (!weapon) return false;
    // SwitchMainWeapon is given no weapon, so the record must hold the new one before it runs.
    record.MountGun(weapon);
    tank->FireCtrl()->SwitchMainWeapon();
    return true;
}

} // namespace Client::Battle
