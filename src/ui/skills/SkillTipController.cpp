/*
 * Creates a skill tip under a parent and remembers it as the latest.
 */
#include "ui/skills/SkillTipController.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Garage {

Engine::Ref<SkillTipController> SkillTipController::skillTipInfo;

Engine::Ref<SkillTipController>
SkillTipController::ShowSkillTipInfo(const Engine::Ref<Engine::Object>& parent) {
    const Engine::Ref<Engine::Object> tip = ClientUtil::Create("UI/Garage/SkillTip", parent);
    // If none can be made, the reference to the earlier one is cleared too.
    return skillTipInfo = tip ? tip->Get<SkillTipController>() : nullptr;
}

} // namespace Client::UI::Garage
