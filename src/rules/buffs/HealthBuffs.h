#pragma once

#include <cstdint>

#include "rules/buffs/BuffHandler.h"

namespace Corvane::Ironvale::Common {

// Takes health every period. Data: [health, period in ms].
class DebuffFireHandler : public BuffHandler {
public:
    void OnUpdate(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class BloodLossHandler : public DebuffFireHandler {
public:
    void OnEnd(Buff& buff, std::int64_t now) override;
};

// Gives health every period. Data: [0 for a share of the initial health, else a number, amount, ms a period].
class IncrHealthHandler : public BuffHandler {
public:
    void OnUpdate(Buff& buff, std::int64_t now) override;
    // What the buff gives in one period; 0 for one with too little data.
    static std::int32_t ChangeHealth(const Buff& buff);
};

class RestoreHealthHandler : public IncrHealthHandler {};

// Gives anger at every update, as long as the owner has a living drone. Data: [anger, period in ms].
class BuffDroneHandler : public BuffHandler {
public:
    void OnUpdate(Buff& buff, std::int64_t now) override;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BloodLossHandler;
using Corvane::Ironvale::Common::BuffDroneHandler;
using Corvane::Ironvale::Common::DebuffFireHandler;
using Corvane::Ironvale::Common::IncrHealthHandler;
using Corvane::Ironvale::Common::RestoreHealthHandler;
