// The pages of activities that pay for tasks: what is claimed when, and once.

#include <algorithm>

#include "data/records/items/ItemIds.h"
#include "engine/device/Device.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "ui/season/activity/AccumulateRechargeIconController.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/ActivityIconController.h"
#include "ui/season/activity/ActivityStage.h"
#include "ui/season/activity/camp/TrainingCampPresenter.h"
#include "ui/season/activity/recharge/ContinuityRechargeIconController.h"

using namespace Client::UI::Activity;
using Engine::Format;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Written by position, so {501, 10} is task 501 with target 10. The id also serves as the task's
// order and as the amount of its reward.
struct Task {
    std::int32_t id, target;
    // Only the training camp sorts its tasks by day; elsewhere it stays 0.
    std::int32_t day = 0;
    std::int32_t reward = ItemId::Golds;
};
// Without a status the task is under way: {501, 5} has counted to 5 and can't be claimed yet.
struct Progress {
    std::int32_t id, value;
    Pb::TasksStaus status = Pb::proceed;
};

// Activity 5 began an hour ago and runs for ten days.
class ActivityPages : public ActivityStage {
protected:
    // Each call replaces the whole configuration, so tasks that aren't named again are gone, while
    // the player's progress stays. An open page shows the change only after Flush().
    void Offer(ActivityType type, const std::vector<Task>& tasks) {
        Pb::PbActivityConfig config;
        Pb::PbActivity& activity = *config.add_acts();
        activity.set_id(5);
        activity.set_a_type(static_cast<std::int32_t>(type));
        activity.set_status(true);
        activity.set_pic_url("fund");
        activity.set_time_type(static_cast<std::int32_t>(ActivityTimeType::SpecifiedTime));
        activity.set_show_time(kStart);
        activity.set_begin_time(kStart);
        activity.set_end_time(kStart + 10 * day);
        for (const Task& task : tasks) {
            Pb::PbActivityTask& made = *config.add_tasks();
            made.set_activity_id(5);
            made.set_id(task.id);
            made.set_order(task.id);
            made.set_target(task.target);
            made.set_day(task.day);
            // The target fills the {0} of the text: a target of 10 reads "Fight 10 battles".
            made.add_i18n_detail_params(std::to_string(task.target));
            made.mutable_task_i18n_detail()->add_texts()->set_text("Fight {0} battles");
            Pb::PlayerItem& item = *made.add_rewards()->add_items();
            item.set_id(task.reward);
            // As the amount equals the id, "×501" on a tile also tells which task it belongs to.
            item.set_value(task.id);
        }
        tables.ActivityConfigMgr = MakePtr<ActivityConfig>(config);
    }
    // Plays the server's message about progress. Only the tasks named here change, the others keep
    // what they had, so a test can report one claim at a time.
    static void Reach(const std::vector<Progress>& steps) {
        const auto changed = MakePtr<Pb::PlayerActivitys>();
        for (const Progress& step : steps) {
            Pb::PlayerActivity& one = *changed->add_activitys();
            one.set_activity_id(5);
            one.set_activity_sub_id(step.id);
            one.mutable_event_data()->set_current_val(step.value);
            one.mutable_event_data()->set_status(step.status);
        }
        Player().ActivityData->OnPlayerActivityChanged(changed);
    }
    // Draws the page once, so Offer() and Reach() come before it or need a Flush() of their own
    // afterwards.
    void OpenPage(const char* page) {
        panel = stage.Open(Format("UI/Activity/{0}", page));
        Flush();
    }
    // Shows the activity anew, as the panel does after each claim.
    void Flush() {
        // The prototype is fetched anew each time, because Offer() may have replaced the
        // configuration it belongs to.
        panel->Get<ActivityBase>()->FlushUI(Player().ActivityData->GetActivityPrototype(5));
        stage.Step(2);
        // Requests sent while drawing are dropped, so whatever a test takes afterwards comes from
        // its own taps.
        requests.Take();
    }

