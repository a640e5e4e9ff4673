#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/skills/EffectTypes.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common::Prototype {

struct EffectParams {
    // Throw std::out_of_range for a number that isn't there.
    float X() const { return Params.at(0); }
    float Y() const { return Params.at(1); }
    float Z() const { return Params.at(2); }
    float S() const { return Params.at(3); }
    float P() const { return Params.at(4); }

    std::vector<float> Params;
    EffectTarget BuffTarget{};              // of AddBuff only
    std::vector<std::int64_t> TargetParams; // set for one release, then cleared
    std::vector<double> DParams; // the same numbers, exact enough for ids; one with a decimal point is 0
};

struct EffectCondition {
    std::int32_t X() const { return Params.at(0); } // throws std::out_of_range
    std::int32_t Y() const { return Params.size() > 1 ? Params[1] : 0; }
    std::int32_t Z() const { return Params.size() > 2 ? Params[2] : 0; }

    EffectConditionType Type{};
    std::vector<std::int32_t> Params;
    std::vector<std::int64_t> TargetParams; // set for one release, then cleared
};

struct EffectPrototype {
    std::int32_t Id = 0;
    EffectType Type{};
    std::vector<EffectCondition> Conditions; // all have to hold
    EffectParams Parameters;
    float Probability = 0; // percent
    Common::EffectPos EffectPos{};
    std::string Effect; // name of what is seen
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::EffectCondition;
using Corvane::Ironvale::Common::Prototype::EffectParams;
using Corvane::Ironvale::Common::Prototype::EffectPrototype;
