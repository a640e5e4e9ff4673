// The panel of the activities: its tabs, the page beside them, and the head of a page.

#include "engine/reflect/Registry.h"
#include "engine/ui/ScrollView.h"
#include "foundation/timing/Date.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/ActivityBtnController.h"
#include "ui/season/activity/ActivityStage.h"
#include "ui/season/activity/ActivityTopController.h"
#include "ui/season/activity/ActivityUIController.h"

using namespace Client::UI::Activity;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Checks the activities panel through what a player would see: configured activities and progress
// go in through ActivityStage, and names, marks, selection and pages are read back from the
// objects on the stage. OpenPanel has to run before the helpers that read tabs or pages, since it
// sets the panel they search. Configure only replaces the stored configuration, so most tests
// follow it with OpenPanel or a posted event that makes the panel redraw. The later tests leave
// the panel aside and open the head or a page alone, or call helpers that pages inherit.
class ActivityPanel : public ActivityStage {
protected:
    // Opens the panel and brings the service's answer.
    void OpenPanel() {
        // Opened once per test. A second OpenPanel refreshes the same object, so whatever the
        // panel remembers from the last time is still there, and the tests of reopening depend on
        // that.
        if (!panel) panel = stage.Open("UI/Activity/ActivityUI");
        panel->SetActive(true);
        Client::UI::Arguments none;
        panel->Get<Client::UI::MenuBaseController>()->Refresh(none);
        Post("DownLoadActivitySuccess");
        stage.Step(2);
    }
    // Searched afresh on each call, so an index means the position at that moment and may stand
    // for another activity after a redraw. Tabs that exist but are hidden are left out.
    std::vector<Ref<Object>> Tabs() {
        std::vector<Ref<Object>> tabs;
        for (const auto& tab : panel->GetAllInChildren<ActivityBtnController>())
            if (tab->GetObject()->IsActiveInScene()) tabs.push_back(tab->GetObject());
        return tabs;
    }
    std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const Ref<Object>& tab : Tabs())
            names.push_back(TextOf(tab, "name"));
        return names;
    }
    // Gives the name of the first tab that shows its "chosen" part. The text is empty when no tab
    // is chosen, and also when there are no tabs.
    std::string Selected() {
        for (const Ref<Object>& tab : Tabs())
            if (Shows(tab, "chosen")) return TextOf(tab, "chosenName");
        return "";
    }
    // What the tab's red dot says; nothing without one.
    std::string Mark(std::size_t tab) {
        // The dot is looked up even while it is hidden, and its own active flag decides whether
        // the label counts. An index beyond the visible tabs throws from at() instead of reading
        // past the end.
        const Ref<Object> dot = Tabs().at(tab)->Descendant("dot");
        return dot->IsActive() ? TextOf(dot, "label") : "";
    }
    // The activities whose pages are in sight.
    std::vector<std::int32_t> Pages() {
        std::vector<std::int32_t> ids;
        // Goes by the activity that each page holds, not by the selected tab, so a page left
        // standing after a change of tab would turn up as a second id.
        for (const auto& page : panel->GetAllInChildren<ActivityBase>())
            if (page->GetObject()->IsActiveInScene()) ids.push_back(page->Activity()->Id);
        return ids;
    }

    Ref<Object> panel;
};

} // namespace

TEST_F(ActivityPanel, ListsTheMostImportantFirstThenTheNewest) {
    // Open gives each activity its id as priority, and the extra text overrides that. Events 2 and
    // 3 share priority 1, so the later begin, 30 against 20, puts Event 3 ahead; Event 1 with
    // priority 2 comes last. Event 4 is switched off by its status and gets no tab.
    Configure(Open(1, "priority: 2 begin_time: 10 a_lable: 1") +
              Open(2, "priority: 1 begin_time: 20 a_lable: 3") + Open(3, "priority: 1 begin_time: 30") +
              Open(4, "status: false"));
    OpenPanel();
    EXPECT_THAT(Names(), ElementsAre("Event 3", "Event 2", "Event 1"));
    EXPECT_TRUE(Shows(Tabs()[1], "limited"));
    EXPECT_TRUE(Shows(Tabs()[2], "hot"));
    EXPECT_FALSE(Shows(Tabs()[0], "hot") || Shows(Tabs()[0], "limited") || Shows(Tabs()[0], "recommended"));
}

