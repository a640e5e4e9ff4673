#pragma once

#include <cstdint>

#include "rules/buffs/BuffHandler.h"

namespace Corvane::Ironvale::Common {

// Changes the damage of a hit on the owner. Data: [value type, value].
class ModifyDamageHandler : public BuffHandler {
public:
    bool OnEffect(Buff& buff, std::int64_t now) override;
};

// Changes what a hit on the owner does to a module. Data: [module type, 0 for all, value type, value].
class BuffWaterProtectHandler : public BuffHandler {
public:
    bool OnEffect(Buff& buff, std::int64_t now) override;
};

// Nothing hurts the owner. At its start all debuffs end, but not the damage of the storm.
class BuffInvincibleHandler : public BuffHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
    bool OnEffect(Buff& buff, std::int64_t now) override;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BuffInvincibleHandler;
using Corvane::Ironvale::Common::BuffWaterProtectHandler;
using Corvane::Ironvale::Common::ModifyDamageHandler;