    // The visible cells from top to bottom. Cells that are switched off don't count, and the
    // stable sort keeps those of equal height in the order in which they were found.
    template <class Cell>
    std::vector<Ref<Object>> Cells() {
        std::vector<Ref<Object>> cells;
        for (const auto& cell : panel->GetAllInChildren<Cell>())
            if (cell->GetObject()->IsActiveInScene()) cells.push_back(cell->GetObject());
        std::ranges::stable_sort(cells, std::greater<>(),
                                 [](const auto& cell) { return cell->Position().y; });
        return cells;
    }
    std::vector<Ref<Object>> Rows() { return Cells<AccumulateRechargeIconController>(); }
    std::vector<Ref<Object>> Tiles() { return Cells<ContinuityRechargeIconController>(); }

    // Takes the "filled" image below the object, so it serves a single row as well as a whole
    // panel with one bar.
    float FillOf(const Ref<Object>& object) {
        return object->Descendant("filled")->Get<Engine::Image>()->Fill();
    }
    // Which of its three marks a row or a tile shows.
    static std::string StateOf(const Ref<Object>& cell) {
        // The names are joined, so two marks at once give "claimclaimed" and none gives "", and
        // both fail a comparison with a single state.
        std::string state;
        for (const char* name : {"claim", "claimed", "open"})
            if (cell->Descendant(name)->IsActive()) state += name;
        return state;
    }

    // One hour in milliseconds before noon, where the test's clock starts. Midnight is thus half a
    // day away, which the camp's test relies on.
    static constexpr std::int64_t kStart = noon - 3'600'000; // of the activity
};

} // namespace

// --- rows

TEST_F(ActivityPages, RowsShowHowFarTheirTaskIs) {
    // The count is shown as it is, but the bar stops at full: 12 of 10 fills 1. The state follows
    // the status and not the counter, so a rewarded task at 2 of 10 stays "claimed".
    const struct {
        const char* name;
        std::vector<Progress> progress;
        const char* count;
        float fill;
        const char* state;
    } cases[] = {
        {"never begun", {}, "0/10", 0, "open"},
        {"half", {{501, 5}}, "5/10", 0.5f, "open"},
        {"more than enough", {{501, 12, Pb::finished}}, "12/10", 1, "claim"},
        {"claimed, though the counter has begun anew", {{501, 2, Pb::rewarded}}, "2/10", 0.2f, "claimed"},
    };
    Offer(ActivityType::AccumulateRecharge, {{501, 10}});
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        // Signs in anew for each case, so that no progress is carried over from the one before.
        SignIn("");
        Reach(each.progress);
        OpenPage("AccumulateRecharge");
        const Ref<Object> row = Rows().at(0);
        EXPECT_EQ(TextOf(row, "words"), "Fight 10 battles");
        EXPECT_EQ(TextOf(row, "count"), each.count);
        EXPECT_FLOAT_EQ(FillOf(row), each.fill);
        EXPECT_EQ(StateOf(row), each.state);
        // The page has to go at once, before the next case opens its own.
        panel->DestroyNow();
    }
}

TEST_F(ActivityPages, RowsAreClaimedFromTheTop) {
    Offer(ActivityType::AccumulateRecharge, {{501, 1}, {502, 5}, {503, 3}});
    Reach({{501, 1, Pb::rewarded}, {502, 2}, {503, 3, Pb::finished}});
    OpenPage("AccumulateRecharge");
    const auto rows = Rows();
    ASSERT_EQ(rows.size(), 3u);
    // Rewards that wait come first and claimed ones last, whatever the order of the tasks: 503,
    // 502, 501.
    EXPECT_THAT((std::vector{StateOf(rows[0]), StateOf(rows[1]), StateOf(rows[2])}),
                ElementsAre("claim", "open", "claimed"));
    Tap(rows[0]->Descendant("claim"));
    EXPECT_THAT(requests.Take(),
                ElementsAre("Activity.ReceiveActivityReward activity_id: 5 activity_sub_id: 503"));
    // The tap only sends the request. The server's answer is played here, and the row changes with
    // it.
    Reach({{503, 3, Pb::rewarded}});
    Flush();
    EXPECT_EQ(StateOf(Rows()[0]), "open") << "502 is the only one left";
}