TEST_F(ActivityPanel, ATabIsNewUntilItsPageWasSeenThenCountsWhatWaits) {
    const std::string task = "tasks { activity_id: 2 id: 21 target: 1 } ";
    Configure(Open(1) + Open(2) + task);
    // Task 21 is ready to be claimed before the panel opens, so the second tab has two things to
    // tell: that it is new, and that one reward waits. The first must win until the page has been
    // seen.
    Reach(2, "activity_sub_id: 21 event_data { current_val: 1 status: 1 }");
    OpenPanel();
    // The first tab is selected on opening, so its page counts as seen at once and it bears no
    // "New".
    EXPECT_EQ(Mark(0), "");
    EXPECT_EQ(Mark(1), "New");
    Tap(Tabs()[1]);
    EXPECT_EQ(Mark(1), "1");
    EXPECT_THAT(Pages(), ElementsAre(2));
    Tap(Tabs()[0]);
    EXPECT_THAT(Pages(), ElementsAre(1));
    // Leaving the page changes nothing: the tab stays seen, and the reward still waits.
    EXPECT_EQ(Mark(1), "1");
    EXPECT_EQ(Selected(), "Event 1");
}

TEST_F(ActivityPanel, TellsTheTopBarWhatWaits) {
    Configure(Open(1) + "tasks { activity_id: 1 id: 11 target: 1 } ");
    Player().ActivityData->isRequestActivity = true;
    OpenPanel();
    // The log starts after the panel has opened, so it holds only what the progress and the flush
    // bring about. Exactly one entry is expected, ending in the count 1 for the single finished
    // task.
    EventLog counts({"SetRedPointCount"});
    Reach(1, "activity_sub_id: 11 event_data { current_val: 1 status: 1 }");
    Post("FlushActivityUI");
    EXPECT_THAT(counts.Take(), ElementsAre(testing::EndsWith(" 1")));
}

TEST_F(ActivityPanel, EveryOpeningBeginsWithTheFirstUnlessSomethingWasClaimed) {
    Configure(Open(1) + Open(2));
    OpenPanel();
    EXPECT_THAT(requests.Take(), testing::Contains(testing::StartsWith("Activity.GetActivityConfig")));
    Tap(Tabs()[1]);
    OpenPanel();
    EXPECT_EQ(Selected(), "Event 1");
    Tap(Tabs()[1]);
    // Stands for a claim made on the second page. The next opening then returns to that tab, but
    // the memory serves once: the opening after it starts at Event 1 again.
    Post("FlushActivityUI");
    OpenPanel();
    EXPECT_EQ(Selected(), "Event 2");
    OpenPanel();
    EXPECT_EQ(Selected(), "Event 1");
}

TEST_F(ActivityPanel, BeginsWithTheFirstTabInSight) {
    std::string all;
    // Twelve tabs are more than fit in sight, so the last has to be scrolled to before it can be
    // tapped. Position 0 is the bottom of the list and 1 the top.
    for (int id = 1; id <= 12; ++id)
        all += Open(id);
    Configure(all);
    OpenPanel();
    const auto tabs = panel->Descendant("tabs")->Get<Engine::ScrollView>();
    tabs->SetVerticalPosition(0);
    stage.Step(2);
    Tap(Tabs().back());
    Post("FlushActivityUI"); // he has collected something
    stage.Step(2);
    // A redraw must not throw the list back to the top while the player is at its lower end.
    EXPECT_NEAR(tabs->VerticalPosition(), 0, 0.01f);
    OpenPanel();
    EXPECT_EQ(Selected(), "Event 12");
    EXPECT_NEAR(tabs->VerticalPosition(), 0, 0.01f);
    // Nothing was claimed since the last opening, so both the selection and the scroll position go
    // back to the start.
    OpenPanel();
    EXPECT_EQ(Selected(), "Event 1");
    EXPECT_FLOAT_EQ(tabs->VerticalPosition(), 1);
}

TEST_F(ActivityPanel, FollowsWhatTheServiceSends) {
    // Seven tabs are one more than the list can show, so it scrolls; with six it must stop
    // scrolling. The third tab is chosen in between to see that its selection outlives the shorter
    // list.
    Configure(Open(1) + Open(2) + Open(3) + Open(4) + Open(5) + Open(6) + Open(7));
    OpenPanel();
    const auto tabs = panel->Descendant("tabs")->Get<Engine::ScrollView>();
    EXPECT_TRUE(tabs->IsVertical());
    Tap(Tabs()[2]);
    Configure(Open(1) + Open(2) + Open(3) + Open(4) + Open(5) + Open(6));
    Post("FlushActivityUI");
    EXPECT_FALSE(tabs->IsVertical()) << "all are in sight";
    EXPECT_EQ(Names().size(), 6u);
    EXPECT_EQ(Selected(), "Event 3");

    // An empty configuration takes away the selected activity together with all others. The panel
    // must put the "none" notice in place of a page, and recover by choosing the first tab, Event
    // 2, once activities come back.
    Configure("");
    Post("FlushActivityUI");
    EXPECT_TRUE(Shows(panel, "none"));
    EXPECT_THAT(Pages(), IsEmpty());
    Configure(Open(2) + Open(4));
    Post("FlushActivityUI");
    EXPECT_FALSE(Shows(panel, "none"));
    EXPECT_THAT(Names(), ElementsAre("Event 2", "Event 4"));
    EXPECT_THAT(Pages(), ElementsAre(2));

    // A new configuration keeps the selected tab, but this one has no such activity any more.
    Configure(Open(4));
    Post("DownLoadActivitySuccess");
    EXPECT_THAT(Pages(), ElementsAre(4));
}

