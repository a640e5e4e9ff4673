/*
 * Fills the panel that announces a new skill, in a form for tanks and one for crew members. Both
 * forms first switch the parts of the layout and then fill those they need. The tank's form relies
 * on the shared skill texts, while the crew's sets its own and adds a row for each figure.
 */
#include "ui/skills/UnlockTipPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "rules/SkillManager.h"
#include "ui/hall/crew/CrewLevel.h"
#include "ui/helpers/ClientUtil.h"

using Client::UI::Crew::PropertyIconController;
using Engine::Phrases;

namespace Client::UI::Garage {

// Sets each of these parts for either form, so the result doesn't depend on what was shown before.
void UnlockTipPresenter::ShowParts(bool isCrew) {
    txtTitle->SetText(Phrases::Get(isCrew ? "L679-CrewUnlockSkill" : "L680-UnlockSkill"));
    objSkillImg->SetActive(!isCrew);
    objAdd->SetActive(!isCrew);
    txtType->GetObject()->SetActive(!isCrew);
    imgTypeBg->GetObject()->SetActive(!isCrew);
    imgCrew->GetObject()->SetActive(isCrew);
    imgskill->GetObject()->SetActive(isCrew);
}

void UnlockTipPresenter::ShowSkillTips(const UnlockableSkillInfo& skill, const Ptr<TankEntity>& tank) {
    ShowParts(false);
    ShowProperties(tank, skill.SkillId);
    ShowSkill(*SkillManager::GetSkillPrototype(skill.SkillId), tank->Level());
    // The 1 is just the level that a tap on the icon passes on; the description above uses the
    // tank's level.
    skillIcon->SetData(skill, 1, true);
}

void UnlockTipPresenter::ShowCrewTip(const CrewPrototype& crew, std::int32_t level) {
    ShowParts(true);
    imgCrew->SetSprite(ClientUtil::GetSprite("crew", crew.Icon));
    imgCrew->SetNativeSize();

    const ConfigManager& tables = *ConfigManager::Instance();
    // Item2 is the level for the skill's description. If it is 0, the crew member's level is used
    // instead: 0 at crew level 6 gives 6, while 2 gives 2.
    const Crew::CrewLevel gained(crew, level);
    const Ptr<SkillPrototype> skill = SkillManager::GetSkillPrototype(Crew::CrewSkill(crew).id);
    skillName->SetText(tables.GetLocalization(skill->I18NName));
    // The skill rises more slowly than the crew member.
    skillDescripe->SetText(
        tables.GetSkillLevelDesc(*skill, gained.skill.Item2 != 0 ? gained.skill.Item2 : level));
    imgskill->SetImageScale(ClientUtil::GetSprite("skill", skill->Icon));
    ShowCrewProperties(gained.figures);
}

// Adds rows where they run short but hides none, so it counts on a panel being filled once.
void UnlockTipPresenter::ShowCrewProperties(const std::vector<UISkillDes>& figures) {
    for (std::size_t i = 0; i < figures.size(); ++i) {
        if (i == skillProtList.size())
            skillProtList.push_back(
                Engine::Instantiate(propertyObj->GetObject(), propertyObj->GetObject()->Parent())
                    ->Get<PropertyIconController>());
        skillProtList[i]->GetObject()->SetActive(true);
        skillProtList[i]->FlushPropertyUISkillDes(figures[i]);
    }
}

void UnlockTipPresenter::CloseTip() { GetObject()->Destroy(); }

} // namespace Client::UI::Garage
