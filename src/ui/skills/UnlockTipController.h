#pragma once

#include "ui/framework/PanelController.h"
#include "ui/skills/UnlockTipPresenter.h"

namespace Client::UI::Garage {

// Announces a new skill of a tank or of a crew member. Each call makes a panel, which the player closes.
class UnlockTipController : public PanelController<UnlockTipPresenter> {
public:
    static void ShowSkillTips(const UnlockableSkillInfo& skill, const Ptr<TankEntity>& tank);
    static void ShowCrewTip(const CrewPrototype& crew, std::int32_t level);

private:
    static Engine::Ref<UnlockTipPresenter> Create(); // none without its layout
};

} // namespace Client::UI::Garage