TEST_F(ActivityPanel, APageThatDoesNotExistCostsOnlyItself) {
    // The names fail in different ways. "ActivityTop", for one, can be opened, but it is the head
    // of a page and not a page.
    for (const char* const name : {"NoSuchPage", "../Shop/Shop", "ActivityTop", ""}) {
        Configure(Open(1, Engine::Format("a_template: '{0}'", name)) + Open(2));
        // Cleared in each round, so that the one expected error belongs to this name alone. More
        // than one would mean that the panel tries the broken page repeatedly.
        stage.log.Clear();
        OpenPanel();
        EXPECT_THAT(stage.log.Lines(Engine::LogChannel::Error), testing::SizeIs(1)) << name;
        EXPECT_THAT(Pages(), IsEmpty());
        // The broken page belongs to the first tab, which each opening selects. The second tab
        // must still work afterwards.
        Tap(Tabs()[1]);
        EXPECT_THAT(Pages(), ElementsAre(2));
    }
    Configure(Open(1));
    OpenPanel();
    EXPECT_THAT(Pages(), ElementsAre(1)) << "the service has mended it";
}

// No control follows the link yet, but a patch's can.
TEST_F(ActivityPanel, ALinkLeadsToThePopUpOfActivities) {
    Configure(Open(2, "link: 1"));
    OpenPanel();
    const auto page = panel->GetInChildren<ActivityBase>();
    // The method is called by its name as text, so renaming it shows up when this test runs and
    // not when it is compiled.
    Engine::Reflect::CallMethod(Engine::Reflect::Instance::Of(&*panel->Get<ActivityUIController>()),
                                "OnJumpFuncCallBack", {Value(page->Activity()), Value(page)});
    stage.Step();
    EXPECT_TRUE(stage.world.Find("PopUpWindow"));
}

// The sign-in of a new day arrives after the activities that the panel asks for at midnight, and the hall
// asks for them, too.
TEST_F(ActivityPanel, FollowsThePlayersProgressWhereHeIs) {
    Configure(Open(1) + Open(2) + "tasks { activity_id: 2 id: 21 target: 1 } ");
    OpenPanel();
    Tap(Tabs()[1]);
    // The same answer arrives again while the panel is open, without a Refresh. Unlike an opening,
    // it must leave the player on the second tab.
    Post("DownLoadActivitySuccess");
    EXPECT_EQ(Selected(), "Event 2");
    EXPECT_EQ(Mark(1), "");
    // The test posts no event after this, so one step has to be enough for the mark to follow the
    // player's progress.
    Reach(2, "activity_sub_id: 21 event_data { current_val: 1 status: 1 }");
    stage.Step();
    EXPECT_EQ(Mark(1), "1");
    EXPECT_EQ(Selected(), "Event 2");
}

TEST_F(ActivityPanel, LivesThroughMidnightAndTheEndOfAnActivity) {
    Configure(Open(1, Engine::Format("end_time: {0}", noon + 5000)) + Open(2));
    OpenPanel();
    // Drops the requests made by the opening, so that the counts below start from nothing.
    requests.Take();
    // Activity 1 ends 5 s after noon. At 4 s nothing may be asked; at 6 s exactly one request must
    // have gone out, although many steps of 100 ms ran after the end.
    Seconds(4);
    EXPECT_THAT(requests.Take(), IsEmpty());
    Seconds(2);
    EXPECT_EQ(requests.Take().size(), 1u) << "for the next round";
    Post("DownLoadActivitySuccess");
    EXPECT_THAT(Names(), ElementsAre("Event 2"));
    EXPECT_THAT(Pages(), ElementsAre(2));

    // Half a day after noon is midnight by the server's clock, so this is 23:59:59. Three seconds
    // carry the clock across it, and the new day may be asked for only once.
    clock.SetUtc(noon + day / 2 - 1000);
    Seconds(3);
    EXPECT_EQ(requests.Take().size(), 1u) << "a new day";
}

// --- the head of a page

