/*
 * Prepares one skill's entry on the level-up panel. A skill that the tank has and one that it is
 * about to get differ in title and level, then both go through Show.
 */
#include "ui/hall/garage/GarageLevelUpSkillItemController.h"

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "rules/SkillManager.h"

using Engine::Format;
using Engine::Phrases;

namespace Client::UI::Garage {

// The title contains the object's name, so the object must be named before this call.
void GarageLevelUpSkillItemController::SetInfo(const Pb::TankSkill& skill,
                                               const std::vector<UISkillDes>& details) {
    Presenter().ShowTitle(Format(Phrases::Get("L526-SkillIndex"), GetObject()->Name()), false);
    Show(skill.skill_id(), skill.level(), details);
}

void GarageLevelUpSkillItemController::SetPreLockSkllInfo(const UnlockableSkillInfo& skill,
                                                          const std::vector<UISkillDes>& details) {
    Presenter().ShowTitle(Format(Phrases::Get("L525-LockTankSkillLevel"), skill.TankLevel), true);
    Show(skill.SkillId, skill.TankLevel, details); // skills follow the tank's level
}

void GarageLevelUpSkillItemController::Show(std::int32_t skillId, std::int32_t level,
                                            const std::vector<UISkillDes>& details) {
    // The details don't depend on the prototype, so they are written even if the lookup below
    // finds none.
    Presenter().SetJasonInfo(details);
    if (const Ptr<SkillPrototype> skill = SkillManager::GetSkillPrototype(skillId))
        Presenter().ShowSkill(*skill, level);
}

} // namespace Client::UI::Garage
