#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "data/config/RecordLists.h"
#include "data/records/activities/ActivityRecords.h"
#include "ui/framework/PanelScript.h"
#include "ui/framework/lists/IUListView.h"

namespace Client::UI::Activity {

// Base of every activity's page: `class GrowthFundController : public PanelController<GrowthFundPresenter,
// ActivityBase>`. The panel of the activities and the pop-ups after the login host it.
class ActivityBase : public PanelScript {
public:
    using JumpAction =
        std::function<void(const Ptr<ActivityPrototype>& activity, const Engine::Ref<ActivityBase>& page)>;

    // Creates the page with the layout UI/Activity/NAME. Services and tables give the name; one without a
    // page is logged and gives none.
    static Engine::Ref<ActivityBase> CreatePage(const std::string& name,
                                                const Engine::Ref<Engine::Object>& parent);

    // Called whenever the panel shows the page, and after changes. Overrides call this one first, then draw.
    virtual void FlushUI(const Ptr<ActivityPrototype>& activityPrototype);
    // Does the same for a page in a pop-up.
    virtual void PopUpFlushUI(const Ptr<ActivityPrototype>& activityPrototype);
    virtual void OpenResizeBackground() {} // called after PopUpFlushUI

    void RegistJumpFunc(JumpAction action) { JumpFunc = std::move(action); }
    const Ptr<ActivityPrototype>& Activity() const { return activity; }

protected:
    // Fills the list with rows, in the order of SortActivityTasks. The rows claim their rewards themselves.
    void CreateAccumulateRechargeIcon(const Ptr<ActivityPrototype>& activityProt);
    void CreateAccumulateRechargeIcon(RecordList<ActivityTaskPrototype> activityTasks);
    // Tasks with a reward to claim come first, claimed ones last.
    static void SortActivityTasks(RecordList<ActivityTaskPrototype>& activityTasks, std::int32_t activityId);
    // The number of today, by the server's calendar; the first day is 1.
    static std::int32_t GetDayOfActivity(std::int64_t startAt);

    Engine::Ref<QRVListView::IUListView> listView; // only pages with tasks have one
    Ptr<ActivityPrototype> activity;
    JumpAction JumpFunc;

private:
    static std::int32_t GetTaskOrder(const ActivityTaskPrototype& task, std::int32_t activityId);
    void OnItemFlush(const Engine::Ref<QRVListView::IUListItemView>& item, const Value& data);
    void OnGetAwardClick(const Ptr<ActivityTaskPrototype>& task);
};

} // namespace Client::UI::Activity
