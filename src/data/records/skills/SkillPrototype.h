#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/skills/EffectTypes.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common::Prototype {

// One level of a skill.
struct SkillEffect {
    std::int32_t Level = 0;
    std::int32_t UsageTimes = 0; // -1 for no limit
    std::int32_t CdTime = 0;     // ms
    std::int32_t Anger = 0;      // needed and used up by a release
    float ModifyCombatPower = 0; // share of the tank's combat power that the skill adds
    std::vector<std::int32_t> EffectIds;
    std::vector<std::string> I18nDescParams; // fill the placeholders of the description
    std::int32_t Rebirth = 0;                // not 0: can be used once a life
};

struct SkillPrototype {
    // The first level when there is none with this number. Throws std::out_of_range for a skill without
    // levels.
    Ptr<SkillEffect> GetLevelEffect(std::int32_t level) const;
    SkillColor GetSkillColor() const;
    std::string I18NDes() const;          // key of the description
    std::string I18NReleasedTips() const; // key of the text at a release

    std::int32_t Id = 0;
    std::int32_t Order = 0;
    std::int32_t TipsOrder = 0;
    std::string Name;
    std::string I18NName;
    std::string Sound;
    std::string Icon;
    SkillType Type{};
    SkillReleaseType ReleaseType{};
    std::int32_t Quality = 0;
    std::vector<Ptr<SkillEffect>> LevelEffects; // in the order of the table
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::SkillEffect;
using Corvane::Ironvale::Common::Prototype::SkillPrototype;
