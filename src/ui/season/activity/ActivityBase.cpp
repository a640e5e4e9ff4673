/*
 * Creates activity pages by name and runs the task list that some of them carry. FlushUI stores
 * the activity; the list is then sorted by the player's progress, and each row gets its task and a
 * callback that leads back here to request the reward through ServiceUtil. Sorting, rows and
 * claims all read the stored activity's Id, so FlushUI or PopUpFlushUI has to run before the list
 * is filled.
 */
#include "ui/season/activity/ActivityBase.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/scene/Object.h"
#include "foundation/timing/Date.h"
#include "session/player/PlayerData.h"
#include "session/player/season/ActivityData.h"
#include "session/service/ServiceUtil.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/helpers/NamedTemplate.h"
#include "ui/season/activity/AccumulateRechargeIconController.h"

using Assets::Scripts::Service::ServiceUtil;
using Engine::Ref;

namespace Client::UI::Activity {

Ref<ActivityBase> ActivityBase::CreatePage(const std::string& name, const Ref<Engine::Object>& parent) {
    const std::string path = TemplateIn("UI/Activity/", name);
    if (path.empty()) {
        Engine::EngineLog::Error("No activity has the page {0}", name);
        return nullptr;
    }
    const Ref<Engine::Object> made = ClientUtil::Create(path, parent);
    const Ref<ActivityBase> page = made->Get<ActivityBase>();
    // The layout exists by now, so one without an ActivityBase component is destroyed again, and
    // the caller gets null.
    if (!page) {
        Engine::EngineLog::Error("{0} is no page of an activity", path);
        made->Destroy();
    }
    return page;
}

void ActivityBase::FlushUI(const Ptr<ActivityPrototype>& activityPrototype) { activity = activityPrototype; }

void ActivityBase::PopUpFlushUI(const Ptr<ActivityPrototype>& activityPrototype) {
    activity = activityPrototype;
}

// --- tasks

void ActivityBase::CreateAccumulateRechargeIcon(const Ptr<ActivityPrototype>& activityProt) {
    CreateAccumulateRechargeIcon(
        ConfigManager::Instance()->ActivityConfigMgr->GetActivityTaskByAId(activityProt->Id));
}

void ActivityBase::CreateAccumulateRechargeIcon(RecordList<ActivityTaskPrototype> activityTasks) {
    SortActivityTasks(activityTasks, activity->Id);
    listView->SetData(QRVListView::MakeListData(activityTasks),
                      [this](const auto& item, const Value& data) { OnItemFlush(item, data); });
}

void ActivityBase::SortActivityTasks(RecordList<ActivityTaskPrototype>& activityTasks,
                                     std::int32_t activityId) {
    // Stable, so tasks with equal keys keep the order they came in.
    std::ranges::stable_sort(activityTasks, {},
                             [&](const auto& task) { return GetTaskOrder(*task, activityId); });
}

std::int32_t ActivityBase::GetTaskOrder(const ActivityTaskPrototype& task, std::int32_t activityId) {
    // The groups stay apart while orders lie within 0 to 999. An order of 3 stays 3 below the
    // target; at the target it becomes -997 when claimable and 1003 when rewarded.
    constexpr std::int32_t kGroup = 1000;
    const Ptr<Pb::PlayerActivity> own =
        PlayerData::Instance().ActivityData->GetPlayerActivity(activityId, task.Id);
    if (!own || own->event_data().current_val() < task.Target) return task.Order;
    return own->event_data().status() == Pb::rewarded ? task.Order + kGroup : task.Order - kGroup;
}

void ActivityBase::OnItemFlush(const Ref<QRVListView::IUListItemView>& item, const Value& data) {
    item->Get<AccumulateRechargeIconController>()->FlushAccumulateRechargeIcon(
        data.As<Ptr<ActivityTaskPrototype>>(), [this](const auto& task) { OnGetAwardClick(task); },
        activity->Id);
}

void ActivityBase::OnGetAwardClick(const Ptr<ActivityTaskPrototype>& task) {
    ServiceUtil::GetActivityReward(activity->Id, task->Id);
}

std::int32_t ActivityBase::GetDayOfActivity(std::int64_t startAt) {
    // Counts from midnight of the first day, not from the start itself, and rounds a begun day up.
    // With a start at 15:00, 10:00 on the next day is 34 hours past that midnight, which gives 2;
    // counted from 15:00 it would be 19 hours and still 1.
    const DateTime firstDay = Date::DayStart(Date::FromUnixTimestamp(startAt));
    const std::int64_t past = Date::FromUnixTimestamp(Date::NowTimestamp()).Ticks() - firstDay.Ticks();
    return static_cast<std::int32_t>((past + DateTime::TicksPerDay - 1) / DateTime::TicksPerDay);
}

} // namespace Client::UI::Activity
