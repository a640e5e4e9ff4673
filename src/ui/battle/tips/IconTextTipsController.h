#pragma once

#include "ui/battle/tips/BaseBattleTips.h"
#include "ui/battle/tips/IconTextTipsPresenter.h"
#include "ui/framework/IController.h"

namespace Client::UI::Battle {

// A notice about a lock, a buff or a skill: a sign beside its text.
class IconTextTipsController : public BaseBattleTips, public IController {
public:
    void ShowTips(const Ptr<BattleTipsManager::TipData>& tip, EndAction atEnd, eSeatType place,
                  std::int32_t times) override;
    void HideTips() override;
    void OnTimeEnd() { HideTips(); }
    void ProcessUserInput(const std::string&, Arguments&) override {}

protected:
    void OnCreate() override;

private:
    Engine::Ref<IconTextTipsPresenter> presenter;
};

} // namespace Client::UI::Battle
