/*
 * Checks the road of cup steps and their rewards: where it glides and stops, what each step draws,
 * how rewards are claimed, and what else the profile shows. SetSteps fills the table, and Open
 * then signs a player in and shows the screen, so the table has to be ready first. The helpers
 * read places, bars and marks from the canvas by the step's index. Answers from the service are
 * played by posting notifications, and Requests shows what was sent.
 */
#include <algorithm>

#include "engine/core/Format.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "fixtures/EmptyHall.h"
#include "proto/profile.pb.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/player/profile/GrowthRoadPresenter.h"
#include "ui/player/profile/ObtainAwardController.h"

using namespace Client::UI;
using Engine::Format;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The profile over a hall that is empty.
class GrowthRoadScreen : public SignedIn {
protected:
    // Steps at these cups, each with a reward of its own.
    void SetSteps(const std::vector<int>& cups) {
        tables.GrowthConfig.clear();
        for (const int threshold : cups) {
            const auto step = MakePtr<GrowthPrototype>();
            // Reward ids count from 1 while the steps on the screen count from 0, so step 3 has
            // reward 4.
            step->RewardId = static_cast<int>(tables.GrowthConfig.size()) + 1;
            step->Cups = threshold;
            Pb::PlayerItem& reward = *step->BasicRewards.Add();
            reward.set_id(ItemId::Golds);
            reward.set_value(100);
            tables.GrowthConfig.push_back(step);
        }
    }
    // The last two texts go into extra_data as they are, so they have to be protobuf text such as
    // "growth_rewarded: 1".
    void Open(int cups, int most, const std::string& claimed = "", const std::string& more = "") {
        SignIn(Format("player_data {{ info {{ cups: {0} }} most_cups: {1} created_at: {2} }} "
                      "extra_data {{ {3} {4} }}",
                      cups, most, Now(), claimed, more));
        menus.ChangeToMainTabMenu(MainTabMenu::GrowthRoad);
    }

    Ref<Object> Screen() { return stage.canvas->ChildByName("GrowthRoad"); }
    // A cell that is missing, inactive or scaled to nothing gives null. Shows and Bar use the
    // result unchecked, so they need a step that is on the road.
    Ref<Object> Step(int index) {
        const Ref<Object> cell = Screen()->ActiveDescendant(std::to_string(index));
        return cell && cell->LocalScale().x > 0 ? cell : nullptr;
    }
    // Finds inactive cells too, so a step out of view still has a place as long as a cell bears
    // its number.
    float PlaceOf(int index) { return Screen()->Descendant(std::to_string(index))->LocalPosition().x; }
    bool Shows(int index, const char* part) { return bool(Step(index)->ActiveDescendant(part)); }
    // -1 stands for a hidden bar, to tell it from one that is shown with the width 0.
    float Bar(int index, const char* part) {
        return Shows(index, part) ? Engine::Rectangle::Of(*Step(index)->Descendant(part))->Width() : -1;
    }
    GrowthRoad::GrowthRoadPresenter& Road() { return *Screen()->Get<GrowthRoad::GrowthRoadPresenter>(); }
    static void Answer(int reward) {
        NotificationCenter::DefaultCenter().PostNotification("RewardGrowRoadItemSucceed", reward);
    }

    EmptyHall hall{stage};
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
};

} // namespace

