// The tasks of the season and of its weeks.

#include <set>

#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "foundation/timing/Date.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/season/SeasonStage.h"
#include "ui/season/tasks/SeasonTaskController.h"
#include "ui/season/tasks/TaskIconController.h"
#include "ui/season/tasks/TaskProcessController.h"

using namespace Client::UI;
using namespace Client::UI::SeasonUI;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Tasks are named by their places: 1 to 5 run all week, 11 to 17 on one day, 17 on Saturday; 21 to 28 all
// season.
class TasksTest : public SeasonStage {
protected:
    // Empties the shared menu manager while the stage still exists, so that the next test starts
    // without these menus.
    ~TasksTest() override { MainUIMenuManager::Instance().Clear(); }

    void OpenTasks() { Open("UI/Season/SeasonTask"); }
    // Signs the player in with these tasks in his record: id, value and state.
    void SignInWithTasks(const std::vector<std::array<std::int32_t, 3>>& tasks,
                         const std::string& mine = "") {
        std::string records;
        for (const auto& [id, value, status] : tasks)
            records += Engine::Format("tasks {{ event_data {{ id: {0} current_val: {1} status: {2} }} }} ",
                                      id, value, status);
        SignInWith(mine, "tasks { " + records + "}");
    }
    std::vector<Ref<Object>> Cells() {
        std::vector<Ref<Object>> cells;
        for (const auto& cell : Find("list")->GetAllInChildren<TaskIconController>())
            cells.push_back(cell->GetObject());
        // Sorted from the top down, as a larger y is higher up. The order of the children needn't
        // be the order in which the player sees them.
        std::ranges::sort(cells, std::greater<>(), [](const auto& cell) { return cell->Position().y; });
        return cells;
    }
    std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const Ref<Object>& cell : Cells())
            names.push_back(TextOf(cell->Descendant("name")));
        return names;
    }
    // Joins the names of all visible marks, so two at once give a text such as "claimgo" and fail
    // the comparison. No mark gives an empty text.
    static std::string StateOf(const Ref<Object>& cell) {
        std::string state;
        for (const char* name : {"claim", "go", "claimed", "over"})
            if (cell->Descendant(name)->IsActive()) state += name;
        return state;
    }
    std::vector<Ref<Object>> CountRewards() {
        std::vector<Ref<Object>> cells;
        for (const auto& cell : Find("rewards")->GetAllInChildren<TaskProcessController>())
            cells.push_back(cell->GetObject());
        return cells;
    }
    // Counts from 1 and only among the visible buttons. A week that has no button throws and fails
    // the test.
    Ref<Object> Week(std::size_t number) {
        std::vector<Ref<Object>> shown = Find("weeks")->Children();
        std::erase_if(shown, [](const auto& button) { return !button->IsActive(); });
        return shown.at(number - 1);
    }
};

// The values that the status of a task has in the player's record.
constexpr std::int32_t kProceed = 0, kFinished = 1, kRewarded = 2, kUnstarted = 3;

} // namespace

TEST_F(TasksTest, ShowsWhatCanBeClaimedFirstAndWhatWasClaimedLast) {
    // An id is made of season, week and place: 20305 is season 2, week 03, task 05. Tasks without
    // a record are listed as well.
    SignInWithTasks(
        {{20301, 18, kRewarded}, {20303, 5, kProceed}, {20305, 5, kFinished}, {20317, 2, kUnstarted}});
    OpenTasks();
    EXPECT_THAT(Names(), ElementsAre("Open 5 chests", "Win 7 battles", testing::StartsWith("Do "),
                                     "Destroy 14 tanks", "Fight 2 capture battles"));
    const auto cells = Cells();
    EXPECT_EQ(StateOf(cells[0]), "claim");
    EXPECT_EQ(StateOf(cells[1]), "go");
    // None of the records has the value 0, so this is a task that the record doesn't mention.
    EXPECT_EQ(TextOf(cells[1]->Descendant("count")), "0/7");
    EXPECT_EQ(StateOf(cells[4]), "claim") << "though it hasn't begun";
    requests.Take();
    // The mark is there because the count is reached, but the status still says that the task
    // hasn't begun. The tap must not ask for the reward.
    Tap(cells[4]->Descendant("claim"));
    EXPECT_THAT(requests.Take(), IsEmpty());
    Tap(cells[0]->Descendant("claim"));
    EXPECT_THAT(requests.Take(), ElementsAre("Task.ReceiveTaskReward value: 20305"));
    // These are 20301, which is claimed, and 20305. The task that hasn't begun isn't counted.
    EXPECT_EQ(Text("finished"), "Finished: 2") << "the claimed one too";
}

