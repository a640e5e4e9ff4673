/*
 * Follows teams through the client: into a battle and out, joined from outside, with a member too
 * many, with a mate who fights without the player, and through a lost connection. Taps and service
 * calls change the state, and Until waits on the client's own data or menus, since answers come
 * later. Where a mate without a client acts, OnServer does it in his name.
 */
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
    // Instance is null until there is a battle, so it is tested before it is looked into.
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
    // The three are the player and the two he has joined, one of whom keeps the lead.
    EXPECT_EQ(PlayerData::Instance().TeamData->teamMembers().size(), 3u);
    EXPECT_FALSE(PlayerData::Instance().TeamData->IsLeader());
}

// The storm takes two players. A third one has come into the team while they queued, and has no seat.
TEST(WholeTeam, AMateWithoutASeatReadsOn) {
    constexpr std::int32_t kStorm = 401;
    // So long a timeout keeps the queue from ending by itself while the test runs; it ends when
    // ann leaves it.
    WholeClient ann({.sql = "UPDATE mode_rooms SET timeout = 3600000"});
    WholeClient bob({.with = &ann}), cyd({.with = &ann});
    for (WholeClient* const player : {&ann, &bob, &cyd})
        player->EnterHall();
    // A function and not a reference, because Instance has to be asked inside Do, where it is that
    // of the given client. Outside Do, as in the calls of ServiceUtil below, it is ann who speaks.
    const auto menus = [] { return &Client::UI::MainUIMenuManager::Instance(); };
    const auto sees = [&](WholeClient& player, const MenuType& menu) {
        return player.Do([&] { return menus()->CheckUIActive(menu); });
    };
    const auto idOf = [](WholeClient& player) { return player.Do(PlayerData::OwnId); };

    const auto invitation = MakePtr<Pb::PbTeamInvitation>();
    invitation->mutable_player()->set_id(idOf(bob));
    Pb::PbTeamModle storm;
    storm.set_model_slot_id(3);
    storm.set_battle_id(kStorm);
    Pb::PbTeamMember leader;
    leader.set_id(PlayerData::OwnId());
    leader.mutable_tank()->set_tank_id(PlayerData::Instance().CurrentTankId());
    ServiceUtil::CreateTeam(storm, invitation, leader);
    bob.Play("tap Agree \n wait title0 \n tap battle");
    ann.Play("wait title0 \n tap battle \n wait members");
    ServiceUtil::SendTeamInvitation(idOf(cyd), "", 0, 0, 0);
    cyd.Play("tap Agree \n wait title1 \n tap Shop \n wait tabs");
    // Ann takes the team out of the queue: Bob is brought back to the main screen, while Cyd, who
    // had no seat in it, must be left in the shop.
    ServiceUtil::TeamDequeue();
    ann.Until([&] { return sees(bob, MenuType::Main); });
    ann.Play("wait 1");
    EXPECT_TRUE(sees(cyd, MenuType::Shop));

    // A player who is ready may change his mind, also when he has no seat any more.
    cyd.Play("tap panel/home \n wait title1");
    ann.Play("wait 1");
    ServiceUtil::ChangeTeamModel(1, 201);
    ann.Play("wait 1");
    cyd.Play("tap battle \n wait 1");
    // Asks ann's data about cyd, so his tap counts only once the news of it has reached her.
    const auto isReady = [&] { return PlayerData::Instance().TeamData->MemberState(idOf(cyd)); };
    ann.Until(isReady);
    // Back to two seats while Cyd is still ready; his next tap must then take the readiness back.
    ServiceUtil::ChangeTeamModel(3, kStorm);
    ann.Play("wait 1");
    cyd.Play("tap battle \n wait 1");
    EXPECT_FALSE(isReady());
}

TEST(WholeTeam, SeesWhoFightsWithoutHim) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::FormTeam(game, 201);
    // The mate goes in alone, so it is the label in the player's hall that is tested, not a battle
    // of his own.
    game.OnServer([](LocalWorld::World& world) { LocalWorld::EnterBattle(world, world.Of(9001), {}); });
    game.Play("wait \"In battle\" \n picture Team-fights.png");
    game.OnServer([](LocalWorld::World& world) { LocalWorld::LeaveBattle(world, world.Of(9001)); });
    game.Play("wait gone \"In battle\"");
}

// After a cut the player finds his team where it is: in the queue that it has entered without him, or out of
// it.
TEST(WholeTeam, IsFollowedThroughACut) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::FormTeam(game, 201);
    const std::int64_t own = PlayerData::OwnId();
    const auto meanwhile = [&](std::int64_t who, const char* command, const PacketBody& body = nullptr) {
        // The cut comes first, and frames pass before the act is done. The other way round the
        // news could arrive as usual, and the client would not have to catch up.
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
