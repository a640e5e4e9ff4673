/*
 * Drives a whole client, with its service, from the hall through the choice of a mode and the
 * queue into a battle. Play runs little scripts of taps, waits and pictures, while Until runs the
 * game on until a condition holds. Between the scripts the tests read the client's shared state,
 * such as the menus, the player's data and the battle manager. Other tests move the clock to the
 * full hour, throw the player out at various moments, or queue with a team.
 */
#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/physics/Physics.h"
#include "engine/sound/Sounds.h"
#include "fixtures/WholeBattle.h"
#include "localworld/world/Topics.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"

using Client::Battle::BattleManager;
using Client::UI::MainTabMenu;
using Client::UI::MainUIMenuManager;

namespace {

// Queues as the hall's button does.
void Queue(std::int32_t battle) {
    // The screen opens before the request goes out, so that a queue which fails at once finds it
    // open and can lead back to the hall.
    PlayerData::Instance().BattleId = battle;
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::MatchUI);
    ServiceUtil::Queue(1, battle);
}

} // namespace

TEST(IntoBattle, LeadsFromTheHallThroughTheChoiceOfAMode) {
    for (const auto& [language, width] : {std::pair("en_US", 1280), std::pair("zh_CN", 1560)}) {
        // Language and width are fixed when a client is made, so each pair needs its own.
        WholeClient game({.language = language, .width = width});
        game.EnterHall();
        const std::string name = std::string("picture IntoBattle-") + language;
        game.Play("tap Pattern \n wait BattlePatternUI \n wait 0.5");
        game.Play(name + "-modes.png");
        game.Play("tap 3 \n tap alone \n wait gone alone \n tap battle \n wait members \n wait 1");
        EXPECT_EQ(PlayerData::Instance().BattleId / 100, 3); // a storm for single players
        game.Play(name + "-queue.png");
        game.Play("tap panel/button \n tap action \n wait battle");
        // Menus are told apart by their address, so this compares identity, not content.
        EXPECT_EQ(&MainUIMenuManager::Instance().CurrentMenu(), &MenuType::Main);
        game.Play("wait 1");
        game.Play(name + "-hall.png");
        game.Play("tap battle \n wait VSUI within 60 \n wait 1.3");
        game.Play(name + "-board.png");
        game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    }
}

// At the full hour the choice is open, and a party is about to be chosen. What it shows then is what the
// hall's button names and leads to.
TEST(IntoBattle, GoesOnToTheNewBattleOfTheHour) {
    WholeClient game;
    game.EnterHall();
    game.Play("tap Pattern \n wait BattlePatternUI \n tap 2/new \n wait gone 2/new \n wait 2");
    const std::string before = game.TextOf("2/map");
    game.Skip(59min);
    // The skip stops short of the hour, and this waits for its last second: 3'599'000 ms is 59:59.
    // The choice that the next tap opens is then still open when the hour turns.
    game.Until([&] { return game.clock.UtcMilliseconds() % 3'600'000 > 3'599'000; }, 90s);
    game.Play("picture Modes-before.png \n tap 3");
    game.Until([&] { return game.TextOf("2/map") != before; });
    game.Play("wait 0.5 \n picture Modes-after.png");
    const std::string now = game.TextOf("2/map");
    game.Play("tap 2/map \n wait battle \n wait 0.5");
    EXPECT_EQ(game.TextOf("Pattern/map"), now);
    game.Play("picture Modes-hall.png \n tap battle \n wait waiting \n wait 1 \n picture Modes-queue.png");
    // Quotes ask for a text on the screen, names without them for a widget.
    EXPECT_TRUE(game.Sees("\"" + now + "\""));
}

TEST(IntoBattle, LeavesALeaderAtHisChoiceWhenTheHourIsOver) {
    constexpr std::int64_t kHour = 3'600'000;
    WholeClient game;
    game.EnterHall();
    WholeBattle::FormTeam(game, PlayerData::Instance().CurrentBattleId());
    game.Play("tap Pattern \n wait BattlePatternUI \n wait 1");
    for (const std::int64_t ahead : {0, 3000}) { // the service tells him, or he asks for it in time
        SCOPED_TRACE(ahead);
        // Read anew in each round, since the first hour has already changed it. The wait below
        // ends only if the next hour brings a different battle.
        const std::int32_t before = PlayerData::Instance().TeamData->BattleId();
        // At 34:56 past the hour, 2'096'000 ms have gone, so the skip is 1'504'000 ms. With 3000
        // ahead it is 1'501'000 and stops three seconds early.
        game.Skip(std::chrono::milliseconds(kHour - game.clock.UtcMilliseconds() % kHour - ahead));
        game.Until([&] { return PlayerData::Instance().TeamData->BattleId() != before; });
        game.Play("wait 2");
        EXPECT_TRUE(MainUIMenuManager::Instance().CheckUIActive(MenuType::BattlePatternUI));
        EXPECT_EQ(PlayerData::Instance().TeamData->BattleId(), PlayerData::Instance().CurrentBattleId());
    }
}

