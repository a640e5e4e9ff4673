#pragma once

#include "rules/skills/EffectConditionHandler.h"

namespace Client::Battle {

// The conditions as the client checks them before it asks for a skill.
class ClientEffectCondHandler : public EffectConditionHandler {
public:
    // As in the rules, but a failure sets an error code.
    bool CheckCondition_1(Corvane::Ironvale::Common::BattlePlayer& player,
                          const EffectCondition& condition) override;
    // Whether the player's gun is being loaded.
    bool CheckCondition_9(Corvane::Ironvale::Common::BattlePlayer& player,
                          const EffectCondition& condition) override;
};

} // namespace Client::Battle

using Client::Battle::ClientEffectCondHandler;
