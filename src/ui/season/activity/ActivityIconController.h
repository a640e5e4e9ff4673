#pragma once

#include <functional>
#include <string>

#include "data/records/activities/ActivityRecords.h"
#include "proto/item.pb.h"
#include "session/player/season/ActivityData.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/season/activity/ActivityIconPresenter.h"

namespace Client::UI::Activity {

// The first reward of an activity's goal, and how far the player is with it. A cell of lists.
class ActivityIconController : public PanelController<ActivityIconPresenter, QRVListView::IUListItemView> {
public:
    using ClickIcon = std::function<void(const Engine::Ref<ActivityIconController>& icon)>;

    // The goal must have a reward.
    void FlushActivityIcon(const Ptr<ActivityTaskPrototype>& task, const std::string& title, ClickIcon func);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    Activity::ActivityState ActivityState() const { return activityState; }
    const Pb::PlayerItem& PlayerItem() const { return playerItem; }
    const Ptr<ActivityTaskPrototype>& ActivityTask() const { return activityTask; }

private:
    ClickIcon backFunc;
    Activity::ActivityState activityState = Activity::ActivityState::None;
    Pb::PlayerItem playerItem;
    Ptr<ActivityTaskPrototype> activityTask;
};

} // namespace Client::UI::Activity