// --- days with a final award

TEST_F(ActivityPages, TheFinalAwardWaitsForAllDays) {
    // The last task is the final award and the three before it are the days. Two of those are
    // rewarded and 503 is merely finished, hence "2/3 done".
    Offer(ActivityType::ContinuityRecharge, {{501, 1}, {502, 1}, {503, 1}, {504, 1}});
    Reach({{501, 1, Pb::rewarded}, {502, 1, Pb::rewarded}, {503, 1, Pb::finished}});
    OpenPage("ContinuityRecharge");
    const Ref<Object> final = Find("final")->Children().at(0);
    EXPECT_EQ(TextOf(final, "title"), "Grand reward");
    EXPECT_EQ(TextOf(final, "openText"), "2/3 done");
    Tap(final->Descendant("title"));
    EXPECT_THAT(requests.Take(), IsEmpty());

    const auto days = Find("days")->Children();
    ASSERT_EQ(days.size(), 3u);
    EXPECT_EQ(TextOf(days[2], "title"), "Day 3");
    EXPECT_EQ(StateOf(days[0]), "claimed");
    EXPECT_EQ(StateOf(days[2]), "claim");
    Tap(days[0]);
    EXPECT_THAT(requests.Take(), IsEmpty()) << "only its tip";
    Tap(days[2]);
    EXPECT_THAT(requests.Take(),
                ElementsAre("Activity.ReceiveActivityReward activity_id: 5 activity_sub_id: 503"));

    // With the third day claimed the award opens, though 504 has made no progress of its own. The
    // tile is still the object found above: drawing anew fills the tiles in use again instead of
    // replacing them.
    Reach({{503, 1, Pb::rewarded}});
    Flush();
    EXPECT_EQ(StateOf(final), "claim");
    Tap(final->Descendant("title"));
    EXPECT_THAT(requests.Take(),
                ElementsAre("Activity.ReceiveActivityReward activity_id: 5 activity_sub_id: 504"));
    Reach({{504, 0, Pb::rewarded}});
    Flush();
    EXPECT_EQ(StateOf(final), "claimed");
}

TEST_F(ActivityPages, DaysTellTheAmountOnce) {
    const std::int32_t parts = tables.GetTank(2101)->UpgradeMaterial;
    Offer(ActivityType::ContinuityRecharge, {{501, 1, 0, parts}, {502, 1}, {503, 1}});
    // Four parts in stock give the "4/" on the chip; what follows it depends on the tables, so
    // only the start is compared.
    Own(parts, 4);
    OpenPage("ContinuityRecharge");
    const auto days = Find("days")->Children();
    const auto shows = [&](std::size_t day, const char* name) {
        return days.at(day)->Descendant(name)->IsActiveInScene();
    };
    // A tile for upgrade parts has a chip with the amount, so its plain count is off. Gold has no
    // chip and shows the plain count instead.
    EXPECT_TRUE(shows(0, "chip"));
    EXPECT_EQ(TextOf(days[0]->Descendant("chip"), "count"), "×501");
    EXPECT_THAT(TextOf(days[0], "have"), testing::StartsWith("4/"));
    EXPECT_FALSE(days[0]->ChildByName("count")->IsActive());
    EXPECT_FALSE(shows(1, "chip"));
    EXPECT_EQ(days[1]->ChildByName("count")->Get<Engine::Text>()->GetText(), "×502");
}

