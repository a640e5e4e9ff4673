/*
 * Builds the table that leads from an effect type to the method for it.
 */
#include "rules/skills/CliEffctHandler.h"

namespace Corvane::Ironvale::Common {

std::unordered_map<EffectType, OnEffectHandler> CliEffctHandler::Operations() {
    // Wraps a method pointer and this handler into one callable. The methods are virtual, so a
    // call through the pointer reaches the override of the derived class.
    const auto bind = [this](bool (CliEffctHandler::*operation)(BattlePlayer&, const EffectParams&)) {
        return [this, operation](BattlePlayer& player, const EffectParams& parameters) {
            return (this->*operation)(player, parameters);
        };
    };
    // A derived class can extend this map, as EffctHandler does.
    return {
        {EffectType::LaunchWeapon, bind(&CliEffctHandler::LaunchWeapon)},
        {EffectType::LaunchSmokeBomb, bind(&CliEffctHandler::LaunchSmokeBomb)},
        {EffectType::ImmediateLoading, bind(&CliEffctHandler::ImmediateLoading)},
        {EffectType::ClientHandle, bind(&CliEffctHandler::ClientHandle)},
        {EffectType::Sniper, bind(&CliEffctHandler::Sniper)},
        {EffectType::ChangeMainWeapon, bind(&CliEffctHandler::ChangeMainWeapon)},
    };
}

} // namespace Corvane::Ironvale::Common
