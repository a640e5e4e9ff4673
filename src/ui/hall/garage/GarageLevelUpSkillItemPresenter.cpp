/*
 * Writes one skill's entry: its title, its description and its lines of details. The three methods
 * don't depend on each other's order.
 */
#include "ui/hall/garage/GarageLevelUpSkillItemPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/skills/SkillColors.h"

namespace Client::UI::Garage {

void GarageLevelUpSkillItemPresenter::ShowTitle(const std::string& title, bool isNew) {
    skillTitle->SetText(title);
    // Both sprites must be there, as either index may be asked for.
    if (titleSpr.size() > 1) skillTitleBg->SetSprite(titleSpr[isNew ? 1 : 0]);
}

void GarageLevelUpSkillItemPresenter::ShowSkill(const SkillPrototype& skill, std::int32_t level) {
    const ConfigManager& tables = *ConfigManager::Instance();
    skillName->SetText(tables.GetLocalization(skill.I18NName));
    skillDes->SetText(tables.GetSkillLevelDesc(skill, level));
    const SkillColors& kind = SkillColors::Of(skill);
    skillType->SetText(Engine::Phrases::Get(kind.labelKey));
    skillType->SetColor(kind.color);
    icon->SetImageScale(ClientUtil::GetSprite("skill", skill.Icon));
    icon->Picture().SetColor(kind.color);
    // Colours count from 1 and sprites from 0, so colour 1 takes sprite 0. A colour of 0 wraps
    // round to the largest size_t, fails the check and leaves the sprite alone.
    const auto color = static_cast<std::size_t>(skill.GetSkillColor()) - 1;
    if (color < sprTypeBg.size()) skillTypeBg->SetSprite(sprTypeBg[color]);
}

void GarageLevelUpSkillItemPresenter::SetJasonInfo(const std::vector<UISkillDes>& details) {
    // Runs over the lines, not the details: with six lines, two details hide four lines, and eight
    // details lose the last two.
    for (std::size_t i = 0; i < objDetail.size(); ++i) {
        const bool shown = i < details.size();
        objDetail[i]->SetActive(shown);
        if (!shown) continue;
        txtDetailName[i]->SetText(details[i].TrueName);
        txtDetailValue[i]->SetText(details[i].FullValue);
    }
}

} // namespace Client::UI::Garage
