/*
 * Passes calls for the page's header on to the header's controller, and does nothing when the page
 * has none.
 */
#include "ui/season/activity/ActivityPresenterBase.h"

namespace Client::UI::Activity {

void ActivityPresenterBase::FlushActivityTime(const Ptr<ActivityPrototype>& activityProt) {
    if (topCtrl) topCtrl->FlushActivityTime(activityProt);
}

void ActivityPresenterBase::FlushActivityStartTime(const Ptr<ActivityPrototype>& activityProt) {
    if (topCtrl) topCtrl->FlushActivityStartTime(activityProt);
}

// Static, so the start can be had for pages without a header.
std::int64_t ActivityPresenterBase::GetActivityStartAt(const Ptr<ActivityPrototype>& activityPrototype) {
    return ActivityTopController::GetActivityStartAt(activityPrototype);
}

} // namespace Client::UI::Activity