TEST_F(ActivityPages, TilesFollowTheConfiguration) {
    // Task 501 is rewarded with its counter at 1 of 2. A day counts as claimed only if the counter
    // has reached the target too, unlike a row, which goes by the status alone.
    Offer(ActivityType::ContinuityRecharge, {{501, 2}, {502, 1}, {503, 1}, {504, 1}});
    Reach({{501, 1, Pb::rewarded}});
    OpenPage("ContinuityRecharge");
    EXPECT_EQ(StateOf(Find("days")->Children()[0]), "open") << "its counter is below the target";
    EXPECT_EQ(Tiles().size(), 4u);

    // The open page has to follow a configuration that shrinks, from four tiles to two, one and
    // none, without showing tiles that are left over.
    Offer(ActivityType::ContinuityRecharge, {{501, 2}, {502, 1}});
    Flush();
    EXPECT_EQ(Tiles().size(), 2u);
    // A single task is the final award itself, with no days before it, so it can be claimed at
    // once.
    Offer(ActivityType::ContinuityRecharge, {{502, 1}});
    Flush();
    ASSERT_EQ(Tiles().size(), 1u);
    EXPECT_EQ(StateOf(Tiles()[0]), "claim") << "there is no day to wait for";
    Offer(ActivityType::ContinuityRecharge, {});
    Flush();
    EXPECT_EQ(Tiles().size(), 0u);
}

// --- the growth fund

TEST_F(ActivityPages, TheFundIsBoughtOnceARound) {
    Offer(ActivityType::GrowthFund, {{501, 10}});
    OpenPage("GrowthFund");
    const Ref<Object> offer = Find("offer");
    EXPECT_TRUE(offer->IsActive());
    EXPECT_EQ(Text("price"), "300 Diamonds");

    const Ref<Object> buy = offer->Descendant("buy");
    Tap(buy);
    EXPECT_NE(Tip(), "") << "he has no diamonds";
    EXPECT_FALSE(stage.overlay->ActiveDescendant("ConfirmPanel"));
    // Exactly the price, so having just enough must do.
    Own(ItemId::Diamonds, 300);
    Tap(buy);
    const Ref<Object> question = stage.overlay->ActiveDescendant("ConfirmPanel");
    ASSERT_TRUE(question);
    EXPECT_EQ(TextOf(question, "message"), "Buy the growth fund for 300 Diamonds?");
    // The question alone sends nothing; the purchase goes out only when it is confirmed.
    EXPECT_THAT(requests.Take(), IsEmpty());
    Tap(question->Descendant("send"));
    EXPECT_THAT(requests.Take(), ElementsAre("Activity.BuyGrowthFund"));

    // A purchase counts for this round only if it was made after the round began: one at kStart or
    // a millisecond earlier leaves the fund on offer, one a millisecond later takes it away.
    for (const auto& [boughtAt, isOffered] :
         {std::pair(kStart - 1, true), std::pair(kStart, true), std::pair(kStart + 1, false)}) {
        Player().ExtraData->set_growth_fund_buy_at(boughtAt);
        Flush();
        EXPECT_EQ(offer->IsActive(), isOffered) << boughtAt - kStart;
    }
    tables.GrowthFundPrice->Clear();
    // Without a purchase the fund would be on offer again, so only the missing price can hide it
    // now.
    Player().ExtraData->set_growth_fund_buy_at(0);
    Flush();
    EXPECT_FALSE(offer->IsActive()) << "without a price it isn't for sale";
}

// --- codes

