// The rewards of the season's pass, the block above them, and what belongs to both.

#include <set>

#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "foundation/util/Protobuf.h"
#include "proto/season.pb.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/season/SeasonStage.h"
#include "ui/season/pass/SeasonAwardController.h"
#include "ui/season/pass/SeasonHonorAwardController.h"
#include "ui/season/pass/SeasonLevelUpController.h"
#include "ui/season/pass/SeasonUnLockController.h"
#include "ui/season/pass/TankHonorIconController.h"

using namespace Client::UI;
using namespace Client::UI::SeasonUI;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The helpers look into the panel that was opened last. A test that goes on to another screen sets
// panel to that screen first, and from then on Find and Text read there.
class PassTest : public SeasonStage {
protected:
    // The menu manager is a singleton, so the menus of this test must not stay in it. This body
    // runs before the stage in the base class is destroyed.
    ~PassTest() override { MainUIMenuManager::Instance().Clear(); }

    void OpenPass() { Open("UI/Season/SeasonAward"); }
    Ref<SeasonInfoController> Block() { return Find("info")->Get<SeasonInfoController>(); }
    // Finds a cell by the whole text of its label, so that "Level 1" isn't taken for "Level 10".
    // It gives null while the list holds no such cell, which is why the tests scroll to the place
    // first.
    Ref<Object> Cell(std::int32_t level) {
        for (const auto& cell : Find("list")->GetAllInChildren<SeasonIconController>())
            if (TextOf(cell->GetObject()->Descendant("level")) == "Level " + std::to_string(level))
                return cell->GetObject();
        return nullptr;
    }
    // The level's cell must be in the list at this moment. Of several rewards of the same kind it
    // gives the first.
    Ref<AwardIconController> Icon(std::int32_t level, bool isPremium) {
        for (const auto& icon : Cell(level)->GetAllInChildren<AwardIconController>())
            if (icon->IsPremium() == isPremium) return icon;
        return nullptr;
    }
    // 0 is the end of the list with the first levels, 1 the end with the last ones. The two steps
    // let the list and what follows it catch up before anything is read.
    void ScrollTo(float position) {
        Find("list")->Get<Engine::ScrollView>()->SetHorizontalPosition(position);
        stage.Step(2);
    }
    std::string Milestone() { return TextOf(Find("milestone")->Descendant("level")); }
};

} // namespace

TEST_F(PassTest, ATapClaimsWhatCanBeClaimedAndShowsTheRest) {
    SignInWith("standard_pass_rewards: 1");
    OpenPass();
    ScrollTo(0);
    // Drops what signing in and opening may have asked for, so that the next look at the requests
    // sees the taps alone.
    requests.Take();
    Tap(Icon(1, false)->GetObject());
    EXPECT_THAT(requests.Take(), IsEmpty()) << "claimed already";
    EXPECT_EQ(Text("state"), "Collected");
    Tap(Icon(3, false)->GetObject());
    // Exactly one request, with the kind of the reward, its level and its season.
    EXPECT_THAT(
        requests.Take(),
        ElementsAre("Season.ReceiveBattlePassReward premium_batle_pass: false level: 3 season_id: 2"));
    // Level 3 is reached, but the premium pass isn't bought. The tap only shows the reward, and
    // the check after the next tap proves that neither of the two asked for anything.
    Tap(Icon(3, true)->GetObject());
    EXPECT_EQ(Text("state"), "Premium pass needed");
    Tap(Cell(3)->Descendant("bottom"));
    EXPECT_THAT(requests.Take(), IsEmpty());

    // The data changes first and the event follows, as the panel reads the data when it hears the
    // event. The chosen reward stays chosen and only its state is different.
    Season().BuyPremiumPassRewardsSuccess();
    Post("ReceiveBattlePassRewardSuccess");
    EXPECT_EQ(Text("state"), "Collect");
    Tap(Icon(3, true)->GetObject());
    EXPECT_THAT(requests.Take(),
                ElementsAre("Season.ReceiveBattlePassReward premium_batle_pass: true level: 3 season_id: 2"));
    Tap(Find("all"));
    EXPECT_THAT(requests.Take(), ElementsAre("Season.OneClickBattlePass value: 2"));
    // The player is at level 10, so this claims everything within his reach on both sides of the
    // pass, and the button has nothing left to ask for.
    for (std::int32_t level = 1; level <= 10; ++level)
        for (const bool isPremium : {false, true})
            Season().SetPassRewardsInfo(isPremium, level);
    Tap(Find("all"));
    EXPECT_THAT(requests.Take(), IsEmpty());
}

