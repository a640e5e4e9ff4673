// The season as a player meets it: from the hall, with the services behind it.

#include "data/inventory/ItemEntityData.h"
#include "data/records/ErrorCode.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/Format.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/Reveal.h"
#include "fixtures/RoomForTexts.h"
#include "fixtures/WholeClient.h"
#include "localworld/world/Calendar.h"
#include "localworld/world/World.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/season/pass/AwardIconController.h"
#include "ui/season/tasks/TaskProcessController.h"

using Client::UI::MainTabMenu;
using Client::UI::MainUIMenuManager;
using Client::UI::SeasonUI::AwardIconController;
using Client::UI::SeasonUI::TaskProcessController;

namespace {

// The helpers are static and read the client's singletons, so they answer for the WholeClient that
// is running, and are of use only once it has entered the hall. Nothing read through them should
// be kept across a restart or a turn of the season, except as a plain number to compare with.
class WholeSeason : public testing::Test {
protected:
    static SeasonData& Season() { return *PlayerData::Instance().SeasonData; }
    static std::int32_t Count(std::int32_t item) {
        return PlayerData::Instance().ItemEntities->GetItemCount(item);
    }
    // Menus are compared by address: each MenuType is one object, and the manager refers to the
    // current one.
    static bool IsAt(const MenuType& menu) { return &MainUIMenuManager::Instance().CurrentMenu() == &menu; }
    // The first reward of this kind that waits to be claimed.
    template <class Icon>
    static void TapWaiting(WholeClient& game) {
        const auto menu = game.World().FindByTag("MainUICanvas");
        for (const auto& icon : menu->GetAllInChildren<Icon>()) {
            // The glow marks a reward that waits. It is used without a check, so an Icon type
            // given here must have a descendant of that name.
            const auto glow = icon->GetObject()->Descendant("glow");
            if (!glow->IsActive()) continue;
            const Engine::Rectangle& place = Engine::Rectangle::Need(*glow);
            // A script's tap takes fractions of the screen and not pixels: the middle of a glow at
            // 640 on a screen 1280 wide becomes 0.5.
            const Engine::Vector2 at =
                place.LocalToScreen({0, 0}) / game.World().Part<Engine::Interface>().ScreenSize();
            game.Play(Engine::Format("tap {0},{1}\nwait 1", at.x, at.y));
            // One reward per call, which lets the tests expect a count that falls by exactly one.
            return;
        }
        // This leaves only the helper. The calling test goes on and fails again at its next count.
        FAIL() << "nothing waits";
    }
    static std::int64_t SeasonEnd() { return Season().seasonData()->refresh_at(); }
    static void SkipTo(WholeClient& game, std::int64_t time) {
        // The argument is a point in time, in UTC milliseconds like the client's clock, and the
        // clock is moved by the difference.
        game.Skip(std::chrono::milliseconds(time - game.clock.UtcMilliseconds()));
    }
};

} // namespace

TEST_F(WholeSeason, ThePassIsClaimedAndBought) {
    WholeClient game;
    game.EnterHall();
    // The badge of the hall before anything is claimed, to be compared with the one at the end.
    const std::string dots = game.TextOf("seasonPoint/label");
    game.Play(R"(
        tap Season
        wait SeasonAward
        wait 0.5
        picture SeasonPass.png
        tap AboutSeason
        wait 0.2
        picture SeasonAbout.png
        tap milestone/bottomIcons/icon[2]
        wait 0.5
        picture SeasonReward.png
        tap closeDetail)");
    // At least two have to wait: one is claimed by its own icon, and "all" needs something left to
    // prove that it works.
    const std::int32_t waiting = Season().GetSeasonAwardRedDot();
    ASSERT_GT(waiting, 1);

    TapWaiting<AwardIconController>(game);
    // What was claimed is revealed over the page, so the reveal must be left before the next tap
    // can reach the page.
    LeaveReveal(game);
    EXPECT_EQ(Season().GetSeasonAwardRedDot(), waiting - 1);
    game.Play("tap all");
    LeaveReveal(game);
    EXPECT_EQ(Season().GetSeasonAwardRedDot(), 0);

    // Both purchases end in SeasonUnLock, which has to be closed with "OK" before the pass can be
    // used again. The levels are bought second, so the last picture shows the premium pass with
    // its raised level.
    game.Play(R"(
        tap premium
        wait BuyUI
        picture SeasonBuy.png
        tap window/buy
        wait SeasonUnLock
        wait 1
        picture SeasonPremium.png
        tap "OK"
        wait SeasonAward
        tap levels
        wait SeasonLevelUp
        tap many
        picture SeasonLevels.png
        tap cost
        wait SeasonUnLock
        wait 1
        picture SeasonRisen.png
        tap "OK"
        wait SeasonAward
        wait 0.5
        picture SeasonPassPremium.png)");
    EXPECT_TRUE(Season().isBuyPremium());
    // The number follows from the level that the player starts with and from how many levels
    // "many" adds; a change to either moves it.
    EXPECT_EQ(Season().GetSeasonLevel(), 22);
    game.Play("tap home\nwait seasonPoint");
    // The badge has to agree with the season's own total, and to differ from the earlier text, so
    // a badge that was never redrawn is noticed.
    EXPECT_EQ(game.TextOf("seasonPoint/label"), std::to_string(Season().SeasonRedDot()));
    EXPECT_NE(game.TextOf("seasonPoint/label"), dots);
}

