/*
 * Connects the notifications about the two bases with their presenter, and acts as a ModeBase so
 * that the mode's time can be passed to it.
 */
#pragma once

#include "ui/battle/modes/BaseModePresenter.h"
#include "ui/battle/modes/ModeBase.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

// Shows how much is left of both sides' bases.
class BaseModeController : public PanelController<BaseModePresenter, ModeBase> {
public:
    void Initialize() override;
    // Empty because the presenter sends no commands.
    void ProcessUserInput(const std::string&, Arguments&) override {}
    void FlushModeDownTime(std::int64_t end) override;

private:
    void InitBaseMaxHp(Arguments& args);
    void FlushBaseModeHp(Arguments& args);
    void FlushBaseModeProgress(Arguments& args);
    void OpenBaseProtectionCover(Arguments& args);
};

} // namespace Client::UI::Battle