// The milestone beside the list can be claimed before anybody has scrolled.
TEST_F(PassTest, AClaimedMilestoneIsShownAsClaimed) {
    Own(ItemId::BattlePassExp, 0);
    Player().ItemEntities->GetItem(ItemId::BattlePassExp)->SetCount(900);
    Season().BuyPremiumPassRewardsSuccess();
    // The milestone beside the list is that of level 10, and so is the one icon above, which
    // stands between the first milestone, 5, and the last, 30. One claim must therefore mark both.
    tables.SeasonConfigMgr->SeasonById.At(2)->BigRewards = {5, 10, 30};
    OpenPass();
    EXPECT_EQ(Milestone(), "Level 10");
    const auto icon = Find("milestone")->GetInChildren<AwardIconController>();
    const auto above = Find("milestones")->GetInChildren<ExtraAwardIconController>();
    EXPECT_FALSE(icon->GetObject()->ChildByName("claimed")->IsActive());
    EXPECT_FALSE(above->GetObject()->Descendant("claimed")->IsActive());
    // The free and the premium side of a level are recorded apart, so both are claimed here.
    Season().SetPassRewardsInfo(false, 10);
    Season().SetPassRewardsInfo(true, 10);
    // The icons were fetched before the event and are read again after it, so they have to be
    // changed where they stand.
    Post("ReceiveBattlePassRewardSuccess");
    EXPECT_TRUE(icon->GetObject()->ChildByName("claimed")->IsActive());
    EXPECT_TRUE(above->GetObject()->Descendant("claimed")->IsActive());
}

TEST_F(PassTest, TheClaimNamesTheShownSeason) {
    Pb::BattlePassRewardRequest request;
    request.set_premium_batle_pass(false);
    request.set_level(7);
    request.set_season_id(12);
    // Each field is a tag and a value, the tag being the field's number times 8: 08 00 for false,
    // 10 07 for level 7, 18 0C for season 12. The false is written too, because it was set. The
    // length is given since a string made from the bare literal would end at the zero byte.
    EXPECT_EQ(Protobuf::Serialize(request), std::string("\x08\x00\x10\x07\x18\x0C", 6));

    // With 300 experience level 5 isn't reached, and level 1 is claimed already. That leaves the
    // free reward of level 3 as the one that waits.
    Season().RecovedLastSeasonData(FromText<Pb::PbSeasonArchive>(
        "season_data { season_instance_id: 1 battle_exp: 300 standard_pass_rewards: 1 }"));
    OpenPass();
    EXPECT_EQ(TextOf(Find("waiting")->ChildByName("label")), "1") << "level 3 of the last season";
    Tap(Find("lastSeason"));
    ScrollTo(0);
    requests.Take();
    EXPECT_EQ(Text("title"), "Season 1");
    EXPECT_EQ(Text("dates"), "Ended");
    // Neither levels nor the premium pass can be bought for a season that is over.
    EXPECT_FALSE(Shows("levels") || Shows("buyLevels") || Shows("premium"));
    // The first tap claims and the second only shows its reward. With the button for all that
    // makes two requests, and both must name season 1 although season 2 is running.
    Tap(Icon(3, false)->GetObject());
    Tap(Icon(5, false)->GetObject());
    EXPECT_EQ(Text("state"), "Reward of level 5") << "though this season's level is higher";
    Tap(Find("all"));
    EXPECT_THAT(requests.Take(),
                ElementsAre("Season.ReceiveBattlePassReward premium_batle_pass: false level: 3 season_id: 1",
                            "Season.OneClickBattlePass value: 1"))
        << "level 5 was never reached";
    Tap(Find("thisSeason"));
    EXPECT_EQ(Text("title"), "Season 2");
    EXPECT_TRUE(Shows("lastSeason") && Shows("premium"));
}

