/*
 * Declares a list row that shows a task and reports a claim through a callback. The flush must
 * come first, since it supplies the task and the callback that a click uses.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/records/activities/ActivityRecords.h"
#include "engine/core/Math.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "proto/item.pb.h"
#include "ui/framework/lists/IUListItemView.h"
#include "ui/season/activity/ActivityBaseIconController.h"

namespace Client::UI::Activity {

// A task of an activity with its rewards, as a row of a list.
class AccumulateRechargeIconController : public QRVListView::IUListItemView {
public:
    using ClaimTask = std::function<void(const Ptr<ActivityTaskPrototype>& task)>;

    // The claim callback is stored and runs at a later click, so what it captures must live as
    // long as the row can be clicked.
    void FlushAccumulateRechargeIcon(const Ptr<ActivityTaskPrototype>& task, ClaimTask claim,
                                     std::int32_t activityId);
    void OnGetAwardClick();
    void OnItemClick(const Pb::PlayerItem& item, const Engine::Vector3& position);

private:
    Engine::Ref<Engine::Text> desTxt, processTxt;
    Engine::Ref<Engine::Image> processImg;
    Engine::Ref<Engine::Object> getAwardObj, allReadyGetObj, notFinishObj; // one of them is shown
    Engine::Ref<Engine::Object> iconParent;
    // Empty until the first flush; a click before that does nothing.
    ClaimTask backFunc;
    Ptr<ActivityTaskPrototype> activityTask;
    std::vector<Engine::Ref<ActivityBaseIconController>> activityBaseIcons;
};

} // namespace Client::UI::Activity
