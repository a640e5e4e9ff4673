/*
 * Binds the survival panel to its two sources: FlushModelData counts the sides itself, and
 * FlushAlivePlayer takes a finished number from the first argument of its notification.
 */
#pragma once

#include "ui/battle/modes/ModeBase.h"
#include "ui/battle/modes/SurvivalModePresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

// Shows how many tanks or teams are left.
class SurvivalModeController : public PanelController<SurvivalModePresenter, ModeBase> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string&, Arguments&) override {}
    void FlushModelData() override;

private:
    void FlushAlivePlayer(Arguments& args) { Presenter().SetTankNum(args.at(0).As<std::int32_t>()); }
};

} // namespace Client::UI::Battle