TEST_F(PassTest, OpensAtTheLevelAndFollowsTheListWithTheNextMilestone) {
    Own(ItemId::BattlePassExp, 2500); // level 23
    // This static flag asks the pass to move its list to the player's level. It works for one
    // opening: the refresh at the end of the test must leave the list at 0.
    SeasonAwardController::flushScrollRect = true;
    OpenPass();
    ASSERT_TRUE(Cell(23));
    EXPECT_NEAR(InterfaceStage::MiddleOf(Cell(23)).x, InterfaceStage::MiddleOf(Find("list")).x, 1);
    // The milestone is the next one after the levels in view: 30 while level 23 is in the middle,
    // 10 once the list is back at its beginning.
    EXPECT_EQ(Milestone(), "Level 30");
    EXPECT_FALSE(Shows("detail")) << "opening selects nothing";
    ScrollTo(0);
    EXPECT_EQ(Milestone(), "Level 10");
    // Unlike opening, scrolling to another milestone chooses a reward, and the detail appears.
    EXPECT_TRUE(Shows("detail"));
    EXPECT_EQ(Text("name"), "Dorian") << "its first premium reward";
    Refresh();
    EXPECT_FLOAT_EQ(Find("list")->Get<Engine::ScrollView>()->HorizontalPosition(), 0)
        << "only the hall says so";
}

// The milestone's rewards may stand in the list, too, and a level may give one item twice.
TEST_F(PassTest, OneRewardIsChosen) {
    // Levels are counted from 0 here, so index 9 is level 10. With the same items on both sides, a
    // choice remembered by item alone would mark the free reward along with the premium one.
    BattlePassLevel& tenth = tables.SeasonConfigMgr->GetBattlePassPrototype(2)->Levels[9];
    tenth.NormalRewards = tenth.PremiumRewards;
    OpenPass();
    // It takes a scroll to choose a reward. The way to the end and back finishes at the milestone
    // of level 10.
    ScrollTo(1);
    ScrollTo(0);
    // Looks through the whole panel, the milestone as well as the list. The set counts a reward
    // marked in both places once, since it is the same level and the same side.
    const auto chosen = [&] {
        std::set<std::pair<std::int32_t, bool>> rewards;
        for (const auto& icon : panel->GetAllInChildren<AwardIconController>())
            if (icon->GetObject()->Descendant("chosen")->IsActive())
                rewards.emplace(icon->Level(), icon->IsPremium());
        return rewards;
    };
    EXPECT_THAT(chosen(), ElementsAre(std::pair(10, true)));
    panel->SetActive(false); // what he was given covers it
    // The event comes while the panel is hidden. Neither that nor the showing afterwards may lose
    // or double the choice.
    Post("ReceiveBattlePassRewardSuccess");
    panel->SetActive(true);
    EXPECT_THAT(chosen(), ElementsAre(std::pair(10, true)));
    Tap(Icon(3, true)->GetObject());
    EXPECT_THAT(chosen(), ElementsAre(std::pair(3, true)));

    auto& next = tables.SeasonConfigMgr->GetBattlePassPrototype(3)->Levels;
    // Level 3 of the next season gets the rewards of level 3 of this one. The old choice would
    // thus fit the new season as well, and only the change of season can be what removes it.
    next[2] = tables.SeasonConfigMgr->GetBattlePassPrototype(2)->Levels[2];
    // The new season starts when the old one is to be refreshed and lasts 56 days, which is eight
    // weeks. Its end and its refresh are the same moment, as {1} is used for both.
    Season().ResetSeason(FromText<Pb::Season>(Engine::Format(
        "season_id: 3 start_at: {0} end_at: {1} refresh_at: {1}", refresh, refresh + 56 * day)));
    Post("OnRequestSeasonSuccess");
    stage.Step(2);
    EXPECT_THAT(chosen(), IsEmpty()) << "he hasn't touched this one";
}

// The garage's button "How to get it" leads here.
TEST_F(PassTest, OpensWithTheSeasonThatIsOn) {
    Season().RecovedLastSeasonData(
        FromText<Pb::PbSeasonArchive>("season_data { season_instance_id: 1 battle_exp: 300 }"));
    Season().isCurrentSeason = false; // he has looked at the last one
    // The flag set above lives in the player's data and not in the panel, so the way in has to put
    // it back itself.
    Client::ClientUtil::ChangeToOriginTypeUI(OriginType::Season, 0);
    stage.Step(2);
    // This menu was opened by the client and not by Open, so the panel has to be looked up before
    // Text can read from it.
    panel = stage.canvas->Descendant("SeasonAward");
    EXPECT_EQ(Text("title"), "Season 2");
}

TEST_F(PassTest, SaysThatAnotherThingComesForWhatOneHas) {
    // This is the first premium reward of level 10, which the scrolling below chooses.
    Own(70401, 1);
    OpenPass();
    ScrollTo(1);
    ScrollTo(0);
    EXPECT_EQ(Text("name"), "Dorian");
    EXPECT_THAT(Text("description"), testing::StartsWith("You have this already"));
    // Once the reward is claimed, his having it is no reason for the note any more, and the plain
    // description returns.
    Season().SetPassRewardsInfo(true, 10); // it has come
    Post("BuyBattlePassLevelSuccess");
    EXPECT_EQ(Text("description"), "Never left a tank behind, nor a tank him.");
    EXPECT_TRUE(Shows("view")) << "the way to his card";
}