TEST_F(WholeSeason, TasksAreClaimed) {
    WholeClient game;
    game.EnterHall();
    game.Play(R"(
        tap Season
        wait SeasonAward
        tap "Tasks"
        wait SeasonTask
        wait 0.5
        picture SeasonTasks.png)");
    // More than two are needed for the three ways to claim: the "claim" button, a single glowing
    // icon, and "all" for the rest.
    const std::int32_t waiting = Season().SeasonTaskRedDot(), experience = Count(ItemId::BattlePassExp);
    ASSERT_GT(waiting, 2);
    game.Play(R"(
        tap claim
        wait 4)");
    EXPECT_EQ(Season().SeasonTaskRedDot(), waiting - 1);
    EXPECT_GT(Count(ItemId::BattlePassExp), experience);
    // The experience from a task may raise the level, which opens SeasonUnLock over the tasks.
    // Whether it does depends on the amounts, so the window is closed only if it is there.
    if (IsAt(MenuType::SeasonUnLock)) game.Play("tap \"OK\"");
    TapWaiting<TaskProcessController>(game);
    game.Play("wait 3");
    if (IsAt(MenuType::SeasonUnLock)) game.Play("tap \"OK\"");
    EXPECT_EQ(Season().SeasonTaskRedDot(), waiting - 2);
    game.Play("tap all");
    LeaveReveal(game);
    EXPECT_EQ(Season().SeasonTaskRedDot(), 0);
    // All finished tasks have been claimed by now, so the goal that is tapped belongs to one still
    // to be fulfilled.
    game.Play(R"(
        tap "Season"
        wait 0.5
        picture SeasonTasksAll.png
        tap goal[4]
        wait 0.5)");
    EXPECT_TRUE(IsAt(MenuType::Main)) << "to fight for what is missing";
}

// When a season ends, whatever is open shows the next one, and nothing sells the old one any more.
TEST_F(WholeSeason, TurnsWhileTheClientIsOpen) {
    // The way is put behind "tap ", so the first one plays "tap premium" and then waits for BuyUI.
    // The offer is what must be gone from the screen once the season has turned.
    const struct {
        const char *way, *offer;
    } places[] = {{"premium \n wait BuyUI", "BuyUI"},
                  {"levels \n wait SeasonLevelUp", "SeasonLevelUp"},
                  {"\"Tasks\" \n wait SeasonTask", "claim"},
                  {"home \n wait seasonPoint", "SeasonAward"}};
    for (const auto& [way, offer] : places) {
        SCOPED_TRACE(offer);
        WholeClient game;
        game.EnterHall();
        game.Play("tap Season \n wait SeasonAward \n tap " + std::string(way));
        const std::int32_t old = Season().SeasonId();
        // One second behind the end, so that the season is surely over and not just ending.
        SkipTo(game, SeasonEnd() + 1000);
        game.Until([&] { return Season().SeasonId() != old; });
        // The new id can be there before the screen follows, so the open menu gets some frames to
        // redraw or close.
        game.Frames(30);
        game.Play("picture SeasonNew-" + std::string(offer) + ".png");
        EXPECT_EQ(Season().GetSeasonLevel(), 1);
        EXPECT_FALSE(game.Sees(offer));
        // The last way is in the hall already, the others have to return to it. The number there
        // must match the honour points that the player holds after the turn.
        if (!IsAt(MenuType::Main)) game.Play("tap home \n wait seasonPoint \n wait 1");
        EXPECT_EQ(game.TextOf("honorBtn/number"), std::to_string(Count(ItemId::HonorPoint)));
    }
    // The rewards of the last season can still be had.
    WholeClient game;
    game.EnterHall();
    const std::int32_t old = Season().SeasonId();
    // This part has a client of its own and turns its season in the hall, so the page is first
    // opened with the new season.
    SkipTo(game, SeasonEnd() + 1000);
    game.Until([&] { return Season().SeasonId() != old; });
    game.Play("tap Season \n wait SeasonAward \n wait 0.5");
    EXPECT_EQ(game.TextOf("info/*title"), "Season " + std::to_string(Season().SeasonId()));
    game.Play("tap lastSeason \n wait 0.5 \n picture SeasonLast.png \n tap all");
    LeaveReveal(game);
    // After the tap on lastSeason the same call answers with the old id, so SeasonId() tells the
    // season on display and not the running one.
    EXPECT_EQ(Season().SeasonId(), old);
}

TEST_F(WholeSeason, ANewDayReachesTheOpenHall) {
    WholeClient game;
    game.EnterHall();
    const std::string waiting = game.TextOf("Activity/point/label");
    game.Skip(15h); // midnight signs him in
    // Nothing is tapped in between: the label has to change in the hall that is already open.
    game.Until([&] { return game.TextOf("Activity/point/label") != waiting; });
}

