#pragma once

#include "ui/framework/PanelController.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/web/WebActivityPresenter.h"
#include "ui/season/activity/web/WebViewFrame.h"

namespace Client::UI::Activity {

// An activity that is a web page. Its address carries the ids of the player and his server.
class WebActivityController : public PanelController<WebActivityPresenter, ActivityBase> {
public:
    void FlushUI(const Ptr<ActivityPrototype>& activityPrototype) override; // loads the page anew

private:
    Engine::Ref<WebViewFrame> webViewCtrl;
};

} // namespace Client::UI::Activity