// --- the season block

TEST_F(PassTest, TheBarShowsTheWayToTheNextLevel) {
    // Level 5 begins at 1000 and level 6 at 1500. With 1250 he is 250 of 500 on his way, and the
    // bar is half full. The levels from 7 to 30 are set to 1507 and up, so that the table keeps
    // rising.
    tables.SeasonConfigMgr->BattlePassLevelDict.At(5)->Experience = 1000;
    tables.SeasonConfigMgr->BattlePassLevelDict.At(6)->Experience = 1500;
    for (std::int32_t level = 7; level <= 30; ++level)
        tables.SeasonConfigMgr->BattlePassLevelDict.At(level)->Experience = 1500 + level;
    Own(ItemId::BattlePassExp, 1250);
    OpenPass();
    EXPECT_EQ(TextOf(Find("levelMark")->ChildByName("level")), "5");
    EXPECT_EQ(Text("experience"), "250/500");
    EXPECT_FLOAT_EQ(Find("fill")->Get<Engine::Image>()->Fill(), 0.5f);

    tables.SeasonConfigMgr->BattlePassLevelDict.At(6)->Experience = 1000; // a level that takes no experience
    Own(ItemId::BattlePassExp, 999);
    Refresh();
    // NaN is the one value that differs from itself, so comparing the fill with itself fails only
    // if it isn't a number.
    EXPECT_EQ(Find("fill")->Get<Engine::Image>()->Fill(), Find("fill")->Get<Engine::Image>()->Fill())
        << "a number";

    // This is past the last level, where no next one can be counted towards. Words replace the
    // fraction, the bar is full, and the button for levels gives a tip.
    Own(ItemId::BattlePassExp, 9999);
    Refresh();
    EXPECT_EQ(Text("experience"), "Top level");
    EXPECT_FLOAT_EQ(Find("fill")->Get<Engine::Image>()->Fill(), 1);
    Tap(Find("levels"));
    EXPECT_EQ(Tip(), "The pass is at its top level.");
}

TEST_F(PassTest, TellsHowLongTheSeasonLasts) {
    // Reads the row that is visible: the time left while the season runs, otherwise the line for
    // its dates.
    const auto showsAt = [&](std::int64_t time) {
        clock.SetUtc(time);
        Refresh();
        return Shows("leftRow") ? Text("left") : Text("dates");
    };
    OpenPass();
    // Nine days and one millisecond are left, and days are rounded down. At three days the colour
    // changes, and below one day hours and minutes take their place.
    EXPECT_EQ(showsAt(end - 9 * day - 1), "<color=#ffffff>Days left: 9</color>");
    EXPECT_EQ(showsAt(end - 3 * day - 1), "<color=#ff2a00>Days left: 3</color>");
    EXPECT_EQ(showsAt(end - 20 * 3'600'000), "<color=#ff2a00>20 h 0 min</color>");
    // Nothing is refreshed here, so the row has to count down by itself. Just under two seconds
    // after 20 hours were left, it is 19 hours and 59 minutes.
    Seconds(2);
    EXPECT_EQ(Text("left"), "<color=#ff2a00>19 h 59 min</color>");
    // The moment of the end already belongs to the time after the season. The next one is asked
    // for only at the refresh, a day later.
    EXPECT_EQ(showsAt(end), "The season has ended.");
    EXPECT_THAT(Sent("Season.GetSeason"), IsEmpty());
}

// The service's clock may be behind this one, so that its answer brings the same season again.
TEST_F(PassTest, AsksOnceForTheNextSeason) {
    OpenPass();
    clock.SetUtc(refresh);
    Refresh();
    EXPECT_EQ(Sent("Season.GetSeason").size(), 1u);
    // Each answer is a new object with the same season in it, whose refresh is still due. If that
    // led to another request, the client and the service would go round in a circle.
    for (int i = 0; i < 3; ++i) {
        Season().ResetSeason(MakePtr<Pb::Season>(*Season().seasonData()));
        Post("OnRequestSeasonSuccess");
        Refresh();
    }
    // Covers all three answers, since the log was last emptied before the loop.
    EXPECT_THAT(Sent("Season.GetSeason"), IsEmpty());
    EXPECT_EQ(Text("dates"), "The season has ended.");

    // Now the answer is a season that really is another, and the panel has to take it over without
    // being refreshed.
    Season().ResetSeason(FromText<Pb::Season>(Engine::Format(
        "season_id: 3 start_at: {0} end_at: {1} refresh_at: {1}", refresh, refresh + 56 * day)));
    Post("OnRequestSeasonSuccess");
    EXPECT_EQ(Text("title"), "Season 3");
    EXPECT_EQ(Text("experience"), "0/100");
    EXPECT_THAT(Sent("Season.GetSeason"), IsEmpty());
    // The season that was running a moment ago has become the last one.
    EXPECT_TRUE(Shows("lastSeason"));
}

