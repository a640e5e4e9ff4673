/*
 * Checks how the player's activity records are merged with the activity tables to give red dots,
 * task states and the list of open activities. The fixture puts two activities into the tables and
 * signs a player in; the tests then feed records as protobuf text through Set and query
 * ActivityData. The results also depend on the clock and on the isRequestActivity flag, so some
 * tests change these between two queries.
 */
#include "session/player/season/ActivityData.h"

#include "session/player/fixture/SignedIn.h"

using Client::UI::Activity::ActivityData;
using Client::UI::Activity::ActivityState;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Activity 4 has tasks 41 and 42, activity 5 three days to sign in.
class ActivityDataTest : public SignedIn {
protected:
    ActivityDataTest() {
        // Doubled braces come out of Format as single ones. {0} lies in the past and {1} ahead, so
        // activity 4 is already shown although its begin time hasn't come.
        tables.ActivityConfigMgr = MakePtr<ActivityConfig>(*FromText<Pb::PbActivityConfig>(Engine::Format(
            "acts {{ id: 4 a_type: 5 status: true auto_switch: true time_type: 1 show_time: {0} begin_time: "
            "{1}"
            " end_time: {1} }}"
            "acts {{ id: 5 a_type: 1 status: true time_type: 2 show_time: {0} sale_duration: 1000 }}"
            "tasks {{ id: 41 activity_id: 4 target: 5 day: 1 }} tasks {{ id: 42 activity_id: 4 target: 5 "
            "day: 2 }}"
            "signs {{ activity_id: 5 activity_sub_id: 1 }} signs {{ activity_id: 5 activity_sub_id: 2 }}"
            "signs {{ activity_id: 5 activity_sub_id: 3 }}",
            Now() - 10, Now() + 5000)));
        // The 1000 of activity 5 are counted from the player's creation, so its time starts now.
        Player().Data->set_created_at(Now());
        // Without this flag the red dot count is 0, whatever the records say.
        activities.isRequestActivity = true;
    }

    void Set(const std::string& records) {
        activities.SetPlayerActivity(FromText<Pb::PlayerActivitys>(records));
    }
    static std::string Record(int activity, int sub, int status, int value = 0) {
        return Engine::Format("activitys {{ activity_id: {0} activity_sub_id: {1} event_data {{ status: {2}"
                              " current_val: {3} }} }} ",
                              activity, sub, status, value);
    }
    std::vector<std::int32_t> Open() {
        std::vector<std::int32_t> ids;
        for (const auto& activity : activities.SelectOpenActivity())
            ids.push_back(activity->Id);
        return ids;
    }

    ActivityData& activities = *Player().ActivityData;
};

} // namespace

TEST_F(ActivityDataTest, RecordsMergeInPlaceAndOnlyAnEmptyListClears) {
    // Task 41 comes twice: its later status 2 replaces the 0 in place, so two records remain and
    // 41 stays in front.
    Set(Record(4, 41, 0) + Record(4, 42, 1) + Record(4, 41, 2));
    Set(Record(5, 1, 1));
    ASSERT_EQ(activities.GetPlayerActivitys(4)->size(), 2u);
    EXPECT_EQ(activities.GetPlayerActivitys(4)->front()->event_data().status(), 2);
    EXPECT_EQ(activities.GetPlayerActivitys(4)->front(), activities.GetPlayerActivity(4, 41));
    // An empty change removes nothing, whereas an empty list given to SetPlayerActivity below
    // does.
    activities.OnPlayerActivityChanged(FromText<Pb::PlayerActivitys>(""));
    EXPECT_TRUE(activities.GetPlayerActivity(5, 1));
    Set("");
    EXPECT_FALSE(activities.GetPlayerActivitys(4));
}

TEST_F(ActivityDataTest, CountsWhatWaits) {
    Set(Record(4, 41, 1) + Record(4, 42, 2) + Record(5, 1, 1) + Record(5, 2, 1) + Record(5, 3, 2));
    // Status 1 waits to be claimed and 2 is claimed. Task 41 and the first two days of activity 5
    // wait, which makes 3.
    EXPECT_EQ(activities.ActivityRedDot(), 3);
    // One method counts two things: for activity 4 the claimed task 42, for activity 5 the two
    // waiting days.
    EXPECT_EQ(activities.GetActivityFinishedCnt(4), 1); // claimed
    EXPECT_EQ(activities.GetActivityFinishedCnt(5), 2); // waiting
    EXPECT_EQ(activities.GetTaskDayCangetRedDot(4, 1), 1);
    EXPECT_EQ(activities.GetTaskDayCangetRedDot(4, 2), 0);
    EXPECT_EQ(activities.GetActivityRedDotById(99), 0);
    activities.isRequestActivity = false;
    EXPECT_EQ(activities.ActivityRedDot(), 0);
    tables.ActivityConfigMgr = nullptr; // not sent yet
    activities.isRequestActivity = true;
    EXPECT_EQ(activities.ActivityRedDot(), 0);
}

TEST_F(ActivityDataTest, TaskShowsItsStateByProgress) {
    const ActivityTaskPrototype& task = *tables.ActivityConfigMgr->GetActivityTaskById(41);
    EXPECT_EQ(activities.GetActivityState(task), ActivityState::NotFinish);
    // The status is still 0, but the value 5 reaches the target 5. The red dot goes by the status
    // and stays at 0.
    Set(Record(4, 41, 0, 5));
    EXPECT_EQ(activities.GetActivityState(task), ActivityState::CanGetAward);
    EXPECT_EQ(activities.GetActivityRedDotById(4), 0);
    activities.SetPlayerGetAward(4, 41);
    EXPECT_EQ(activities.GetActivityState(task), ActivityState::Finished);
    // Task 42 has no record yet, so one is made and stamped with the current time.
    activities.SetPlayerGetAward(4, 42);
    EXPECT_EQ(activities.GetPlayerActivity(4, 42)->event_data().create_at(), Now());
}

TEST_F(ActivityDataTest, ClosedActivitiesAreUnseenWhenTheyOpenAgain) {
    EXPECT_THAT(Open(), ElementsAre(4, 5));
    // True marks the activity as seen, after which the check gives false.
    activities.SetActivetyRedDot(4, true);
    EXPECT_FALSE(activities.CheckActivetyRedDot(4));
    EXPECT_TRUE(activities.CheckActivetyRedDot(5));
    Set(Record(4, 41, 2) + Record(4, 42, 2)); // all done: it switches itself off
    EXPECT_THAT(Open(), ElementsAre(5));
    // Once closed, activity 4 has lost its seen mark and would count as new.
    EXPECT_TRUE(activities.CheckActivetyRedDot(4));
    clock.Advance(1000); // counted from the day on which the player came
    EXPECT_THAT(Open(), IsEmpty());
}
