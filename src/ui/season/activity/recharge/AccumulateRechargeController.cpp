/*
 * Refreshes the page in three steps: the base's own part, the activity's time, and then the reward
 * icons.
 */
#include "ui/season/activity/recharge/AccumulateRechargeController.h"

namespace Client::UI::Activity {

void AccumulateRechargeController::FlushUI(const Ptr<ActivityPrototype>& activityPrototype) {
    ActivityBase::FlushUI(activityPrototype);
    Presenter().FlushActivityTime(activityPrototype);
    CreateAccumulateRechargeIcon(activityPrototype);
}

} // namespace Client::UI::Activity
