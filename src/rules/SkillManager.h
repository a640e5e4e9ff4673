#pragma once

#include <cstdint>

#include "rules/records/EffectPrototype.h"
#include "rules/records/SkillPrototype.h"

namespace Corvane::Ironvale::Common {

class SkillManager {
public:
    // Records of the battle tables; none when there is no such id, which for a skill is logged.
    static Ptr<Prototype::SkillPrototype> GetSkillPrototype(std::int32_t skillId);
    static Ptr<Prototype::EffectPrototype> GetEffectPrototype(std::int32_t effectId);
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::SkillManager;