TEST_F(TasksTest, AreAsWideAsTheirListBesideANotchToo) {
    // The notch takes 6 percent of the width from the panel.
    for (const float notch : {0.0f, 0.06f}) {
        panel = stage.Open("UI/Season/SeasonTask");
        Engine::Rectangle::Need(*panel).SetAnchors({notch, 0}, {1, 1}); // as it is shown
        // Opening laid the cells out for the full width, so they have to be measured again after
        // the anchors have changed.
        Refresh();
        EXPECT_FLOAT_EQ(Engine::Rectangle::Need(*Cells().at(0)).Width(),
                        Engine::Rectangle::Need(*Find("list")).Width());
        // Removed at once, so that the next round looks at a panel of its own.
        panel->DestroyNow();
    }
}

TEST_F(TasksTest, PastWeeksHaveTheirOwnTasksAndFutureOnesNone) {
    // Both finished tasks belong to week 2. 20201 ran all week and can still be claimed, while
    // 20211 was for a single day that has passed.
    SignInWithTasks({{20201, 17, kFinished}, {20211, 2, kFinished}, {20202, 1, kProceed}});
    OpenTasks();
    EXPECT_TRUE(Week(3)->ChildByName("selectweek")->IsActive());
    EXPECT_EQ(TextOf(Week(2)->ChildByPath("reddot/dotNum")), "1")
        << "a day's task that is over can't be claimed";
    EXPECT_FALSE(Week(4)->ChildByName("reddot")->IsActive());
    // The tap on a week to come has no effect, and the present week stays selected.
    Tap(Week(4));
    EXPECT_TRUE(Week(3)->ChildByName("selectweek")->IsActive());
    Tap(Week(2));
    EXPECT_TRUE(Week(2)->ChildByName("selectweek")->IsActive());
    const auto cells = Cells();
    ASSERT_GE(cells.size(), 2u);
    EXPECT_EQ(StateOf(cells[0]), "claim");
    EXPECT_EQ(StateOf(cells[1]), "over");
    // The day's task counts as finished although its reward is out of reach.
    EXPECT_EQ(Text("finished"), "Finished: 2");
    Tap(Find("ofSeason"));
    EXPECT_TRUE(Shows("hint"));
    EXPECT_FALSE(Shows("weeks"));
    EXPECT_EQ(TextOf(Cells()[0]->Descendant("name")), "Fight 150 battles");
    EXPECT_EQ(CountRewards().size(), 4u);
    // The way back leads to the present week and not to week 2, which was chosen before.
    Tap(Find("ofWeek"));
    EXPECT_TRUE(Week(3)->ChildByName("selectweek")->IsActive());
    EXPECT_EQ(CountRewards().size(), 3u);
}

TEST_F(TasksTest, MidnightBringsTheNextDaysTask) {
    // Task 17 is Saturday's, and the clock stands on a Saturday.
    SignInWithTasks({{20317, 9, kFinished}});
    OpenTasks();
    EXPECT_EQ(Names()[0], "Fight 2 capture battles");
    clock.Advance(day);
    // Nothing refreshes the panel here. It has to notice the new day by itself while time goes on.
    Seconds(1);
    EXPECT_THAT(Names(), testing::Not(testing::Contains("Fight 2 capture battles")));
}

