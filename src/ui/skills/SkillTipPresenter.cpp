/*
 * Fills the tip about one skill of a tank, from the background to the condition for unlocking it.
 * The texts come before the box, which is sized by the description's height.
 */
#include "ui/skills/SkillTipPresenter.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "rules/SkillManager.h"

namespace Client::UI::Garage {

void SkillTipPresenter::SetSkillTip(const UnlockableSkillInfo& skill, std::int32_t level,
                                    const Ptr<TankEntity>& tank, bool isBattlebox) {
    imgbg->SetSprite(isBattlebox ? sprBattlebox : sprGarageInfo);
    flowLight->SetActive(isBattlebox);
    ShowProperties(tank, skill.SkillId);
    // A skill that is still out of reach is described at the level that unlocks it: tank level 3
    // and skill level 5 give 5, tank level 8 gives 8.
    ShowSkill(*SkillManager::GetSkillPrototype(skill.SkillId), std::max(tank->Level(), skill.TankLevel));
    FitBox();

    const bool isOwned =
        std::ranges::any_of(tank->Skills(), [&](const auto& own) { return own.skill_id() == skill.SkillId; });
    skillIcon->SetData(skill, level, isOwned);
    objUnlockLevel->SetActive(!isOwned);
    if (!isOwned)
        unlockLevel->SetText(Engine::Format(Engine::Phrases::Get("L176-UnlockCondition"), skill.TankLevel));
    Engine::Rectangle::Need(*GetObject()).RebuildLayout();
}

// The name and the icon need their room, also beside a short text.
void SkillTipPresenter::FitBox() {
    constexpr float kWidth = 998, kLeast = 187, kLongText = 100, kBesides = 90;
    const float text = skillDescripe->PreferredHeight();
    // A text 150 high gives a box of 240, one of 100 or less gives 187.
    rectBg->SetSize({kWidth, text > kLongText ? text + kBesides : kLeast});
}

} // namespace Client::UI::Garage
