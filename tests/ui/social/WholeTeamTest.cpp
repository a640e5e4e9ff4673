#include "battle/session/BattleManager.h"
#include "fixtures/WholeBattle.h"
#include "localworld/world/Topics.h"
#include "session/player/PlayerData.h"
#include "session/player/team/TeamData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"

TEST(WholeTeam, FightsABattleWithExpressionsAndParts) {
    WholeClient game({.language = "zh_CN", .width = 1560, .sql = "UPDATE mode_rooms SET timeout = 1000"});
    game.EnterHall();
    WholeBattle::FormTeam(game, 201);
    game.Play("wait 1 \n picture Team-hall.png \n tap battle");
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    game.Play(R"(
        tap expression within 30
        wait 0.3
        picture Team-expressions.png
        tap expressions/oneExpression
        wait ownExpression
        wait 0.3
        picture Team-expression.png)");
    WholeBattle::EndNow(game);
    game.Play("tap continue within 60 \n wait emblem \n tap continue \n tap exit \n wait log \"Scene "
              "MainUIScene\"");
    game.Play("tap leave within 20");
    game.Until([] { return PlayerData::Instance().TeamData->TeamId() == 0; });
    game.Play("wait gone leave \n wait free0");
}

TEST(WholeTeam, IsJoinedByAskingSomebodyInIt) {
    WholeClient game;
    game.EnterHall();
    game.Play(R"(
        tap Friend
        tap search
        type query "Ilka"
        tap find
        tap onlyName
        tap SendRequest
        wait 3
        tap panel/home
        tap free0
        wait onlineList
        wait 1
        picture Team-ask.png
        drag onlineList by 0,0.4
        wait 1
        tap "Join team"
        wait title1
        wait 1
        picture Team-joined.png)");
    EXPECT_EQ(PlayerData::Instance().TeamData->teamMembers().size(), 3u);
    EXPECT_FALSE(PlayerData::Instance().TeamData->IsLeader());
}

TEST(WholeTeam, SeesWhoFightsWithoutHim) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::FormTeam(game, 201);
    game.OnServer([](LocalWorld::World& world) { LocalWorld::EnterBattle(world, world.Of(9001), {}); });
    game.Play("wait \"In battle\" \n picture Team-fights.png");
    game.OnServer([](LocalWorld::World& world) { LocalWorld::LeaveBattle(world, world.Of(9001)); });
    game.Play("wait gone \"In battle\"");
}

// Whoever is cut off finds his team where it is: in the queue that it has entered without him, or out of it.
TEST(WholeTeam, IsFollowedThroughACut) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::FormTeam(game, 201);
    const std::int64_t own = PlayerData::OwnId();
    const auto meanwhile = [&](std::int64_t who, const char* command, const PacketBody& body = nullptr) {
        game.GameService().Cut();
        game.Frames();
        game.OnServer([&](LocalWorld::World& world) { world.Act(world.Of(who), command, body); });
    };
    const auto& menus = Client::UI::MainUIMenuManager::Instance();
    // His own request has still arrived.
    meanwhile(own, "Team.SetStatus", LocalWorld::Make<Pb::PbInt32>([](auto& ready) { ready.set_value(1); }));
    game.Until([&] { return menus.CheckUIActive(MenuType::MatchUI); });
    meanwhile(9001, "Team.Dequeue");
    game.Until([&] { return menus.CheckUIActive(MenuType::Main); });
    EXPECT_FALSE(PlayerData::Instance().TeamData->isQueued);
    // A mate wants to play again.
    meanwhile(9002, "Team.ContinueQueue", LocalWorld::Make<Pb::PbInt32>([](auto& yes) { yes.set_value(1); }));
    const TeamData& team = *PlayerData::Instance().TeamData;
    game.Until([&] { return team.GetPlayerState(9002) == TeamData::PlayerState::TryAgin; });
}