TEST_F(TasksTest, AnEndlessSeasonHasTheWeeksThatMatter) {
    // The end lies as far away as the number type allows, so the number of weeks can't be taken
    // from the length of the season.
    const auto weeks = [this](std::int64_t begin) {
        SignIn(Engine::Format("season_data {{ season {{ season_id: 2 start_at: {0} end_at: {1} }}"
                              " season_data {{ season_instance_id: 2 }} }}",
                              begin, INT64_MAX));
        OpenTasks();
        return std::ranges::count_if(Find("weeks")->Children(),
                                     [](const auto& button) { return button->IsActive(); });
    };
    EXPECT_EQ(weeks(start), 8) << "as many as have tasks";
    // The clock is 15 days past start, in week 3. A beginning eight weeks earlier makes that week
    // 11.
    EXPECT_EQ(weeks(start - 8 * Constants::WeekMillisecond), 11) << "and this one";
    // Counted from the time 0 there would be thousands of weeks. The limit keeps the row of
    // buttons short.
    EXPECT_LE(weeks(0), 60);
}

TEST_F(TasksTest, RewardsForSeveralTasksAreAskedForUntilTheyAreClaimed) {
    // Of the three rewards for week 3 the first is claimed. The service counts them from 1.
    SignInWithTasks({}, "task_rewardeds { task_type: 3 week_of_season: 3 rewarded_indexs: 1 }");
    OpenTasks();
    const auto rewards = CountRewards();
    ASSERT_EQ(rewards.size(), 3u);
    const auto counts = [&](std::size_t i) { return TextOf(rewards[i]->Descendant("count")); };
    // The counts 4, 8 and 12, joined to one text, prove the values and the order together.
    EXPECT_EQ(counts(0) + counts(1) + counts(2), "4812") << "from left to right";
    requests.Take();
    Tap(rewards[0]->Descendant("picture"));
    EXPECT_THAT(requests.Take(), IsEmpty()) << "claimed already";
    Tap(rewards[1]->Descendant("picture"));
    // The second from the left is at 1 in the list and is asked for as index 2.
    EXPECT_THAT(requests.Take(),
                ElementsAre("Season.ReceiveTaskCountReward task_type: 3 week_of_season: 3 index: 2"));
}

TEST_F(TasksTest, ClaimAllNeedsSomethingToClaim) {
    OpenTasks();
    requests.Take();
    Tap(Find("all"));
    EXPECT_THAT(requests.Take(), IsEmpty());
    // The data is replaced under the open panel, which sees it with the next refresh.
    SignInWithTasks({{20305, 5, kFinished}});
    Refresh();
    EXPECT_EQ(TextOf(Find("ofWeek")->Descendant("point")->ChildByName("label")), "1");
    Tap(Find("all"));
    EXPECT_THAT(requests.Take(), ElementsAre("Season.OneClickReceive"));

    // Starts listening only now, so that the counts told while opening and refreshing aren't among
    // the events.
    EventLog events({"SetRedPointCount"});
    // The data is brought to what the service would have made of it before the success is told:
    // the task claimed and 40 experience more.
    Season().SetSeasonTaskStatue(20305);
    Own(ItemId::BattlePassExp, 940);
    Post("OneClickReceiveSuccess");
    // The count is told once, not once for each task or each part of the panel.
    EXPECT_THAT(events.Take(), ElementsAre("SetRedPointCount ? 0"));
    EXPECT_FALSE(Find("ofWeek")->Descendant("point")->IsActive());
    // Gives the panel time to finish what it shows after a claim. The list and the experience are
    // read only then.
    Seconds(1);
    EXPECT_NE(StateOf(Cells()[0]), "claim");
    EXPECT_EQ(Text("experience"), "40/100");
}

TEST_F(TasksTest, AClaimFliesToTheLevelAndCelebratesANewOne) {
    SignInWithTasks({{20305, 5, kFinished}});
    // The claim leads from 990 to 1030 and so past 1000, where the next level begins.
    Own(ItemId::BattlePassExp, 990);
    OpenTasks();
    Tap(Cells()[0]->Descendant("claim"));
    Season().SetSeasonTaskStatue(20305);
    Own(ItemId::BattlePassExp, 1030);
    Post("GetTaskAwardSuccess");
    // The data has 1030 already, but the bar keeps the old state until the icons arrive.
    EXPECT_EQ(Text("experience"), "90/100") << "the icons are on their way";
    // Waits for up to six seconds and stops as soon as the screen is there, so the test doesn't
    // depend on the exact length of the flight.
    for (int i = 0; i < 6 && !IsOpened("SeasonUnLock"); ++i)
        Seconds(1);
    EXPECT_TRUE(IsOpened("SeasonUnLock"));
    EXPECT_EQ(Text("experience"), "30/100");
}

