#pragma once

#include <string>

#include "ui/framework/PanelController.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/fund/GrowthFundPresenter.h"

namespace Client::UI::Activity {

// Is bought once a round, and then pays for the player's levels.
class GrowthFundController : public PanelController<GrowthFundPresenter, ActivityBase> {
public:
    void FlushUI(const Ptr<ActivityPrototype>& activityPrototype) override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;
};

} // namespace Client::UI::Activity