TEST_F(WholeSeason, ALoginBehindItsEndBringsTheHonour) {
    WholeClient game;
    game.EnterHall();
    // Both are copied before the restart, since afterwards the same calls answer for the new
    // season.
    const std::int32_t honour = Count(ItemId::HonorPoint), old = Season().SeasonId();
    // The time passes before the restart, so the season has already ended when the player logs in,
    // unlike in the test above where it turns under an open client.
    SkipTo(game, SeasonEnd() + 1000);
    game.Restart();
    game.EnterHall();
    // The window has to come up by itself; no tap asks for it.
    game.Until([&] { return game.Sees("SeasonHonorAward"); });
    EXPECT_NE(Season().SeasonId(), old);
    EXPECT_EQ(Season().lastSeason()->season_instance_id(), old);
    EXPECT_GT(Count(ItemId::HonorPoint), honour);
    game.Play(R"(
        wait 0.5
        picture SeasonHonour.png
        tap "Collect"
        wait gone SeasonHonorAward)");
    // The server must have moved on too, and that for every player of its world, not only for the
    // one who logged in.
    game.OnServer([](LocalWorld::World& world) {
        for (const auto& [id, player] : world.players)
            EXPECT_EQ(player.season.season_instance_id(), LocalWorld::CurrentSeason().season_id()) << id;
    });
}

TEST_F(WholeSeason, StaysUsableWhenAllIsRefused) {
    WholeClient game;
    game.EnterHall();
    // The refusals are set up only after the hall is entered, so the season has been loaded
    // normally. Season.GetSeason is among them, which means that a refused claim can't be put
    // right by fetching the season again.
    for (const char* command :
         {"Season.ReceiveBattlePassReward", "Season.OneClickBattlePass", "Season.BuyPremiumBattlePass",
          "Season.BuyBattlePassLevel", "Season.ReceiveTaskCountReward", "Season.OneClickReceive",
          "Task.ReceiveTaskReward", "Season.GetSeason"})
        game.GameService().Run([&] {
            game.GameService().commands.Script(command,
                                               {LocalWorld::Reply::Error(ErrorCode::ErrInvalidParameter)});
        });
    const std::int32_t waiting = Season().SeasonRedDot();
    game.Play("tap Season\nwait SeasonAward");
    TapWaiting<AwardIconController>(game);
    game.Play(R"(
        tap all
        wait 1
        tap premium
        tap window/buy
        wait 1
        tap levels
        tap cost
        wait 1
        tap "Tasks"
        wait SeasonTask
        tap claim
        wait 1
        tap all
        wait 1)");
    TapWaiting<TaskProcessController>(game);
    // Not one of the claims went through, so the total must be as before. A client that marked a
    // reward as claimed before the server agreed would show fewer.
    EXPECT_EQ(Season().SeasonRedDot(), waiting);
    // The season ends while the new one can't be fetched. The pages must still open and lead home
    // with what the client has.
    SkipTo(game, SeasonEnd() + 1000);
    game.Play(R"(
        tap "Season pass"
        wait 1
        tap "Tasks"
        wait 1
        tap home
        wait Pattern)");
}

// Without a season the hall doesn't lead to its menu, but links from items do.
TEST_F(WholeSeason, NeedNotBeThere) {
    // The seasons are disabled as the client's world is set up, so the player never gets one in
    // this session.
    WholeClient game({.sql = "UPDATE seasons SET status = 'disable'"});
    game.EnterHall();
    game.Play("tap Season\nwait \"The season hasn't begun yet.\"");
    EXPECT_TRUE(IsAt(MenuType::Main));
    // The button only gives its message, so the menu is asked for directly.
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Season);
    // With nothing to claim, "all" has to be harmless: the waits and pictures behind it still have
    // to be reached.
    game.Play(R"(
        wait SeasonAward
        tap all
        picture SeasonNone.png)");
    for (const char* offer : {"buy", "premium", "buyLevels", "levels"})
        EXPECT_FALSE(game.Sees(offer)) << offer;
    game.Play(R"(
        tap "Tasks"
        wait SeasonTask
        tap all
        tap ofSeason
        tap ofWeek
        picture SeasonNoneTasks.png
        tap home
        tap player
        wait "Joined*"
        tap season
        picture Profile-NoSeason.png
        tap home
        wait Season)");
}

// The client speaks Chinese here, so the tab is tapped by its Chinese label; the parts with names
// of their own are found as in English.
TEST_F(WholeSeason, FitsWidePhonesAndShortTexts) {
    WholeClient game({.language = "zh_CN", .width = 1560});
    game.EnterHall();
    PlayWithRoomForTexts(game, R"(
        tap Season
        wait SeasonAward
        wait 0.5
        picture SeasonPass-wide.png
        tap buyLevels
        wait SeasonLevelUp
        picture SeasonLevels-wide.png
        tap close
        tap "任务"
        wait SeasonTask
        wait 0.5
        picture SeasonTasks-wide.png)");
}