TEST_F(PassTest, ShowsOffTheLastBigRewardAndThoseBetween) {
    // The last of the four, 30, is the big reward. The two between, 10 and 20, get an icon each,
    // and 5 gets none.
    tables.SeasonConfigMgr->SeasonById.At(2)->BigRewards = {5, 10, 20, 30};
    OpenPass();
    const auto icons = Find("milestones")->GetAllInChildren<ExtraAwardIconController>();
    ASSERT_EQ(icons.size(), 2u);
    EXPECT_EQ(TextOf(icons[0]->GetObject()->Descendant("levelText")), "Level 10")
        << "without the premium pass";
    EXPECT_EQ(Text("bigText"), "Level 30");
    Season().BuyPremiumPassRewardsSuccess();
    Season().SetPassRewardsInfo(true, 10);
    // Only the block is filled again, without an event, and the icons fetched before have to show
    // the change.
    Block()->FlushSeasonLevel();
    EXPECT_TRUE(icons[0]->GetObject()->Descendant("claimed")->IsActive());
    EXPECT_FALSE(icons[0]->GetObject()->Descendant("locked")->IsActive());
    // Level 20 isn't reached yet, so the tap tells which level the reward belongs to.
    Tap(icons[1]->GetObject());
    EXPECT_EQ(Text("state"), "Reward of level 20");

    Own(ItemId::BattlePassExp, 9999);
    Block()->FlushSeasonLevel();
    EXPECT_EQ(Text("bigText"), "Collect");
    // Signing in anew takes the premium pass away. It also puts the experience back to 900, so the
    // high amount has to be given again afterwards.
    SignInWith("");
    Own(ItemId::BattlePassExp, 9999);
    Refresh();
    EXPECT_EQ(Text("bigText"), "Premium pass needed");
    Own(ItemId::BattlePassExp, 900);

    // While the last season is shown, the present level counts, and what was claimed there.
    Season().RecovedLastSeasonData(FromText<Pb::PbSeasonArchive>(
        "season_data { season_instance_id: 1 battle_exp: 9999 premium_pass_rewards: 30 }"));
    Tap(Find("lastSeason"));
    EXPECT_EQ(Text("bigText"), "Level 30");
    // The last season's record holds the reward of level 30 as claimed, so reaching that level now
    // gives "Collected" and not "Collect".
    Own(ItemId::BattlePassExp, 9999);
    Refresh();
    EXPECT_EQ(Text("bigText"), "Collected");
}

TEST_F(PassTest, TheDetailTellsAllAboutAReward) {
    OpenPass();
    // Hands a reward straight to the block, so that things can be shown which the list may not
    // have. It is always a free one of level 12, two levels above the player.
    const auto show = [&](std::int32_t item, std::int32_t count) {
        Pb::PlayerItem reward;
        reward.set_id(item);
        reward.set_value(count);
        Block()->ShowItemDetailedInfo(reward, 12, false);
    };
    show(502000, 20); // of the Mallet, which he doesn't have
    EXPECT_EQ(Text("state"), "Reward of level 12");
    EXPECT_EQ(TextOf(Find("detail")->Descendant("locked")->Descendant("words")), "Level 12");
    EXPECT_EQ(Text("gain"), "×20");
    // Taken from the table rather than written out, so the test holds when the cost of the upgrade
    // is changed.
    const std::int32_t need = tables.GetTank(2000)->UpgradedConfig->GetConfig(2)->ItemCount;
    EXPECT_EQ(Text("need"), "0/" + std::to_string(need));
    // Without the crew member there is no amount to count towards, and no card to look at.
    show(5270101, 10);
    EXPECT_EQ(Text("need"), "Not in your crew yet");
    EXPECT_FALSE(Shows("view"));
    // Of a single piece no amount is shown.
    show(8101, 1);
    EXPECT_FALSE(Shows("material"));
    EXPECT_TRUE(Shows("view"));
    EXPECT_EQ(Text("amount"), "");
    // A brace left in the text would be a placeholder that nothing was put into.
    EXPECT_EQ(Text("description").find('{'), std::string::npos) << "with the odds in their places";
}