TEST_F(ActivityPanel, TheHeadShowsThePhonesDatesAndABubble) {
    Configure(Open(1, "i18n_title { texts { text: 'Big' } } i18n_desc { texts { text: 'How it goes' } }"));
    const Ref<Object> head = stage.Open("UI/Activity/ActivityTop");
    // The head is opened without a panel, so the test hands it the activity itself.
    head->Get<ActivityTopController>()->FlushActivityTime(Player().ActivityData->GetActivityPrototype(1));
    stage.Step();
    EXPECT_EQ(TextOf(head, "title"), "Big");
    EXPECT_EQ(TextOf(head, "date"), "2027-01-08 to 2027-01-10");

    Tap(head->Descendant("About"));
    EXPECT_TRUE(Shows(head, "about"));
    EXPECT_EQ(TextOf(head, "description"), "How it goes");
    Tap(head->Descendant("About"));
    EXPECT_FALSE(Shows(head, "about"));
    // The bubble is opened once more to show the other way of closing it, a tap elsewhere on the
    // head.
    Tap(head->Descendant("About"));
    Tap(head->Descendant("picture"));
    EXPECT_FALSE(Shows(head, "about"));

    // An end at exactly 00:00 on the 15th leaves no part of that day, so the last date shown has
    // to be the 14th. The timestamp is made from local time because the head shows the phone's
    // dates.
    const std::int64_t midnight =
        Date::LocalUnixTimestamp(DateTime(2027, 1, 15, 0, 0, 0, 0, DateTime::Kind::Local));
    Configure(Open(1, Engine::Format("end_time: {0}", midnight)));
    head->Get<ActivityTopController>()->FlushActivityTime(Player().ActivityData->GetActivityPrototype(1));
    EXPECT_EQ(TextOf(head, "date"), "2027-01-08 to 2027-01-14") << "it is over when the 15th begins";
}

TEST_F(ActivityPanel, OverseasTheEndIsToldOnce) {
    files.Change("UPDATE common_string_options SET value = '[]' WHERE keyname = 'model_switch'");
    files.Load();
    SignIn("");
    Configure(Open(1, Engine::Format("a_type: 1 end_time: {0}", noon + 3000)) +
              "signs { activity_id: 1 activity_sub_id: 11 sign_num: 1 rewards { id: 3 value: 5 } }");
    // Each page draws its head anew whenever it hears of an activity's end.
    const Ref<Object> first = stage.Open("UI/Activity/NewbieLogin");
    const Ref<Object> second = stage.Open("UI/Activity/NewbieLogin");
    for (const Ref<Object>& page : {first, second})
        page->Get<ActivityBase>()->FlushUI(Player().ActivityData->GetActivityPrototype(1));
    EventLog events({"FlushActivityUI"});
    Seconds(1);
    // Of the 3 s until the end one has passed, which leaves 2 s. After five more the end lies 3 s
    // back, and the text must stop at zero instead of turning negative.
    EXPECT_EQ(TextOf(first, "date"), "Time left: 0 min 2 s");
    EXPECT_THAT(events.Take(), IsEmpty());
    Seconds(5);
    EXPECT_THAT(events.Take(), ElementsAre("FlushActivityUI"));
    EXPECT_EQ(TextOf(first, "date"), "Time left: 0 min 0 s");
}

// --- what pages have in common

TEST_F(ActivityPanel, DaysAndTasksAreOrderedForAllPages) {
    // The using lines make the two inherited helpers public in this local struct, so the test can
    // call them without opening a page.
    struct Page : ActivityBase {
        using ActivityBase::GetDayOfActivity;
        using ActivityBase::SortActivityTasks;
    };
    // A minute before midnight on the server's clock. Thirty seconds later it is still day 1;
    // ninety seconds later it is 00:00:30 and day 2. What counts is the change of date, not 24
    // full hours.
    constexpr std::int64_t kMinuteBeforeMidnight = 1'709'308'740'000;
    clock.SetUtc(kMinuteBeforeMidnight + 30'000);
    EXPECT_EQ(Page::GetDayOfActivity(kMinuteBeforeMidnight), 1);
    clock.SetUtc(kMinuteBeforeMidnight + 90'000);
    EXPECT_EQ(Page::GetDayOfActivity(kMinuteBeforeMidnight), 2);

    Configure(
        Open(1) +
        "tasks { activity_id: 1 id: 1 order: 1 target: 2 } tasks { activity_id: 1 id: 2 order: 2 target: 2 }"
        "tasks { activity_id: 1 id: 3 order: 3 target: 2 }");
    // Task 1 is claimed, task 3 can be claimed, and task 2 has no record at all. Their order
    // fields alone would give 1, 2, 3, so the expected 3, 2, 1 shows that the state outranks the
    // field.
    Reach(1, "activity_sub_id: 1 event_data { current_val: 2 status: 2 }");
    Reach(1, "activity_sub_id: 3 event_data { current_val: 2 status: 1 }");
    auto tasks = tables.ActivityConfigMgr->GetActivityTaskByAId(1);
    Page::SortActivityTasks(tasks, 1);
    std::vector<std::int32_t> order;
    for (const auto& task : tasks)
        order.push_back(task->Id);
    EXPECT_THAT(order, ElementsAre(3, 2, 1)) << "to be claimed, open, claimed";
}