TEST_F(GrowthRoadScreen, GlidesToTheStepThatMattersNow) {
    SetSteps({100, 200, 300, 400, 500, 600, 700, 800, 900, 1000});
    // 450 cups have reached step 3, which needs 400, so the road glides until that step rests at
    // -48.
    Open(450, 450, "growth_rewarded: 1 growth_rewarded: 2 growth_rewarded: 3");
    stage.world.Step(0.1f);
    // Step 3 stands at the curve's time 3 + position: -0.3, -0.78, …, -1.5.
    std::vector<float> places{PlaceOf(3)};
    for (int i = 0; i < 4; ++i) {
        stage.world.Step(0.1f);
        places.push_back(PlaceOf(3));
    }
    // Each whole unit of time covers 550, eased at both ends. Time 2.7 is the stretch that begins
    // at 227 with the share 0.7; time 1.5 is half of the one from -323, and -323 + 275 = -48.
    const auto curve = [](float from, float share) { return from + 550 * (3 - 2 * share) * share * share; };
    const std::vector<float> wanted{curve(227, 0.7f), curve(227, 0.22f), curve(-323, 0.788f),
                                    curve(-323, 0.5576f), -48};
    for (std::size_t i = 0; i < wanted.size(); ++i)
        EXPECT_NEAR(places[i], wanted[i], 0.01) << i;

    // A drag of 333.3 moves the road by one step. Step 1 is then at time 1 - 2.5 = -1.5, halfway
    // from -1423 to -1973, which is -1698.
    Road().Show(-1000.0f / 3); // to -2.5: station 0 has left for step 8, on the far side
    EXPECT_NEAR(PlaceOf(1), -1698, 0.5);
    EXPECT_FALSE(Step(8));
    EXPECT_TRUE(Step(7));

    // This would lead from -2.5 to 0.5, but the road stops at 0, where step 0 has the place -873.
    Road().Show(1000); // by three steps, but not beyond the start
    EXPECT_EQ(PlaceOf(0), -873);
    Road().Show(-250); // to -0.75
    // Step 2 is at time 2 - 0.75 = 1.25: -323 + 550 * 2.5 * 0.0625 = -237.0625.
    EXPECT_FLOAT_EQ(PlaceOf(2), -237.0625f);
}

TEST_F(GrowthRoadScreen, RestsWhereNothingIsLeftToReach) {
    SetSteps({100, 200});
    Open(250, 250);
    stage.Step(30);
    // The road ends with its last step at time 2.5. Of two steps the first then stands at 1.5,
    // which is -48; of ten, below, the last stands at 227 + 275 = 502.
    EXPECT_EQ(PlaceOf(0), -48); // in the middle: the bound wins over the start
    EXPECT_TRUE(Step(1));
    EXPECT_FALSE(Step(2));

    SetSteps({100, 200, 300, 400, 500, 600, 700, 800, 900, 1000});
    menus.Back();
    Open(1000, 1000);
    stage.Step(30);
    EXPECT_EQ(PlaceOf(9), 502); // the last one, as far as the road goes
    EXPECT_FALSE(Screen()->ActiveDescendant("next")) << "he is there";

    tables.GrowthConfig.clear(); // and a table without steps
    menus.Back();
    menus.ChangeToMainTabMenu(MainTabMenu::GrowthRoad);
    stage.Step(30);
    EXPECT_FALSE(Step(0));
}

TEST_F(GrowthRoadScreen, DrawsHowFarThePlayerIs) {
    SetSteps({100, 200, 400, 800});
    tables.MilitaryRanks.clear();
    for (const int cups : {0, 150, 320}) {
        const auto rank = MakePtr<MilitaryRankPrototype>();
        rank->Cups = cups;
        rank->I18NName = "Military_Private";
        tables.MilitaryRanks.push_back(rank);
    }
    Open(250, 400, "growth_rewarded: 1");
    stage.Step(30);
    const auto rankAt = [&](int index) { return Step(index)->ActiveDescendant("rank")->LocalPosition().x; };
    // A rank stands where its cups lie between two steps. 150 is 0.5 of the way from 100 to 200,
    // and 320 is 0.6 of the way from 200 to 400, so the second stands 50 further right. Step 3 has
    // none, as no rank lies between 400 and 800.
    EXPECT_FLOAT_EQ(rankAt(0), -250);
    EXPECT_FLOAT_EQ(rankAt(1), -32);
    EXPECT_FLOAT_EQ(rankAt(2), 18);
    EXPECT_FALSE(Shows(3, "rank"));

    struct Row {
        float now, best;
        const char* state;
        bool marked; // as the place where the player is
    };
    // 250 cups are a quarter of the way from 200 to 400, and 552 / 4 = 138. The best, 400, fills
    // that bar and begins the next with the width 0. The best also decides what may be claimed, so
    // step 2 waits although he has fallen below it.
    const Row rows[]{{525, 525, "claimed", false},
                     {552, 552, "waits", false},
                     {138, 552, "waits", true},
                     {-1, 0, "next", false}};
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(Bar(i, i == 0 ? "firstNow" : "otherNow"), rows[i].now) << i;
        EXPECT_EQ(Bar(i, i == 0 ? "firstBest" : "otherBest"), rows[i].best) << i;
        EXPECT_EQ(Shows(i, i == 0 ? "firstTag" : "otherTag"), rows[i].marked) << i;
        for (const char* const state : {"claimed", "waits", "next", "far"})
            EXPECT_EQ(Shows(i, state), state == std::string(rows[i].state)) << i << state;
    }
}

