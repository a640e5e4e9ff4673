/*
 * Holds the optional background image of a web activity's panel and fills it from the activity's
 * prototype.
 */
#pragma once

#include "engine/ui/Image.h"
#include "ui/season/activity/ActivityPresenterBase.h"

namespace Client::UI::Activity {

class WebActivityPresenter : public ActivityPresenterBase {
public:
    void SetActivityBgImg(const ActivityPrototype& activity);

private:
    Engine::Ref<Engine::Image> bgImg; // may be none
};

} // namespace Client::UI::Activity
