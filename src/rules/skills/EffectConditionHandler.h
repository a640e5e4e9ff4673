#pragma once

#include <cstdint>
#include <functional>
#include <unordered_map>

#include "data/records/skills/EffectPrototype.h"
#include "rules/skills/HitSides.h"

namespace Corvane::Ironvale::Common {

using OnEffectConditionHandler = std::function<bool(BattlePlayer&, const Prototype::EffectCondition&)>;

// What has to hold for an effect to act. X, Y and Z are the condition's numbers; "target" is 1 for the player
// himself, 2 for the other one of the hit; a shell type of 0 is any shell. A condition doesn't hold when the
// player, tank or packet that it asks about is missing.
class EffectConditionHandler : public HitSides {
public:
    using EffectCondition = Prototype::EffectCondition;

    virtual ~EffectConditionHandler() = default;

    // The error code of the last check that failed with one, for the player. Only the releases clear it.
    static inline std::uint16_t ErrCode = 0;

    virtual bool CheckCondition_1(BattlePlayer& player, const EffectCondition& condition); // X has buff Y
    virtual bool CheckCondition_2(BattlePlayer& player, const EffectCondition& condition); // X is broken
    // X has less than Y percent of its health.
    virtual bool CheckCondition_3(BattlePlayer& player, const EffectCondition& condition);
    // He hits with shell X; directly, if Y isn't 0.
    virtual bool CheckCondition_4(BattlePlayer& player, const EffectCondition& condition);
    // He is hit with shell X from no farther than Y, if that isn't 0.
    virtual bool CheckCondition_5(BattlePlayer& player, const EffectCondition& condition);
    virtual bool CheckCondition_6(BattlePlayer& player, const EffectCondition& condition); // X penetrates
    virtual bool CheckCondition_7(BattlePlayer& player, const EffectCondition& condition); // X penetrated him
    // He is hit, and it is one of every X hits; -1 for any.
    virtual bool CheckCondition_8(BattlePlayer& player, const EffectCondition& condition);
    virtual bool CheckCondition_9(BattlePlayer& player, const EffectCondition& condition); // client only
    // The hit, or else the buff of the release, takes all the health he has.
    virtual bool CheckCondition_10(BattlePlayer& player, const EffectCondition& condition);
    virtual bool CheckCondition_11(BattlePlayer& player, const EffectCondition& condition); // ramming
    // The hit damages module Y of X; any for 0.
    virtual bool CheckCondition_12(BattlePlayer& player, const EffectCondition& condition);
    // X is destroyed; with 3, anybody of his side; with 4, anybody of the others.
    virtual bool CheckCondition_13(BattlePlayer& player, const EffectCondition& condition);
    virtual bool CheckCondition_14(BattlePlayer& player, const EffectCondition& condition); // unused
    // He is hit on component X; any for 0.
    virtual bool CheckCondition_15(BattlePlayer& player, const EffectCondition& condition);
    // Player X (1 himself, else the other one) is spotted; with Y 0, he isn't.
    virtual bool CheckCondition_16(BattlePlayer& player, const EffectCondition& condition);

    // The result is good as long as the handler lives.
    std::unordered_map<EffectConditionType, OnEffectConditionHandler> Checks();
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::EffectConditionHandler;
using Corvane::Ironvale::Common::OnEffectConditionHandler;
