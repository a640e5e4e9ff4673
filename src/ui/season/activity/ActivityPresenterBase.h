#pragma once

#include <cstdint>

#include "ui/framework/PanelPresenter.h"
#include "ui/season/activity/ActivityTopController.h"

namespace Client::UI::Activity {

// Base of the presenters of activities' pages.
class ActivityPresenterBase : public PanelPresenter {
public:
    // Fills the page's header, if there is one, with the activity's dates or only its start.
    void FlushActivityTime(const Ptr<ActivityPrototype>& activityProt);
    void FlushActivityStartTime(const Ptr<ActivityPrototype>& activityProt);
    static std::int64_t GetActivityStartAt(const Ptr<ActivityPrototype>& activityPrototype);

protected:
    Engine::Ref<ActivityTopController> topCtrl;
};

} // namespace Client::UI::Activity