TEST_F(ActivityPages, FriendsAreCountedOnTheBar) {
    // Four friends against the highest target of 5 give "4/5" and fill 4 / 5 = 0.8 of the bar.
    Offer(ActivityType::RecommendCode, {{501, 1}, {502, 4}, {503, 5}});
    Reach({{501, 1, Pb::rewarded}, {502, 4, Pb::finished}, {503, 4}});
    OpenPage("RecommendCode");
    EXPECT_EQ(Text("friends"), "4/5");
    EXPECT_FLOAT_EQ(FillOf(panel), 0.8f);
    const auto mark = [&](const char* name) { return Find(name)->ChildByName("Text")->Get<Engine::Text>(); };
    EXPECT_EQ(mark("second")->GetText(), "4");
    // The three marks stand for a claimed, a waiting and an unreached reward. Neighbours must
    // differ in colour; which colours they have is left open.
    EXPECT_NE(mark("first")->GetColor(), mark("second")->GetColor());
    EXPECT_NE(mark("second")->GetColor(), mark("third")->GetColor());
    // There are only three tasks, so the fourth mark isn't needed.
    EXPECT_FALSE(Find("fourth")->IsActive());
    // Three icons fit without scrolling, while the seven further down make the list scroll.
    EXPECT_FALSE(Find("list")->Get<Engine::ScrollView>()->IsHorizontal());

    std::vector<Ref<Object>> icons = Cells<ActivityIconController>();
    ASSERT_EQ(icons.size(), 3u);
    // Cells() sorts by height, but these icons stand side by side, so they are sorted again from
    // left to right.
    std::ranges::sort(icons, {}, [](const auto& icon) { return icon->Position().x; });
    EXPECT_EQ(TextOf(icons[1], "title"), "Friends: 4");
    Tap(icons[2]);
    EXPECT_THAT(requests.Take(), IsEmpty());
    Tap(icons[1]);
    EXPECT_THAT(requests.Take(),
                ElementsAre("Activity.ReceiveActivityReward activity_id: 5 activity_sub_id: 502"));

    Reach({{503, 7, Pb::finished}});
    Flush();
    EXPECT_EQ(Text("friends"), "7/5");
    // As with the rows, the text goes beyond the target and the bar stops at full.
    EXPECT_FLOAT_EQ(FillOf(panel), 1);

    Offer(ActivityType::RecommendCode,
          {{501, 1}, {502, 2}, {503, 3}, {504, 4}, {505, 5}, {506, 6}, {507, 7}});
    Flush();
    EXPECT_TRUE(Find("list")->Get<Engine::ScrollView>()->IsHorizontal());
    // Without tasks there is no target to divide by, and the page must still draw.
    Offer(ActivityType::RecommendCode, {});
    Flush();
    EXPECT_EQ(Text("friends"), "0/0");
}

TEST_F(ActivityPages, CodesAreCopiedEachTimeAndEnteredOnce) {
    // Takes the place of the device until the test ends and keeps what is put on the clipboard.
    struct Notepad : Engine::Device {
        Notepad() { Install(this); }
        ~Notepad() override { Install(nullptr); }
        void SetClipboard(std::string_view text) override { copied.emplace_back(text); }
        std::vector<std::string> copied;
    } device;
    Player().Accounts->add_accounts()->set_invite_code("K7QX");
    Offer(ActivityType::RecommendCode, {{501, 1}});
    OpenPage("RecommendCode");
    EXPECT_EQ(Text("code"), "K7QX");
    for (int i = 0; i < 2; ++i) {
        Tap(Find("copy"));
        EXPECT_EQ(Tip(), "Copied");
        // The exchange empties the list, so the second round sees only its own copy.
        EXPECT_THAT(std::exchange(device.copied, {}), ElementsAre("K7QX"));
    }

    // Once a code has been used, the button can still be tapped, but it answers with a tip.
    Player().ExtraData->set_used_invite_code("B2");
    Flush();
    EXPECT_EQ(TextOf(Find("enter"), "label"), "Reward collected");
    Tap(Find("enter"));
    EXPECT_EQ(Tip(), "You have used a friend's code already.");
}

// --- the training camp

