/*
 * Picks the data of a skill's level, derives the skill's colour and builds its text keys from its
 * id.
 */
#include "data/records/skills/SkillPrototype.h"

#include "engine/core/Format.h"

namespace Corvane::Ironvale::Common::Prototype {

Ptr<SkillEffect> SkillPrototype::GetLevelEffect(std::int32_t level) const {
    // Compares Level instead of using it as an index, so the table may leave out levels.
    for (const Ptr<SkillEffect>& effect : LevelEffects)
        if (effect->Level == level) return effect;
    return LevelEffects.at(0);
}

SkillColor SkillPrototype::GetSkillColor() const {
    if (Type != SkillType::Active) return SkillColor::White;
    // The first entry decides for all levels: an anger of 0 gives Blue, 50 Yellow and -1 White.
    const std::int32_t anger = LevelEffects.at(0)->Anger;
    return anger == 0 ? SkillColor::Blue : anger > 0 ? SkillColor::Yellow : SkillColor::White;
}

std::string SkillPrototype::I18NDes() const { return Engine::Format("Skill_Des_{0}", Id); }

std::string SkillPrototype::I18NReleasedTips() const { return Engine::Format("Skill_Tips_{0}", Id); }

} // namespace Corvane::Ironvale::Common::Prototype
