#pragma once

#include "rules/skills/CliEffctHandler.h"

namespace Client::Battle {

using Corvane::Ironvale::Common::BattlePlayer;

// What the client does when the battle server reports a released skill. The weapon is the first number of an
// effect; loading has seconds less there, and Sniper a change of the main gun's spread, type and value.
class ClientEffctHandler : public CliEffctHandler {
public:
    bool LaunchSmokeBomb(BattlePlayer& player, const EffectParams& parameters) override;
    bool LaunchWeapon(BattlePlayer& player, const EffectParams& parameters) override;
    bool ImmediateLoading(BattlePlayer& player, const EffectParams& parameters) override;
    bool ClientHandle(BattlePlayer& player, const EffectParams& parameters) override;
    bool Sniper(BattlePlayer& player, const EffectParams& parameters) override;
    bool ChangeMainWeapon(BattlePlayer& player, const EffectParams& parameters) override;
};

} // namespace Client::Battle

using Client::Battle::ClientEffctHandler;
