/*
 * Keeps the player's activity records and works out from them what is open, what is complete and
 * how many rewards wait to be claimed. SetActivityDic files each record in two lists, one flat and
 * one by activity, which share the same objects. Questions start from the configuration's tasks or
 * sign-in days and look up the matching record by activity id and sub id. KindOf decides whether
 * tasks or sign-ins are meant. Until the configuration has come, the helpers give empty lists and
 * no kind, so the counts are 0.
 */
#include "session/player/season/ActivityData.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/prefs/PreferenceManager.h"
#include "foundation/timing/Date.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/service/OnlineManager.h"

namespace Client::UI::Activity {

namespace {

// TasksOf and SignsOf return references, so the empty lists must outlive the call.
const RecordList<ActivityTaskPrototype> kNoTasks;
const RecordList<ActivitySignPrototype> kNoSigns;

// None before the server has sent the configuration.
const Ptr<ActivityConfig>& Activities() { return ConfigManager::Instance()->ActivityConfigMgr; }

ActivitySign KindOf(std::int32_t activityId) {
    return Activities() ? Activities()->IsSign(activityId) : ActivitySign::None;
}
const RecordList<ActivityTaskPrototype>& TasksOf(std::int32_t activityId) {
    return Activities() ? Activities()->GetActivityTaskByAId(activityId) : kNoTasks;
}
const RecordList<ActivitySignPrototype>& SignsOf(std::int32_t activityId) {
    return Activities() ? Activities()->GetActivitySignByAId(activityId) : kNoSigns;
}

// A task the player hasn't begun may have no record at all, which counts as being at no status.
bool IsAt(const Ptr<Pb::PlayerActivity>& record, Pb::TasksStaus status) {
    return record && record->event_data().status() == status;
}

template <class List, class Test>
std::int32_t Count(const List& list, const Test& test) {
    return static_cast<std::int32_t>(std::ranges::count_if(list, test));
}

} // namespace

// --- records

void ActivityData::SetPlayerActivity(const Ptr<Pb::PlayerActivitys>& activitys) {
    // An empty answer here means that the player has no progress, so old records must go. In
    // OnPlayerActivityChanged, which shares the rest of the path, it means only that nothing
    // changed. A filled answer is merged into what is already held.
    if (!activitys || activitys->activitys().empty()) {
        activityDic.Clear();
        activityList.clear();
    }
    OnPlayerActivityChanged(activitys);
}

void ActivityData::OnPlayerActivityChanged(const Ptr<Pb::PlayerActivitys>& activitys) {
    if (!activitys) return;
    for (const Ptr<Pb::PlayerActivity>& activity : PartsOf(activitys, activitys->mutable_activitys()))
        SetActivityDic(activity);
}

void ActivityData::SetActivityDic(const Ptr<Pb::PlayerActivity>& playerActivity) {
    ++changes;
    // The index creates the activity's list on its first record.
    RecordList<Pb::PlayerActivity>& ofActivity = activityDic[playerActivity->activity_id()];
    // The old record is looked up once, before either list changes. Replacing it in the first list
    // would otherwise make the lookup for the second one return the new record.
    const Ptr<Pb::PlayerActivity> old =
        GetPlayerActivity(playerActivity->activity_id(), playerActivity->activity_sub_id());
    for (RecordList<Pb::PlayerActivity>* list : {&activityList, &ofActivity}) {
        // A known record is replaced where it stands, so the order of both lists is kept and a
        // pair of ids occurs only once. This relies on both lists holding the very same pointers.
        if (old)
            std::ranges::replace(*list, old, playerActivity);
        else
            list->push_back(playerActivity);
    }
}

// Marks a reward as claimed locally, without waiting for a new record from the server.
void ActivityData::SetPlayerGetAward(std::int32_t activityId, std::int32_t subActivityId) {
    Ptr<Pb::PlayerActivity> activity = GetPlayerActivity(activityId, subActivityId);
    if (!activity) {
        activity = MakePtr<Pb::PlayerActivity>();
        activity->set_activity_id(activityId);
        activity->set_activity_sub_id(subActivityId);
        // The record is filed before its status is set. The lists hold the pointer, so the two
        // writes below reach them too.
        SetActivityDic(activity);
    }
    activity->mutable_event_data()->set_create_at(OnlineManager::ServerNowTimestamp());
    activity->mutable_event_data()->set_status(Pb::rewarded);
}

Ptr<Pb::PlayerActivity> ActivityData::GetPlayerActivity(std::int32_t activityId,
                                                        std::int32_t subActivityId) const {
    return FindRecord(activityList, [&](const auto& activity) {
        return activity->activity_id() == activityId && activity->activity_sub_id() == subActivityId;
    });
}

// The pointer leads into activityDic. Don't keep it across SetPlayerActivity, which may clear the
// dictionary.
const RecordList<Pb::PlayerActivity>* ActivityData::GetPlayerActivitys(std::int32_t activityId) const {
    return activityDic.Find(activityId);
}

Ptr<ActivityPrototype> ActivityData::GetActivityPrototype(std::int32_t activityId) const {
    return Activities() ? Activities()->GetActivityPrototypeById(activityId) : nullptr;
}

void ActivityData::TakeConfiguration() {
    isRequestActivity = true;
    // TakeRenewal compares this time with the present day, so each answer puts off the next
    // request until at least the following day.
    configuredAt = OnlineManager::ServerNowTimestamp();
}

bool ActivityData::TakeRenewal() {
    // Take comes last, so that it is asked only when an answer has come before and the day has
    // changed. An answer from 23:50 can thus be renewed from 00:00 on, as Date counts days.
    return isRequestActivity && !Date::IsSameDay(configuredAt, OnlineManager::ServerNowTimestamp()) &&
           renewal.Take(configuredAt);
}

// --- what is open

RecordList<ActivityPrototype> ActivityData::SelectOpenActivity() {
    RecordList<ActivityPrototype> open;
    // Without a configuration nothing can be called closed, so the seen marks are left alone as
    // well.
    if (!Activities()) return open;
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    for (const Ptr<ActivityPrototype>& activity : Activities()->Activitys) {
        if (CheckActivityIsOpen(*activity, now))
            open.push_back(activity);
        else
            PreferenceManager::Instance().RemovePreferenceDic(PreferenceKey::ActivityRedDot, activity->Id);
    }
    return open;
}

bool ActivityData::CheckActivityIsOpen(const ActivityPrototype& activity, std::int64_t curTime) const {
    // Showing times may depend on when the player's account was created, hence the second
    // argument. With AutoSwitch an activity also closes once everything in it is complete, even if
    // its time isn't over.
    return activity.Status && activity.IsShowing(curTime, PlayerData::Instance().Data->created_at()) &&
           !(activity.AutoSwitch && CheckTaskIsAllComplete(activity));
}

bool ActivityData::CheckTaskIsAllComplete(const ActivityPrototype& activityProt) const {
    switch (KindOf(activityProt.Id)) {
    case ActivitySign::Other: return CheckActivityTaskComplete(activityProt.Id);
    case ActivitySign::Sign: return CheckActivitySignComplete(activityProt.Id);
    // A kind with neither tasks nor sign-in days has nothing left to do and counts as complete.
    default: return true;
    }
}

bool ActivityData::CheckActivityTaskComplete(std::int32_t activityId) const {
    const auto& tasks = TasksOf(activityId);
    // The test for emptiness is needed because all_of is true for an empty list, and an activity
    // without configured tasks would pass as complete.
    return !tasks.empty() && std::ranges::all_of(tasks, [&](const auto& task) {
        return CheckTaskComplete(activityId, task->Id);
    });
}

bool ActivityData::CheckActivitySignComplete(std::int32_t activityId) const {
    const auto& signs = SignsOf(activityId);
    // Days are matched by ActivitySubId, not by SignNum, as this is what the records carry as
    // their sub id.
    return !signs.empty() && std::ranges::all_of(signs, [&](const auto& sign) {
        return CheckTaskComplete(activityId, sign->ActivitySubId);
    });
}

bool ActivityData::CheckTaskComplete(std::int32_t activityId, std::int32_t subActivityId) const {
    // Complete means that the reward was claimed. A task that is done but unclaimed doesn't count,
    // so an AutoSwitch activity stays open until its last reward is taken.
    return IsAt(GetPlayerActivity(activityId, subActivityId), Pb::rewarded);
}

// --- counts

bool ActivityData::CheckIsCanGetAward(const Ptr<Pb::PlayerActivity>& activity, std::int32_t) const {
    return IsAt(activity, Pb::finished);
}

std::int32_t ActivityData::ActivityRedDot() {
    // Before the first answer there is nothing to count, and returning here also keeps
    // SelectOpenActivity from touching the seen marks.
    if (!isRequestActivity) return 0;
    std::int32_t count = 0;
    for (const Ptr<ActivityPrototype>& activity : SelectOpenActivity())
        count += GetActivityRedDotById(activity->Id);
    return count;
}

// Doesn't check whether the activity is open. ActivityRedDot does that by going through the open
// ones only.
std::int32_t ActivityData::GetActivityRedDotById(std::int32_t activityId) const {
    switch (KindOf(activityId)) {
    case ActivitySign::Other: return GetTaskRedDot(activityId);
    case ActivitySign::Sign: return GetSignRedDot(activityId);
    default: return 0;
    }
}

// Of five tasks with two finished, one rewarded and two without records, the result is 2.
std::int32_t ActivityData::GetTaskRedDot(std::int32_t activityId) const {
    return Count(TasksOf(activityId), [&](const auto& task) {
        return CheckIsCanGetAward(GetPlayerActivity(activityId, task->Id), task->Target);
    });
}

std::int32_t ActivityData::GetSignRedDot(std::int32_t activityId) const {
    return Count(SignsOf(activityId), [&](const auto& sign) {
        return CheckIsCanGetAward(GetPlayerActivity(activityId, sign->ActivitySubId), sign->SignNum);
    });
}

std::int32_t ActivityData::GetActivityFinishedCnt(std::int32_t activityId) const {
    switch (KindOf(activityId)) {
    case ActivitySign::Other: return GetTaskFinishedCnt(activityId);
    case ActivitySign::Sign: return GetSignFinishedCnt(activityId);
    default: return 0;
    }
}

// Counts claimed rewards, while GetTaskRedDot counts those still to be claimed. A task moves from
// that count to this one when SetPlayerGetAward marks it.
std::int32_t ActivityData::GetTaskFinishedCnt(std::int32_t activityId) const {
    return Count(TasksOf(activityId),
                 [&](const auto& task) { return CheckTaskComplete(activityId, task->Id); });
}

// A sign-in day counts as finished while its reward can be claimed.
std::int32_t ActivityData::GetSignFinishedCnt(std::int32_t activityId) const {
    return GetSignRedDot(activityId);
}

// The same count as GetTaskRedDot, limited to the tasks of one day.
std::int32_t ActivityData::GetTaskDayCangetRedDot(std::int32_t activityId, std::int32_t day) const {
    return Count(TasksOf(activityId), [&](const auto& task) {
        return task->Day == day && CheckIsCanGetAward(GetPlayerActivity(activityId, task->Id), task->Target);
    });
}

std::int32_t
ActivityData::GetSpecialActivityTaskRedDot(const RecordList<ActivityTaskPrototype>& activityTasks,
                                           std::int32_t activityId) const {
    // The last task is to finish all the others.
    constexpr std::int32_t kSpecialActivity = 8;
    const auto others = static_cast<std::int32_t>(activityTasks.size()) - 1;
    if (activityId != kSpecialActivity || others < 0 || GetActivityFinishedCnt(activityId) < others) return 0;
    return CheckTaskComplete(activityId, activityTasks.back()->Id) ? 0 : 1;
}

ActivityState ActivityData::GetActivityState(const ActivityTaskPrototype& activityTask) const {
    const Ptr<Pb::PlayerActivity> record = GetPlayerActivity(activityTask.ActivityId, activityTask.Id);
    // Progress is compared with the target before the status is looked at. With a target of 10, a
    // value of 9 gives NotFinish, and a value of 10 gives CanGetAward until the status is
    // rewarded, then Finished.
    if (!record || record->event_data().current_val() < activityTask.Target) return ActivityState::NotFinish;
    return IsAt(record, Pb::rewarded) ? ActivityState::Finished : ActivityState::CanGetAward;
}

bool ActivityData::CheckActivetyRedDot(std::int32_t activityId) const {
    // SetActivetyRedDot stores the click as the value, so 0 means that the player hasn't opened
    // the activity yet.
    return PreferenceManager::Instance().GetPreferenceDic(PreferenceKey::ActivityRedDot, activityId) == 0;
}

void ActivityData::SetActivetyRedDot(std::int32_t activityId, bool isClick) {
    PreferenceManager::Instance().SetPreferenceDic(PreferenceKey::ActivityRedDot, activityId, isClick);
}

} // namespace Client::UI::Activity