TEST_F(GrowthRoadScreen, MarksOnlyTheStepWhoseClaimWasGranted) {
    SetSteps({100, 200, 300, 400});
    Open(250, 250);
    stage.Step(30);
    Requests requests;
    const auto claimed = [&] {
        const auto& list = Player().ExtraData->growth_rewarded();
        return std::vector<int>(list.begin(), list.end());
    };
    stage.Tap(Step(0)->Descendant("reward"));
    EXPECT_THAT(requests.Take(), ElementsAre("Player.ReceiveGrowthReward reward_id: 1"));
    // It is refused: no answer comes.
    stage.Tap(Step(1)->Descendant("reward"));
    EXPECT_THAT(requests.Take(), ElementsAre("Player.ReceiveGrowthReward reward_id: 2"));
    // The id in the answer decides: reward 2 is marked although reward 1 was asked for first and
    // got no answer.
    Answer(2);
    EXPECT_THAT(claimed(), ElementsAre(2));
    EXPECT_TRUE(Shows(0, "waits"));
    EXPECT_TRUE(Shows(1, "claimed"));

    stage.Tap(Step(1)->Descendant("reward"));
    stage.Tap(Step(2)->Descendant("reward")); // not reached: only tells what it is
    EXPECT_THAT(requests.Take(), IsEmpty());
    // The refused reward can be claimed again. The list keeps the order of the grants, hence 2
    // before 1.
    stage.Tap(Step(0)->Descendant("reward"));
    Answer(1);
    EXPECT_THAT(claimed(), ElementsAre(2, 1));
}