// The player may have looked at the last season's pass before.
TEST_F(TasksTest, ALevelBoughtHereIsCelebratedAsThisSeasons) {
    // The last season's experience, 1400, is more than this season's 1230. A celebration that read
    // the wrong season would give itself away by its level.
    Season().RecovedLastSeasonData(
        FromText<Pb::PbSeasonArchive>("season_data { season_instance_id: 1 battle_exp: 1400 }"));
    Season().isCurrentSeason = false;
    OpenTasks();
    Own(ItemId::BattlePassExp, 1230); // from 10 to 13
    // This event comes first, when the experience has risen already. If the panel took the new
    // level for known at this point, nothing would be left to celebrate.
    Post("OnTaskChange");
    Post("BuyBattlePassLevelSuccess");
    stage.Step(2);
    ASSERT_TRUE(IsOpened("SeasonUnLock"));
    panel = stage.canvas->Descendant("SeasonUnLock");
    EXPECT_EQ(Text("headline"), "Pass level 13");
    EXPECT_EQ(Text("count"), "New rewards: 1");
}

TEST_F(TasksTest, NewsOfATaskLeavesHimWhereHeIs) {
    SignInWithTasks({{20201, 17, kFinished}, {20305, 4, kProceed}});
    OpenTasks();
    Tap(Week(2));
    const auto scroll = Find("list")->Get<Engine::ScrollView>();
    scroll->SetVerticalPosition(0.3f);
    stage.Step(2);
    // Read back from the list, which needn't stand at exactly the 0.3 that was asked for.
    const float place = scroll->VerticalPosition();
    // The news is about a task of week 3 while he looks at week 2. Only the red dot of week 3 may
    // change, not the selected week nor the place in the list.
    Season().OnTaskChanged(
        FromText<Pb::PlayerTasks>("tasks { event_data { id: 20305 current_val: 5 status: 1 } }"));
    Post("OnTaskChange");
    stage.Step(2);
    EXPECT_TRUE(Week(2)->ChildByName("selectweek")->IsActive());
    EXPECT_FLOAT_EQ(scroll->VerticalPosition(), place);
    EXPECT_EQ(TextOf(Week(3)->ChildByPath("reddot/dotNum")), "1");
}

TEST_F(TasksTest, ShowOnTheWayBackWhatWasDoneElsewhere) {
    SignInWithTasks({{20305, 4, kProceed}});
    OpenTasks();
    panel->SetActive(false);
    // The change comes while the panel is hidden, and the event is all that tells of it. A panel
    // that forgot it would still show the task as unfinished.
    Season().OnTaskChanged(
        FromText<Pb::PlayerTasks>("tasks { event_data { id: 20305 current_val: 5 status: 1 } }"));
    Post("OnTaskChange");
    panel->Get<MenuBaseController>()->Show(); // which refreshes nothing
    stage.Step();
    EXPECT_EQ(StateOf(Cells()[0]), "claim");
    EXPECT_EQ(TextOf(Find("ofWeek")->Descendant("point")->ChildByName("label")), "1");
}

