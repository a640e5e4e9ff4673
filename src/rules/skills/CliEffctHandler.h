#pragma once

#include <functional>
#include <unordered_map>

#include "data/records/skills/EffectPrototype.h"
#include "rules/skills/HitSides.h"

namespace Corvane::Ironvale::Common {

// True when the effect took place.
using OnEffectHandler = std::function<bool(BattlePlayer&, const Prototype::EffectParams&)>;

// The effects that the client has to do something for, named like their EffectType.
class CliEffctHandler : public HitSides {
public:
    using EffectParams = Prototype::EffectParams;

    virtual ~CliEffctHandler() = default;

    virtual bool LaunchSmokeBomb(BattlePlayer& player, const EffectParams& parameters) = 0;
    virtual bool LaunchWeapon(BattlePlayer& player, const EffectParams& parameters) = 0;
    virtual bool ImmediateLoading(BattlePlayer& player, const EffectParams& parameters) = 0;
    virtual bool ClientHandle(BattlePlayer& player, const EffectParams& parameters) = 0;
    virtual bool Sniper(BattlePlayer& player, const EffectParams& parameters) = 0;
    virtual bool ChangeMainWeapon(BattlePlayer& player, const EffectParams& parameters) = 0;

    // The result is good as long as the handler lives.
    virtual std::unordered_map<EffectType, OnEffectHandler> Operations();
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::CliEffctHandler;
using Corvane::Ironvale::Common::OnEffectHandler;
