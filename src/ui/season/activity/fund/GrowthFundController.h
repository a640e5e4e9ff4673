#pragma once

#include <string>

#include "ui/framework/PanelController.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/fund/GrowthFundPresenter.h"

namespace Client::UI::Activity {

// A fund that the player buys once a round, and that then pays rewards for his levels.
class GrowthFundController : public PanelController<GrowthFundPresenter, ActivityBase> {
public:
    void FlushUI(const Ptr<ActivityPrototype>& activityPrototype) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;
};

} // namespace Client::UI::Activity
