/*
 * Holds the scene objects of the activity panel and gives narrow calls on them, so that tabs can
 * be made, scrolled and hidden without access to the scroll view itself.
 */
#pragma once

#include "engine/scene/Object.h"
#include "engine/ui/ScrollView.h"
#include "ui/framework/PanelPresenter.h"
#include "ui/season/activity/ActivityBtnController.h"

namespace Client::UI::Activity {

class ActivityUIPresenter : public PanelPresenter {
public:
    void ShowActivities(bool hasAny);
    void SetScrollable(bool isLong); // the tabs
    // Position 1 is the top of the list, where the first tab stands.
    void ShowFirstTab() { scrollRect->SetVerticalPosition(1); }
    Engine::Ref<ActivityBtnController> CreateButton();

    const Engine::Ref<Engine::Object>& ActivityParent() const { return activityParent; }

private:
    Engine::Ref<Engine::Object> btnParent; // of the tabs
    Engine::Ref<Engine::Object> btnObj;    // the template of a tab
    Engine::Ref<Engine::ScrollView> scrollRect;
    Engine::Ref<Engine::Object> activityParent; // of the pages
    Engine::Ref<Engine::Object> noActivityObj;
};

} // namespace Client::UI::Activity