// --- purchases

TEST_F(PassTest, ThePremiumPassIsBoughtOnceItCanBePaid) {
    OpenPass();
    // The button only opens a dialog. It lies on the overlay and outside the panel, so it is
    // looked up there.
    const auto buy = [&](const char* button) {
        Tap(Find(button));
        Tap(stage.overlay->Descendant("BuyUI")->Descendant("buy"));
    };
    requests.Take();
    // The 1000 credits that the player starts with are enough.
    buy("buy");
    EXPECT_THAT(requests.Take(), ElementsAre("Season.BuyPremiumBattlePass"));
    // The second button leads to the same purchase. With 299 credits the client says no by itself
    // and doesn't trouble the service.
    Own(ItemId::Credits, 299);
    buy("premium");
    EXPECT_EQ(Tip(), "Not enough credits");
    EXPECT_THAT(requests.Take(), IsEmpty());
    Season().BuyPremiumPassRewardsSuccess();
    // Only the success takes the offers away and opens the screen for what was unlocked. The
    // request alone changes nothing in the panel.
    Post("BuyPremiumBattlePassSuccess");
    EXPECT_FALSE(Find("buy")->IsActive() || Find("premium")->IsActive() || Find("lock")->IsActive());
    EXPECT_TRUE(IsOpened("SeasonUnLock"));
}

TEST_F(PassTest, OffersOneLevelOrUpToTen) {
    // Offers levels from this one on, with 30 as the highest that can be reached.
    const auto offer = [&](std::int32_t level) {
        SeasonLevelUpController::Show(level, 30);
        stage.Step();
        panel = stage.overlay->Descendant("SeasonLevelUp");
    };
    // Puts the level to be reached, the price and the label of the larger offer into one line,
    // with a dash when that offer is hidden.
    const auto words = [&] {
        return Engine::Format("{0} {1} {2}", Text("to"), Text("cost"),
                              Find("many")->IsActive() ? TextOf(Find("many")->Descendant("label")) : "-");
    };
    offer(3);
    // One level from 3 leads to 4 for 60, and ten lead to 13 for 600.
    EXPECT_EQ(words(), "4 60 +10");
    Tap(Find("many"));
    EXPECT_EQ(words(), "13 600 +10");
    Tap(Find("one"));
    EXPECT_EQ(words(), "4 60 +10");
    offer(28);
    // From 28 only two levels are left below the top, so the larger offer shrinks to +2 and costs
    // twice 120.
    EXPECT_EQ(words(), "29 120 +2");
    Tap(Find("many"));
    requests.Take();
    // One credit less than the 240 for both levels. A refusal leaves the dialog open, while the
    // purchase below closes it.
    Own(ItemId::Credits, 239);
    Tap(Find("coin"));
    EXPECT_EQ(Tip(), "Not enough credits");
    EXPECT_TRUE(panel->IsActive());
    Own(ItemId::Credits, 240);
    Tap(Find("coin"));
    EXPECT_THAT(requests.Take(), ElementsAre("Season.BuyBattlePassLevel level: 2"));
    EXPECT_FALSE(panel->IsActive());
    offer(29);
    EXPECT_EQ(words(), "30 120 -");
    // With one level to go there is a single offer, which moves to the middle.
    EXPECT_FLOAT_EQ(Find("one")->LocalPosition().x, 0);
}

TEST_F(PassTest, AMilestoneSellsTheLevelsUpToIt) {
    Own(ItemId::BattlePassExp, 4300); // level 32
    OpenPass();
    ScrollTo(1);
    // Level 40 is a milestone, and from 32 it takes 8 levels to get there.
    Tap(Cell(40)->Descendant("head"));
    const Ref<Object> dialog = stage.overlay->Descendant("ConfirmPanel");
    // The dialog is used right below, so the test has to stop here if there is none.
    ASSERT_TRUE(dialog && dialog->IsActiveInScene());
    requests.Take();
    for (const auto& label : dialog->GetAllInChildren<Engine::Text>())
        if (label->GetText() == "Buy") Tap(label->GetObject());
    EXPECT_THAT(requests.Take(), ElementsAre("Season.BuyBattlePassLevel level: 8"));
    // Level 38 isn't a milestone, and in a season that is over nothing is sold even at one. The
    // purchase has closed the dialog, so one check afterwards covers both taps.
    Tap(Cell(38)->Descendant("head"));
    Season().isCurrentSeason = false;
    Tap(Cell(40)->Descendant("head"));
    EXPECT_FALSE(dialog->IsActiveInScene());
    Season().isCurrentSeason = true;
}