// The service names all modes, so that a newcomer sees what there is to win.
TEST(IntoBattle, ShowsANewcomerAllModesWithTheirCups) {
    WholeClient game({.player = PlayerKind::Trained});
    game.EnterHall();
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::BattlePatternUI);
    // The waits for the two texts are the whole check here.
    game.Play("wait \"Opens at 60 cups\" \n wait 1 \n picture Modes-newcomer.png \n tap 2/locked");
    game.Play("wait \"You need more cups for this mode.\"");
}

TEST(IntoBattle, CanBeLeftAtAnyMoment) {
    // Each moment is named by a widget that is in sight then.
    const char* const moments[]{"waiting", "success", "VSUI", "map"};
    WholeClient game;
    // Eight rounds share one client, so each also shows that the one before left nothing behind
    // that keeps the player from queueing again.
    for (const bool isKicked : {true, false})
        for (const std::string moment : moments) {
            SCOPED_TRACE(moment + (isKicked ? ", kicked" : ", cut off"));
            game.EnterHall();
            const std::int64_t own = PlayerData::OwnId();
            Queue(201);
            // For the map no widget is awaited: the battle manager's existence marks the moment.
            if (moment == "map")
                game.Until([] { return !!BattleManager::Instance; }, 60s);
            else
                game.Play("wait " + moment + " within 60");
            WholeBattle::ThrowOut(game, isKicked);
            game.OnServer([&](LocalWorld::World& world) {
                // Takes the player out of battle and queue on the service's side and forgets his
                // lost place, whichever moment it was. Otherwise the next round could lead him
                // back into the old battle.
                LocalWorld::LeaveBattle(world, world.Of(own));
                LocalWorld::Dequeue(world, world.Of(own));
                world.Of(own).lostPlace.reset();
            });
            game.Play("wait 8");
            EXPECT_EQ(game.World().GetScenes().ActiveName(), "Loading");
            for (const Engine::Ref<Engine::Object>& root : game.World().Roots())
                EXPECT_TRUE(root->Name() != "BattleLoading" && root->Name() != "VSUI") << root->Name();
            // Gravity and sounds belong to the world and not to a scene, so they are checked apart
            // from the roots.
            EXPECT_EQ(game.World().Part<Engine::Physics>().Gravity(), Engine::Vector3(0, -9.8f, 0));
            EXPECT_FALSE(game.World().Part<Engine::Sounds>().IsPlaying("UI_Matching"));
        }
}

TEST(IntoBattle, ATeamWaitsAndFightsTogether) {
    WholeClient game({.robotsFight = true});
    game.EnterHall();
    WholeBattle::FormTeam(game, 201);

    // Sets the status of the team instead of calling Queue, which would enter the player alone.
    ServiceUtil::SetTeamStatus(1);
    game.Play("wait members \n wait 2 \n picture IntoBattle-team.png");
    EXPECT_EQ(game.World().Part<Engine::Sounds>().IsPlaying("UI_Matching"), true);
    // When one player leaves the queue, his whole team does.
    game.Play("tap panel/button \n tap action \n wait gone members");
    EXPECT_TRUE(game.Sees("\"You left the queue.\""));
    EXPECT_EQ(&MainUIMenuManager::Instance().CurrentMenu(), &MenuType::Main);

    game.Play("wait 3 \n tap battle");
    game.Play("wait VSUI within 90 \n wait 1.4 \n picture IntoBattle-team-board.png");
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    // Each member of the team has to have a tank in this one battle, not just the player himself.
    for (const auto& member : PlayerData::Instance().TeamData->teamMembers())
        EXPECT_TRUE(BattleManager::Instance->GetTank(member->id())) << member->name();
}