TEST_F(ActivityPages, DaysOfTheCampOpenOneByOne) {
    // Four tasks make three buttons, since 502 and 503 share day 1. The buttons follow the first
    // task of each day, so they stand as day 2, day 1, day 3, and the indices below mean that
    // order.
    Offer(ActivityType::TrainingCamp, {{501, 1, 2}, {502, 1, 1}, {503, 1, 1}, {504, 1, 3}});
    Reach({{502, 1, Pb::finished}, {503, 1, Pb::finished}, {501, 1, Pb::proceed}});
    OpenPage("TrainingCamp");
    const auto buttons = [&] {
        // Buttons out of use stay in the list switched off, so they are taken out before counting.
        std::vector<Ref<Object>> shown = Find("days")->Descendant("content")->Children();
        std::erase_if(shown, [](const auto& button) { return !button->IsActive(); });
        return shown;
    };
    const auto selected = [&] {
        // The enabled image marks the chosen day. The texts are joined, so two chosen days would
        // show up as "Day 2Day 1", and "" means that none is chosen.
        std::string days;
        for (const Ref<Object>& button : buttons())
            if (button->Get<Engine::Image>()->IsEnabled()) days += TextOf(button, "Text");
        return days;
    };
    ASSERT_EQ(buttons().size(), 3u);
    EXPECT_EQ(TextOf(buttons()[0], "Text"), "Day 2") << "in the order of the tasks";
    EXPECT_EQ(selected(), "Day 1");
    EXPECT_EQ(Rows().size(), 2u);
    // The dot counts the rewards that wait on that day: 502 and 503 are finished, while 501 on day
    // 2 is still under way and gives no dot.
    EXPECT_EQ(TextOf(buttons()[1], "dotNum"), "2");
    EXPECT_FALSE(buttons()[0]->ChildByName("reddot")->IsActive());
    Tap(buttons()[0]);
    EXPECT_EQ(selected(), "Day 1") << "tomorrow isn't open";

    // From noon this is one millisecond past midnight. The activity is only 13 hours old by then,
    // so its days turn at midnight and not 24 hours after the start.
    clock.Advance(day / 2 + 1); // midnight
    Flush();
    EXPECT_EQ(selected(), "Day 2");
    EXPECT_EQ(Rows().size(), 1u);
    Tap(buttons()[1]);
    EXPECT_EQ(selected(), "Day 1") << "past days stay open";
    EXPECT_EQ(Rows().size(), 2u);

    // The seventh day has no button, as the tasks end with day 3. Nothing is chosen until the
    // player taps a day himself.
    clock.Advance(5 * day);
    Flush();
    EXPECT_EQ(selected(), "") << "all days are past";
    EXPECT_EQ(Rows().size(), 0u);
    Tap(buttons()[2]);
    EXPECT_EQ(selected(), "Day 3");

    // Kept from before the change: with one task left its button is no longer in use, and a click
    // that still arrives from it must choose nothing.
    const Ref<Object> third = buttons()[2];
    Offer(ActivityType::TrainingCamp, {{501, 1, 1}});
    Flush();
    EXPECT_EQ(buttons().size(), 1u);
    panel->Get<TrainingCampPresenter>()->OnDayBtnClick(third); // not in use any more
    EXPECT_EQ(selected(), "");
}

TEST_F(ActivityPages, AllDaysOfTheCampAreInSight) {
    std::vector<Task> tasks;
    for (int i = 1; i <= 11; ++i)
        tasks.push_back({500 + i, 1, i});
    Offer(ActivityType::TrainingCamp, tasks);
    OpenPage("TrainingCamp");
    // Compares right edges on the screen: if the eleventh button ends within the list, the player
    // sees all days without scrolling.
    const auto right = [](const Ref<Object>& part) {
        return Engine::Rectangle::Need(*part).ScreenArea().Right();
    };
    const Ref<Object> last = Find("days")->Descendant("content")->Children().back();
    EXPECT_EQ(TextOf(last, "Text"), "Day 11");
    EXPECT_LE(right(last), right(Find("days")));
}

TEST_F(ActivityPages, TheCampShowsADayWithRewardsOrToday) {
    std::vector<Task> tasks;
    for (int i = 1; i <= 21; ++i) // more than a page shows
        tasks.push_back({500 + i, 1, i});
    Offer(ActivityType::TrainingCamp, tasks);
    // Rewards wait on day 1 and day 9. Seven days later it is day 8, so only the first of them can
    // be claimed.
    Reach({{501, 1, Pb::finished}, {509, 1, Pb::finished}});
    clock.Advance(7 * day);
    OpenPage("TrainingCamp");
    // Runs from 0 at the first day to 1 at the last, so with 21 days each one is a step of 1/20.
    const auto place = [&] { return Find("days")->Get<Engine::ScrollView>()->HorizontalPosition(); };
    EXPECT_NEAR(place(), 0, 0.01f);
    Reach({{501, 1, Pb::rewarded}});
    Flush();
    // Once day 1 is claimed, no open day has a reward, so the list goes to today. Day 8 has seven
    // days before it: 7 / 20 = 0.35.
    EXPECT_NEAR(place(), 7 / 20.0f, 0.01f) << "the ninth isn't open";
}