TEST_F(TasksTest, AfterTheEndTheLastWeekIsShownUntilTheNextSeasonIsAskedForOnce) {
    OpenTasks();
    // Three days before the planned end it is still week 8. At the planned end a plain count of
    // weeks would give the ninth, and the eighth has to stay.
    for (const std::int64_t last : {end - 3 * day, end}) { // its last week may be cut short
        Season().seasonData()->set_end_at(last);
        clock.SetUtc(last);
        Refresh();
        EXPECT_TRUE(Week(8)->ChildByName("selectweek")->IsActive());
        // A set keeps each state once, so a single "over" speaks for all the cells.
        std::set<std::string> states;
        for (const Ref<Object>& cell : Cells())
            states.insert(StateOf(cell));
        EXPECT_THAT(states, ElementsAre("over"));
    }
    // The refresh remains a day after the planned end, so neither round may ask for a season.
    EXPECT_THAT(Sent("Season.GetSeason"), IsEmpty());
    // Coming back to the weeks works out the present one again and must keep to the last week,
    // too.
    Tap(Find("ofSeason"));
    Tap(Find("ofWeek"));
    EXPECT_TRUE(Week(8)->ChildByName("selectweek")->IsActive()) << "there is no ninth";

    clock.SetUtc(refresh);
    Refresh();
    EXPECT_EQ(Sent("Season.GetSeason").size(), 1u);
    EXPECT_FALSE(Cells().empty()) << "until the answer, or without one";
    // A copy of the same season, as from a service whose clock is behind. Asking again here would
    // never end.
    Season().ResetSeason(MakePtr<Pb::Season>(*Season().seasonData()));
    Post("OnRequestSeasonSuccess");
    EXPECT_THAT(Sent("Season.GetSeason"), IsEmpty()) << "the same season again";
    Season().ResetSeason(FromText<Pb::Season>(Engine::Format(
        "season_id: 3 start_at: {0} end_at: {1} refresh_at: {1}", refresh, refresh + 56 * day)));
    Post("OnRequestSeasonSuccess");
    EXPECT_EQ(Text("title"), "Season 3");
    // The clock stands at the moment when season 3 starts, which is in its first week.
    EXPECT_TRUE(Week(1)->ChildByName("selectweek")->IsActive());
    EXPECT_THAT(Sent("Season.GetSeason"), IsEmpty());
}

// By the phone's calendar, which here is that of the server: Monday, 2024-01-01, 10:00.
TEST_F(TasksTest, TheWeekEndsOnSunday) {
    constexpr std::int64_t kMonday = 1'704'074'400'000, kSunday = kMonday + 6 * day;
    constexpr std::int64_t kWholeWeek = -1;
    // The same date and hour read as local time, less the real time. Added to the clock, it makes
    // the test independent of the zone of the machine that runs it.
    const std::int64_t offset =
        Date::LocalUnixTimestamp(Date::FromUnixTimestamp(kMonday).As(DateTime::Kind::Local)) - kMonday;
    for (const std::int64_t now : {kMonday, kSunday}) {
        clock.SetUtc(now + offset);
        // Six days, 13 hours, 59 minutes and 59 seconds after Monday at 10:00, which is Sunday at
        // 23:59:59. Asked on Sunday itself the answer is the same, so Sunday is the last day of
        // the week and not the first of the next.
        EXPECT_EQ(TaskIconController::GetDownTimeAt(kWholeWeek), 1'704'643'199'000);
    }
    clock.SetUtc(kMonday + offset);
    // A task for day 1 ends on Monday at 23:59:59, which is 50,399 seconds after 10:00.
    EXPECT_EQ(TaskIconController::GetDownTimeAt(1), 1'704'124'799'000);
}

TEST_F(TasksTest, BearsAPlayerWithoutASeasonAndRowsWithoutRewards) {
    // Taken out of the tables before the panel is opened, so that it never sees a reward.
    tables.SeasonConfigMgr->SeasonTaskRewards->Clear();
    for (const auto& [id, task] : tables.TaskConfigMgr->SeasonTaskById)
        task->Rewards.clear();
    OpenTasks();
    // Without rewards there is no highest count to measure the progress against, and the bar has
    // to stay at 0.
    EXPECT_EQ(Find("progress")->Get<Engine::Slider>()->GetValue(), 0);
    EXPECT_FALSE(Cells().empty());
    // Now the season goes, too, while the panel is open. The refresh has to remove the cells that
    // it showed before.
    SignIn("");
    Refresh();
    EXPECT_THAT(Cells(), IsEmpty());
    for (const char* button : {"ofSeason", "ofWeek", "all"})
        Tap(Find(button));
    // Covers everything since the start of the test, the opening as well as the three taps.
    EXPECT_THAT(Sent("Season."), IsEmpty());
}
