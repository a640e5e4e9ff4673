/*
 * Makes a new panel for each announcement, passes the data straight to its presenter and keeps no
 * reference to it.
 */
#include "ui/skills/UnlockTipController.h"

#include "ui/helpers/ClientUtil.h"

using Engine::Ref;

namespace Client::UI::Garage {

// Gives null if the panel can't be made; both callers test for that and then drop the announcement
// without a message.
Ref<UnlockTipPresenter> UnlockTipController::Create() {
    const Ref<Engine::Object> panel = ClientUtil::CreateUIPanel("UI/Garage/UnlockSkillTip");
    return panel ? panel->Get<UnlockTipPresenter>() : nullptr;
}

void UnlockTipController::ShowSkillTips(const UnlockableSkillInfo& skill, const Ptr<TankEntity>& tank) {
    if (const Ref<UnlockTipPresenter> tip = Create()) tip->ShowSkillTips(skill, tank);
}

void UnlockTipController::ShowCrewTip(const CrewPrototype& crew, std::int32_t level) {
    if (const Ref<UnlockTipPresenter> tip = Create()) tip->ShowCrewTip(crew, level);
}

} // namespace Client::UI::Garage