TEST_F(PassTest, BoughtLevelsAreCelebrated) {
    Own(ItemId::BattlePassExp, 950);
    OpenPass();
    Own(ItemId::BattlePassExp, 1230); // from 10 to 13
    // The event carries no numbers. The pass must still know the level it showed before, 10, to
    // see that there are three new ones.
    Post("BuyBattlePassLevelSuccess");
    stage.Step(2);
    // 1230 is 30 past the beginning of level 13.
    EXPECT_EQ(Text("experience"), "30/100");
    ASSERT_TRUE(IsOpened("SeasonUnLock"));
    panel = stage.canvas->Descendant("SeasonUnLock");
    EXPECT_EQ(Text("headline"), "Pass level 13");
    EXPECT_EQ(Text("count"), "New rewards: 1") << "of 11 and 13 none, of 12 one for everybody";
}

TEST_F(PassTest, TheUnlockScreenListsWhatCanBeClaimedNow) {
    // Index 4 is level 5. Its free reward gets a known id, which the lists below expect as their
    // last entry.
    tables.SeasonConfigMgr->GetBattlePassPrototype(2)->Levels[4].NormalRewards[0].set_id(3);
    panel = stage.Open("UI/Season/SeasonUnLock");
    // The screen covers the levels after before, up to and including level: 5 and 3 mean levels 4
    // and 5.
    const auto list = [&](bool isUnlock, std::int32_t level, std::int32_t before) {
        Arguments args{isUnlock, level, before};
        panel->Get<SeasonUnLockController>()->Refresh(args);
        stage.Step();
        std::vector<std::int32_t> items;
        for (const auto& icon : Find("list")->GetAllInChildren<AwardIconController>())
            items.push_back(icon->PlayerItem().id());
        return items;
    };
    EXPECT_THAT(list(false, 5, 3), ElementsAre(3));
    Season().BuyPremiumPassRewardsSuccess();
    EXPECT_THAT(list(false, 5, 3), ElementsAre(5270101, 502000, 8102, 7, 3))
        << "the premium ones of each level first";
    EXPECT_THAT(list(true, 3, 0), ElementsAre(2, 4, 502000, 5, 3, 4));
    // No level lies between 5 and 5. The list is empty, and the count is hidden rather than shown
    // as 0.
    EXPECT_THAT(list(false, 5, 5), IsEmpty());
    EXPECT_FALSE(Shows("count"));
}

// --- cells

TEST_F(PassTest, RewardsStandSideBySideAndPremiumOnesInPairs) {
    // A row made by hand, so that the numbers of rewards are those the layout needs: five free
    // ones and three premium ones.
    const auto row = MakePtr<BattlePassLevel>();
    row->Level = 20;
    for (int i = 0; i < 5; ++i)
        row->NormalRewards.Add()->set_id(3);
    for (int i = 0; i < 3; ++i)
        row->PremiumRewards.Add()->set_id(4);
    panel = stage.Open("UI/Season/SeasonIcon");
    // With both anchors in one point the cell keeps its own size and doesn't stretch with the
    // stage, which the positions below rely on.
    Engine::Rectangle::Need(*panel).SetAnchors(Engine::Vector2(0.5f), Engine::Vector2(0.5f));
    const auto cell = panel->Get<SeasonIconController>();
    // The wider side decides: five free rewards take 5 times 220, three premium ones in pairs only
    // two columns.
    EXPECT_EQ(cell->GetItemSize(row), Engine::Vector2(1100, 880));
    cell->FlushSeasonIcon(row, 10, nullptr, nullptr, 0, 0, nullptr);
    std::vector<Engine::Vector2> standard, premium;
    for (const auto& icon : panel->GetAllInChildren<AwardIconController>())
        (icon->IsPremium() ? premium : standard).emplace_back(icon->GetObject()->LocalPosition());
    using Point = Engine::Vector2;
    // Five places, 220 apart and centred on 0, run from -440 to 440.
    EXPECT_THAT(standard, testing::UnorderedElementsAre(Point(-440, -20), Point(-220, -20), Point(0, -20),
                                                        Point(220, -20), Point(440, -20)));
    // The first two share a column, one above the other, and the third begins the next column at
    // the top.
    EXPECT_THAT(premium,
                testing::UnorderedElementsAre(Point(-440, 110), Point(-440, -110), Point(-220, 110)));
    EXPECT_TRUE(Find("levelGround")->Get<Engine::Image>()->IsEnabled()) << "its levels can be bought";
    row->Level = 25;
    row->PremiumRewards.Clear();
    row->NormalRewards.Clear();
    // The same cell is filled again, as a list does it. The icons and the ground of the former row
    // must be gone, and even without rewards the cell stays one column wide.
    cell->FlushSeasonIcon(row, 10, nullptr, nullptr, 0, 0, nullptr);
    EXPECT_EQ(cell->GetItemSize(row), Engine::Vector2(220, 880));
    EXPECT_FALSE(Find("levelGround")->Get<Engine::Image>()->IsEnabled());
    EXPECT_THAT(panel->GetAllInChildren<AwardIconController>(), IsEmpty());
}

