// What buffs and skills do on the client.

#include "battle/buffs/ClientBreakdownBuffs.h"
#include "battle/buffs/ClientBuffPresenter.h"
#include "battle/buffs/ClientEffctHandler.h"
#include "battle/buffs/ClientEffectCondHandler.h"
#include "battle/buffs/ClientHealthBuffs.h"
#include "battle/buffs/ClientPropertyBuffs.h"
#include "data/config/ConfigManager.h"
#include "rules/SkillManager.h"
#include "rules/buffs/BuffIdAttribute.h"
#include "rules/buffs/BuffManager.h"

using namespace Client::Battle;

namespace Client::Manager {

namespace {

// Each instance is a plain function without state, so its address can stand in the constexpr
// table, and a handler is made only when the function is called. Two rows with the same class thus
// get an object each, as the left and right suspension do.
template <class Handler>
Ptr<BuffHandler> New() {
    return MakePtr<Handler>();
}

// The buffs that a player sees, hears or feels. All others follow the plain rules.
constexpr BuffIdAttribute kClientHandlers[] = {
    {BuffId::DebuffLeftSuspensionBreakdown, New<ClientSuspensionBreakdownHandler>},
    {BuffId::DebuffRightSuspensionBreakdown, New<ClientSuspensionBreakdownHandler>},
    {BuffId::DebuffLeftWheelBreakdown, New<ClientDebuffWheelBreakdown>},
    {BuffId::DebuffRightWheelBreakdown, New<ClientDebuffWheelBreakdown>},
    {BuffId::DebuffGunbreakdown, New<ClientGunbreakdownBreakdownHandler>},
    {BuffId::DebuffEngineBreakdown, New<ClientEngineBreakdownHandler>},
    {BuffId::DebuffRotatorBreakdown, New<ClientRotatorBreakdownHandler>},
    {BuffId::DebuffDeviceBreakdown, New<ClientDeviceBreakdownHandler>},
    {BuffId::DebuffVibrate, New<ClientStunHandler>},
    {BuffId::DebuffInvisibility, New<ClientDebuffInvisibilityHandler>},
    {BuffId::DebuffFire, New<ClientFireHandler>},
    {BuffId::DebuffBloodLoss, New<ClientBloodLossHandler>},
    {BuffId::BuffIncrHealth, New<ClientBloodIncrHandler>},
    {BuffId::BuffResourceEffect, New<ClientModifyPropertiesHandler>},
    {BuffId::BuffBallisticComputer, New<ClientBallisticComputer>},
    {BuffId::BuffHesojinPropellant, New<ClientHesojinPropellant>},
    {BuffId::BuffEnhanceEngine, New<ClientEnhanceEngine>},
    {BuffId::BuffEnhanceFireControl, New<ClientEnhanceFireControl>},
    {BuffId::BuffRestoreHealth, New<ClientRestoreHealth>},
    {BuffId::BuffIncrLoadingSpeed, New<ClientIncrLoadingSpeed>},
    {BuffId::BuffSurplusPropellant, New<ClientSurplusPropellantHandler>},
    {BuffId::BuffUpdateInvisibility, New<ClientBuffUpdateInvisibilityHandler>},
    {BuffId::BuffEnhanceView, New<ClientBuffEnhanceViewHandler>},
    {BuffId::BuffIncrMainShellRangeDamage, New<ClientIncrMainShellRangeDamageHandler>},
    {BuffId::BuffSvrInvisibility, New<ClientBuffUpdateInvisibilityHandler>},
    {BuffId::DebuffLaserBlinding, New<ClientLaserBlindingHandler>},
    {BuffId::BuffCounterattack, New<ClientBuffCounterattackHandler>},
    {BuffId::BuffStableDriving, New<ClientBuffStableDrivingHandler>},
    {BuffId::BuffToTurnTo, New<ClientBuffToTurnToHandler>},
    {BuffId::BuffAttack, New<ClientBuffAttackHandler>},
    {BuffId::BuffAccuracy, New<ClientBuffAccuracyHandler>},
    {BuffId::BuffStaticAccuracy, New<ClientBuffAccuracyHandler>},
    {BuffId::BuffAccelerate, New<ClinetBuffAccelerateHandler>},
    {BuffId::BuffSlowDown, New<ClientSlowDownHandler>},
    {BuffId::BuffDrone, New<ClientBuffDroneHandler>},
    {BuffId::BuffChangeProperty, New<ClientModifyPropertiesHandler>},
    {BuffId::AirdropSpeed, New<ClientModifyPropertiesHandler>},
    {BuffId::AirdropBlood, New<ClientBloodIncrHandler>},
    {BuffId::DebufffModifyDamage, New<ClientModifyDamageHandler>},
};

// Lives as long as the program, so the address given to BuffHandler stays valid. One object is
// enough for all buffs, because it has no fields and gets the buff with each call.
ClientBuffPresenter presenter;

} // namespace

// Order matters: the client's own handlers go in first, and the second loop then fills the gaps
// from the rules' full table. DebuffFire, for example, gets ClientFireHandler in the first loop
// and is passed over in the second.
void ConfigManager::RegistBuffHandlers() {
    BuffHandler::SetPresenter(&presenter);
    // Handler is the row's factory function, so calling it here makes the object that is
    // registered. A new client handler takes effect by getting a row in the table; without one,
    // its buff falls to the loop below.
    for (const BuffIdAttribute& buff : kClientHandlers)
        BuffManager::Regist(buff.Id, buff.Handler());
    // The test for an existing handler keeps the plain rules from being registered over a client
    // handler.
    for (const BuffIdAttribute& buff : BuffIdAttribute::All())
        if (!BuffManager::GetHandler(buff.Id)) BuffManager::Regist(buff.Id, buff.Handler());
}

// Buffs have a handler for each id, but skills get by with two objects: one checks the conditions,
// the other carries out the effects, and their methods tell the kinds apart.
void ConfigManager::RegistSkillHandlers() {
    SkillManager::RegistConditionHandlers(MakePtr<ClientEffectCondHandler>());
    SkillManager::RegistEffectHandlers(MakePtr<ClientEffctHandler>());
}

} // namespace Client::Manager
