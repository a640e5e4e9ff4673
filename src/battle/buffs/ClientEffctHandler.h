#pragma once

#include "rules/skills/CliEffctHandler.h"

namespace Client::Battle {

using Corvane::Ironvale::Common::BattlePlayer;

// What the client does when the battle server reports a released skill. An effect's first number is the
// weapon, or the seconds by which it shortens a reload; Sniper's numbers are a change of the gun's spread.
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
