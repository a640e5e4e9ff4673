/*
 * Draws a skill's icon, tinted by its kind, with a lock over it until it is unlocked.
 */
#include "ui/skills/SkillItemPresenter.h"

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "rules/SkillManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/skills/SkillColors.h"

namespace Client::UI::SkillItem {

void SkillItemPresenter::SetSkillIcon(const UnlockableSkillInfo& skill, bool unlocked) {
    objLock->SetActive(!unlocked);
    // A cell can be filled again for another skill, so a mark left from the earlier one goes.
    SetSelect(false);
    // The id must have a record, as it is read right away.
    const Ptr<SkillPrototype> record = SkillManager::GetSkillPrototype(skill.SkillId);
    imgIcon->SetImageScale(ClientUtil::GetSprite("skill", record->Icon));
    imgIcon->Picture().SetColor(SkillColors::Of(*record).color);
}

void SkillItemPresenter::SetSelect(bool selected) { objSelect->SetActive(selected); }

bool SkillItemPresenter::SelectIsActive() const { return objSelect->IsActive(); }

} // namespace Client::UI::SkillItem
