/*
 * Fills the texts that the skill tips share, and a row for each property that the tank's upgrade
 * text gives for the skill. The rows are a pool that grows by copies of a template; spare ones are
 * hidden.
 */
#include "ui/skills/SkillTextPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/Text.h"
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/skills/SkillColors.h"

using Engine::Object;
using Engine::Ref;

namespace Client::UI::Garage {

void SkillTextPresenter::ShowSkill(const SkillPrototype& skill, std::int32_t level) {
    const ConfigManager& tables = *ConfigManager::Instance();
    skillName->SetText(tables.GetLocalization(skill.I18NName));
    std::string text = tables.GetSkillLevelDesc(skill, skill.GetLevelEffect(level)->Level);
    std::erase(text, '\\');
    skillDescripe->SetText(text);

    const SkillColors& kind = SkillColors::Of(skill);
    // The enum counts from 1 here and the list from 0, so value 1 takes the first sprite. A value
    // of 0 would wrap to a huge index, and at() would throw.
    imgTypeBg->SetSprite(sprTypeBg.at(static_cast<std::size_t>(skill.GetSkillColor()) - 1));
    txtType->SetText(Engine::Phrases::Get(kind.labelKey));
    txtType->SetColor(kind.color);
}

void SkillTextPresenter::ShowProperties(const Ptr<TankEntity>& tank, std::int32_t skillId) {
    myTankEntity = tank;
    const auto skills = ClientUtil::GetSkillDic(
        ConfigManager::Instance()->GetLocalization(tank->CurrentSubTankPrototype()->I18NUpgrade));
    if (!skills) return;
    for (const Ref<Object>& row : ListProperty)
        row->SetActive(false);
    // Comes after the rows are hidden, so a skill without properties shows none of an earlier
    // skill's.
    const auto found = skills->Find(skillId);
    if (!found) return; // some skills have none, such as a smoke screen
    for (std::size_t i = 0; i < found->size(); ++i) {
        // With 2 rows and 3 entries, the third step copies the template and names the copy "3".
        if (i == ListProperty.size()) {
            ListProperty.push_back(Engine::Instantiate(infoItem, infoItem->Parent()));
            ListProperty[i]->SetName(std::to_string(i + 1));
        }
        const Ref<Object>& row = ListProperty[i];
        row->SetActive(true);
        row->Descendant("name")->Get<Engine::Text>()->SetText((*found)[i].TrueName);
        row->Descendant("value")->Get<Engine::Text>()->SetText((*found)[i].KeyValue);
    }
}

} // namespace Client::UI::Garage
