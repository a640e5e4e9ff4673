#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "data/records/activities/ActivityRecords.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/activity.pb.h"
#include "session/player/Renewal.h"

namespace Client::UI::Activity {

// How a task or a sign-in day is shown.
enum class ActivityState : std::int32_t { None = 0, CanGetAward = 1, NotFinish = 2, Finished = 3 };

// The player's progress in the activities. What they are stands in ConfigManager's ActivityConfigMgr, which
// is none until the server has sent it. Main thread only.
class ActivityData {
public:
    void SetPlayerActivity(const Ptr<Pb::PlayerActivitys>& activitys); // clears when there are none
    void OnPlayerActivityChanged(const Ptr<Pb::PlayerActivitys>& activitys);
    void SetPlayerGetAward(std::int32_t activityId, std::int32_t subActivityId);
    // Grows with each record that comes. Screens compare it, since no event tells of changes.
    std::uint32_t Changes() const { return changes; }

    Ptr<Pb::PlayerActivity> GetPlayerActivity(std::int32_t activityId, std::int32_t subActivityId) const;
    const RecordList<Pb::PlayerActivity>* GetPlayerActivitys(std::int32_t activityId) const; // may be none
    Ptr<ActivityPrototype> GetActivityPrototype(std::int32_t activityId) const;

    // The activities that are open now. Also forgets which of the closed ones the player has seen.
    RecordList<ActivityPrototype> SelectOpenActivity();
    std::int32_t ActivityRedDot(); // 0 until the configuration has come
    std::int32_t GetActivityRedDotById(std::int32_t activityId) const;
    std::int32_t GetActivityFinishedCnt(std::int32_t activityId) const;
    ActivityState GetActivityState(const ActivityTaskPrototype& activityTask) const;
    std::int32_t GetTaskDayCangetRedDot(std::int32_t activityId, std::int32_t day) const;
    bool CheckActivetyRedDot(std::int32_t activityId) const; // whether it is still unseen
    void SetActivetyRedDot(std::int32_t activityId, bool isClick);

    void TakeConfiguration(); // the request for the configuration was answered
    bool TakeRenewal(); // whether to request it again now: a new day has begun, which may bring new rounds
    bool isRequestActivity = false; // that request was answered at least once

private:
    void SetActivityDic(const Ptr<Pb::PlayerActivity>& playerActivity);
    bool CheckActivityIsOpen(const ActivityPrototype& activity, std::int64_t curTime) const;
    bool CheckTaskIsAllComplete(const ActivityPrototype& activityProt) const;
    bool CheckActivityTaskComplete(std::int32_t activityId) const;
    bool CheckActivitySignComplete(std::int32_t activityId) const;
    bool CheckTaskComplete(std::int32_t activityId, std::int32_t subActivityId) const;
    // Goes by the record's status alone, whatever the target; false without a record.
    bool CheckIsCanGetAward(const Ptr<Pb::PlayerActivity>& activity, std::int32_t targetNum) const;
    std::int32_t GetTaskRedDot(std::int32_t activityId) const;
    std::int32_t GetSignRedDot(std::int32_t activityId) const;
    std::int32_t GetTaskFinishedCnt(std::int32_t activityId) const;
    std::int32_t GetSignFinishedCnt(std::int32_t activityId) const;
    std::int32_t GetSpecialActivityTaskRedDot(const RecordList<ActivityTaskPrototype>& activityTasks,
                                              std::int32_t activityId) const;

    OrderedMap<std::int32_t, RecordList<Pb::PlayerActivity>> activityDic; // activityList, by activity
    RecordList<Pb::PlayerActivity> activityList;
    std::uint32_t changes = 0;
    std::int64_t configuredAt = 0;
    Renewal renewal;
};

} // namespace Client::UI::Activity
