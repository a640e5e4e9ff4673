#pragma once

#include "ui/framework/PanelController.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/recharge/AccumulateRechargePresenter.h"

namespace Client::UI::Activity {

// Rewards for how much was done in all, as a list.
class AccumulateRechargeController : public PanelController<AccumulateRechargePresenter, ActivityBase> {
public:
    void FlushUI(const Ptr<ActivityPrototype>& activityPrototype) override;
};

} // namespace Client::UI::Activity