TEST_F(GrowthRoadScreen, CountsDownToTheSeasonsEnd) {
    // Reads the clock at each call, so a case has its full length although the ones before it have
    // moved the clock on.
    const auto season = [&](std::int64_t seconds) {
        return Format(
            "player_data {{ created_at: {0} }} season_data {{ season {{ season_id: 5 end_at: {1} }} }}",
            Now(), Now() + seconds * 1000);
    };
    struct Case {
        std::int64_t seconds;
        const char* text;
    };
    // Two neighbouring units are shown: 90,061 seconds are 1 day, 1 hour, 1 minute and 1 second,
    // and the last two are left out.
    for (const Case& one : {Case{90'061, "1 d 1 h"}, Case{3600, "1 h 0 min"}, Case{59, "0 min 59 s"},
                            Case{0, ""}, Case{-100'000, ""}}) {
        SignIn(season(one.seconds));
        menus.ChangeToMainTabMenu(MainTabMenu::GrowthRoad);
        EXPECT_EQ(bool(Screen()->ActiveDescendant("ended")), one.seconds <= 0) << one.seconds;
        if (one.seconds > 0) EXPECT_EQ(TextOf(Screen(), "time"), one.text);
        // A season that is already over must not turn the clock back, so it moves by 0 at least.
        // The frames after it let the open screen notice the end.
        clock.Advance(std::max(one.seconds, std::int64_t{0}) * 1000);
        stage.Step(35);
        EXPECT_TRUE(Screen()->ActiveDescendant("ended")) << "while he looks at it, after " << one.seconds;
        menus.Back();
    }
    SignIn("player_data { }"); // no season is known
    menus.ChangeToMainTabMenu(MainTabMenu::GrowthRoad);
    EXPECT_FALSE(Screen()->ActiveDescendant("time"));
    EXPECT_FALSE(Screen()->ActiveDescendant("ended"));
}

TEST_F(GrowthRoadScreen, AsksForAPaidName) {
    Open(0, 0);
    stage.Step(2);
    Requests requests;
    const auto rename = [&](const char* name) {
        Road().EnsureClickChangeName(name);
        return requests.Take();
    };
    // A new name costs 100 credits, so with 99 nothing may be sent.
    Own(ItemId::Credits, 99);
    EXPECT_THAT(rename("Bea"), IsEmpty());
    EXPECT_EQ(Tip(), "Not enough credits");
    Own(ItemId::Credits, 100);
    EXPECT_THAT(rename(""), IsEmpty());
    EXPECT_EQ(Tip(), "Please enter a name.");
    EXPECT_THAT(rename("Bea"), ElementsAre("Player.UpdateNickName name: \"Bea\" nation: \"\""));
    NotificationCenter::DefaultCenter().PostNotification("ChangeNameSuccess", std::string("Bea"));
    EXPECT_EQ(TextOf(Screen(), "name"), "Bea");
    EXPECT_EQ(Player().Info()->name(), "Bea");
}

TEST_F(GrowthRoadScreen, IsAnnouncedByTheRewardThatWasReached) {
    SetSteps({100});
    Open(120, 120);
    menus.Back();
    const Ptr<GrowthPrototype> step = tables.GrowthConfig[0];
    const auto name = [&] {
        // Shows the panel anew at each call, so a change made to the step below is seen by the
        // next one.
        GrowthRoad::ObtainAwardController::ShowObtainAward(step);
        return stage.canvas->ChildByName("ObtainAward")->Descendant("name")->Get<Engine::Text>()->GetText();
    };
    EXPECT_EQ(name(), "100");
    step->BasicRewards[0].set_id(2502);
    EXPECT_EQ(name(), "Unlocks " + tables.GetLocalization(tables.GetTank(2502)->I18NName));
    // The mode that is unlocked goes before the reward: tank 2502 is still set, but the mode is
    // named. An Unlock that is no number leaves the name empty and doesn't fall back to the tank.
    step->Unlock = "2";
    EXPECT_EQ(name(), "Unlocks " + tables.GetLocalization(tables.GetModeSlotPrototype(2)->I18NName));
    step->Unlock = "no mode";
    EXPECT_EQ(name(), "");
    step->Unlock = "2";
    name();
    stage.world.Part<Engine::Screen>().SetSize(1280, 720);
    stage.Step(2);
    stage.world.Part<Engine::Screen>().SavePicture(PanelPicture("Profile-Reached"));
    stage.Tap(stage.canvas->ChildByName("ObtainAward")->Descendant("go"));
    EXPECT_EQ(&menus.CurrentMenu(), &MenuType::GrowthRoad);
    // These are the player's own cups, not the 100 of the step.
    EXPECT_EQ(Player().GetAwardCups, 120);
    EXPECT_FALSE(stage.canvas->ChildByName("ObtainAward")->IsActive());
}

// In a storm only the last one left has won, as on the player's card.
TEST_F(GrowthRoadScreen, CountsTheBattlesThatWereWon) {
    const Ref<Object> figures = stage.Open("UI/GrowthRoad/DataStatistics");
    stage.Step();
    Post("PlayerStatistics",
         FromText<Pb::PlayerStatistics>(
             "mode_battle_data { mode_id: 3 win: 20 mvp: 6 } mode_battle_data { mode_id: 4 win: 15 mvp: 4 }"
             "mode_battle_data { mode_id: 2 win: 7 mvp: 1 }"));
    // Survival adds the mvp counts of modes 3 and 4, 6 + 4 = 10, and not their 35 wins. Hunt takes
    // the 7 wins of mode 2 and not its single mvp.
    for (const auto& [mode, won] : {std::pair("survival", "10"), std::pair("hunt", "7")})
        EXPECT_EQ(TextOf(figures->Descendant(mode)->Descendant("value")), won);
}