// --- the end of a season

TEST_F(PassTest, TheHonourOfTheTanksIsShownOnce) {
    SignInWith("", "tanks { tanks { id: 1 prototype_id: 2000 level: 1 cups: 500 }"
                   " tanks { id: 2 prototype_id: 2303 level: 1 cups: 501 } }");
    // The limit is 501, so of the two tanks one reaches it exactly and the other misses it by one.
    tables.SeasonConfigMgr->HonorPointPrototypes[1]->TankCups = 501;
    Season().isPopUp = true;
    // Made before the screen is opened and tapped, so that it hears the event.
    EventLog events({"GetHonorPointSuccess"});
    SeasonHonorAwardController::ShowSeasonHonorAward();
    stage.Step();
    panel = stage.overlay->Descendant("SeasonHonorAward");
    EXPECT_EQ(Text("title"), "Season 2 begins: your honour");
    std::vector<Engine::Color> colors;
    for (const auto& text : panel->GetAllInChildren<Engine::Text>())
        if (text->GetObject()->Name() == "cups") colors.push_back(text->GetColor());
    ASSERT_EQ(colors.size(), 2u);
    EXPECT_NE(colors[0], colors[1]) << "gold from 501 cups on";
    for (const auto& label : panel->GetAllInChildren<Engine::Text>())
        if (label->GetText() == "Collect") Tap(label->GetObject());
    EXPECT_THAT(events.Take(), ElementsAre("GetHonorPointSuccess"));
    // Collecting closes the screen and also takes back the note that it has to pop up.
    EXPECT_FALSE(panel->IsActive() || Season().isPopUp);
}

// The honour is given for the cups that the tanks had. When the season ends, many cups become fewer.
TEST_F(PassTest, TheHonourIsThatOfTheSeasonsEnd) {
    SignInWith("", "tanks { tanks { id: 1 prototype_id: 2000 level: 1 cups: 1500 } }");
    // Counted before the season changes, for comparison with what the screen says afterwards.
    const std::int32_t honour = Season().GetTankTotleHonor();
    Season().ResetSeason(FromText<Pb::Season>("season_id: 3"));
    // If the change of season lowered nothing, the checks below would hold for either amount and
    // prove nothing.
    ASSERT_LT(Season().GetTankTotleHonor(), honour);
    SeasonHonorAwardController::ShowSeasonHonorAward();
    stage.Step();
    panel = stage.overlay->Descendant("SeasonHonorAward");
    EXPECT_EQ(Text("total"), std::to_string(honour));
    // The tank's cups, too, are those from before the change, so that the rows agree with the
    // total.
    EXPECT_EQ(TextOf(panel->GetInChildren<TankHonorIconController>()->GetObject()->Descendant("cups")),
              "1500");
}

TEST_F(PassTest, BearsAPlayerWithoutASeason) {
    // Signs in with nothing at all, unlike SignInWith, which always brings a season.
    SignIn("");
    OpenPass();
    EXPECT_EQ(Text("title"), "The season hasn't begun yet.");
    for (const char* button : {"all", "buy"})
        Tap(Find(button));
    Post("BuyBattlePassLevelSuccess");
    Post("ReceiveBattlePassRewardSuccess");
    Post("OnRequestSeasonSuccess");
    // The prefix fits every request of the season, and the log wasn't emptied before. Opening, the
    // taps and the events must all have sent none.
    EXPECT_THAT(Sent("Season."), IsEmpty());
}
