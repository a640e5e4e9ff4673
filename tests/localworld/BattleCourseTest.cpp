// A battle from the queue to the report.

#include "localworld/fixture/BattleTest.h"

#include <algorithm>
#include <set>

#include "data/records/Enumerations.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "proto/team.pb.h"

using LocalWorld::Make;
using testing::HasSubstr;
using testing::Not;

namespace {

class BattleCourse : public BattleTest {};

// Follows one player through the queue, the join, the start, the end and the report. The times
// build on one another, so changing one Step moves what comes after it.
TEST_F(BattleCourse, BringsOnePlayerFromTheQueueToHisReport) {
    // A lone player waits 8 seconds: after 7 there is no assignment yet, and after one more there
    // is.
    Queue(ann, hunt);
    Step(7'000);
    EXPECT_TRUE(Player(ann).gameGo.empty()) << "others may still come";
    Step(1'000);
    const Pb::GameGo go = AssignmentOf(ann);
    EXPECT_EQ(go.players_size(), 10);
    // Nine of the ten are robots, and a seat without a client gets no token.
    EXPECT_EQ(std::ranges::count_if(go.players(), [](const auto& each) { return !each.token().empty(); }), 1);
    std::set<std::string> names;
    for (const Pb::PbBattlePlayer& player : go.players())
        names.insert(player.info().name());
    // A set drops duplicates, so ten names mean that no two players share one.
    EXPECT_EQ(names.size(), 10u);
    EXPECT_EQ(Player(ann).data.info().status(), static_cast<std::int32_t>(PlayerStatus::InBattling));

    const Guest guest = Enter(ann);
    // One byte for the packet's code, then fields of 4, 8 and 8 bytes: 21 in all.
    EXPECT_EQ(guest->Take(ChannelPacket::ResponseID).size(), 1u + 4 + 8 + 8);
    EXPECT_EQ(guest->Take(ChannelPacket::ResponseJoinChannel), std::string("\x1c\x01"));
    const auto objects = guest->Take<Pb::PbGameObjects>(Packet::CreateObjects);
    std::set<std::uint32_t> ids;
    std::set<std::pair<float, float>> places;
    for (const Pb::PbGameObject& object : objects->objects()) {
        ids.insert(object.object_id());
        places.emplace(object.location().location().x(), object.location().location().z());
        EXPECT_EQ(object.onwer_id(), ann) << "nobody else is there";
        // The robots are ready from the start. Ann's tank isn't until she says so below.
        EXPECT_EQ(object.ready(), object.player_id() != ann);
    }
    // Ten ids and ten places mean that no two tanks share either.
    EXPECT_EQ(ids.size(), 10u);
    EXPECT_EQ(places.size(), 10u);
    EXPECT_FALSE(ids.contains(0));

    // The answer and the start come in separate steps: first her readiness is told, then the
    // schedule.
    guest->Say(Packet::Ready);
    Step();
    EXPECT_EQ(guest->Take<Pb::PlayerReadyStatus>(Packet::Ready)->player_id(), ann);
    Step();
    const auto schedule = guest->Take<Pb::ChannelSchedule>(Packet::Start);
    // The fight begins 4 seconds from now and lasts 300.
    EXPECT_EQ(schedule->start_at(), clock.UtcMilliseconds() + 4'000);
    EXPECT_EQ(schedule->end_at(), schedule->start_at() + 300'000);
    EXPECT_EQ(guest->Count(Packet::SceneStateNotify), 0u) << "the panel doesn't listen yet";
    // The state of the scene follows a second after the schedule.
    Step(1'000);
    const auto state = guest->Take<Pb::PbSceneState>(Packet::SceneStateNotify);
    EXPECT_EQ(state->players_size(), 10);
    EXPECT_EQ(state->items().objects_size(), 5);
    EXPECT_GT(state->players(0).tank().health(), 0) << "it would be dead";

    // The end is 304'000 ms after the schedule was read. One second has passed already, so this
    // stops at 303'950, just 50 ms before it.
    Step(302'950);
    EXPECT_EQ(guest->Count(Packet::EndNotify), 0u);
    Step(50);
    EXPECT_EQ(guest->Count(Packet::EndNotify), 1u);
    // The end of the battle alone brings no report. It comes once she has left.
    EXPECT_FALSE(ReportOf(ann));
    guest->Say(Packet::Exit, Pb::PbPingInfo());
    Step();
    const Pb::PbBattleReport* report = ReportOf(ann);
    // The lines below read through the pointer, so the test has to stop here if it is null.
    ASSERT_TRUE(report);
    EXPECT_EQ(report->personal().result(), Pb::Even) << "nobody has won a star";
    EXPECT_EQ(report->channel().members_size(), 10);
    EXPECT_EQ(report->channel().model_slot_id(), 1);
    // With the report the assignment is gone, so she is free to queue again.
    EXPECT_TRUE(Player(ann).gameGo.empty());
    EXPECT_EQ(Player(ann).items.GetItemCount(ItemId::HuntNewbieBattleCount), 1);
}

// Marta is a resident, and no client speaks for her here. She is invited, seated and queued again
// through Ann's commands alone.
TEST_F(BattleCourse, KeepsATeamTogetherThoughOneOfItHasNoClient) {
    constexpr std::int64_t kMarta = LocalWorld::firstResident;
    LocalWorld::World& world = services->world;
    world.Act(Player(ann), "Player.Login");
    world.Act(Player(ann), "Team.Create", Make<Pb::CreateTeamRequest>([](auto& request) {
                  request.mutable_model()->set_model_slot_id(1);
                  request.mutable_model()->set_battle_id(hunt);
                  request.mutable_invitation()->mutable_player()->set_id(kMarta);
              }));
    // Waits 3 seconds before the command, which leaves Marta time to act on what came before.
    const auto getReady = [&](const char* command) {
        Step(3'000);
        world.Act(Player(ann), command, Make<Pb::PbInt32>([](auto& yes) { yes.set_value(1); }));
    };
    getReady("Team.SetStatus");
    Step(22'000);
    const Pb::GameGo go = AssignmentOf(ann);
    // The lines below take the second seat for hers.
    ASSERT_EQ(go.players(1).info().id(), kMarta);
    EXPECT_TRUE(go.players(1).is_robot());
    // Both sit on the same side, and they count among the ten.
    EXPECT_EQ(go.players(0).seat().alliance(), go.players(1).seat().alliance());
    EXPECT_EQ(go.players_size(), 10);

    const Guest guest = Enter(ann);
    // Ann was the only client, so when she leaves, Marta's assignment ends as well.
    guest->Say(Packet::Exit);
    Step(100);
    EXPECT_TRUE(Player(kMarta).gameGo.empty()) << "nobody is left to fight for";
    getReady("Team.ContinueQueue");
    // Short of the 8 seconds that a queue waits for others, so Marta should still be in it.
    Step(2'000);
    EXPECT_TRUE(world.queue.contains(kMarta)) << "she plays again";
}

// Bob has got ready, and has lost his connection so long before Ann is ready, too. Or he has come to the hall
// from a battle that doesn't know it yet.
TEST_F(BattleCourse, TakesAlongWhoseLineIsAwayForAMoment) {
    // A second longer than the queue waits before it fills up with robots.
    constexpr std::int64_t kRobotsCome = 9'000;
    LocalWorld::World& world = services->world;
    // Raised by two in each round, which gives the pairs 1 and 2, 3 and 4, 5 and 6. No round
    // inherits anything from players of another.
    std::int64_t leader = -1;
    // How long the mate is away in ms, whether he fights elsewhere, and whether he gets a seat.
    // Gone for a moment he is seated; gone for 15 seconds, or still in another battle, he isn't.
    for (const auto& [away, fights, isSeated] :
         {std::tuple(0, false, true), {15'000, false, false}, {0, true, false}}) {
        SCOPED_TRACE(testing::Message() << away << fights);
        leader += 2;
        const std::int64_t mate = leader + 1;
        for (const std::int64_t player : {leader, mate})
            world.Act(Player(player), "Player.Login");
        // Puts the mate into a battle of his own, which he never leaves.
        if (fights) {
            Queue(mate, hunt);
            Step(kRobotsCome);
        }
        // Remembered so that a new assignment can be told from the old one. It is empty unless he
        // fights.
        const std::string former = Player(mate).gameGo;
        EXPECT_EQ(former.empty(), !fights);
        world.Act(Player(leader), "Team.Create", Make<Pb::CreateTeamRequest>([&](auto& request) {
                      request.mutable_model()->set_battle_id(hunt);
                      request.mutable_invitation()->mutable_player()->set_id(mate);
                  }));
        world.Act(
            Player(mate), "Team.AgreeInvitation",
            Make<Pb::AgreeTeamInvitationRequst>([&](auto& request) { request.set_inviter_id(leader); }));
        const auto ready = Make<Pb::PbInt32>([](auto& yes) { yes.set_value(1); });
        world.Act(Player(mate), "Team.SetStatus", ready);
        // He leaves after he has got ready, and it is the leader's readiness that completes the
        // team.
        LocalWorld::Leave(world, Player(mate));
        Step(away);
        world.Act(Player(leader), "Team.SetStatus", ready);
        Step(kRobotsCome);
        const Pb::GameGo go = AssignmentOf(leader);
        // Seated, he counts as a person beside the leader although he is offline. Otherwise the
        // leader is the only one who isn't a robot.
        EXPECT_EQ(std::ranges::count(go.players(), false, &Pb::PbBattlePlayer::is_robot), isSeated ? 2 : 1);
        // Without a seat his assignment stays as it was: empty in the second round, that of his
        // old battle in the third.
        EXPECT_EQ(Player(mate).gameGo == former, !isSeated);
        EXPECT_FALSE(Player(mate).IsOnline());
        // On his return his status follows the battle he belongs to, be it the new one or the old
        // one. In the second round he is merely online.
        world.Act(Player(mate), "Player.RecheckSession");
        EXPECT_EQ(
            Player(mate).data.info().status(),
            static_cast<std::int32_t>(isSeated || fights ? PlayerStatus::InBattling : PlayerStatus::Online));
    }
}

// The robots of ten matches: each within two levels of a middle one.
TEST_F(BattleCourse, GivesBeginnersFriendsWhoKnowMore) {
    // With the level at 7, the levels of robots run from 5 to 9 unless their middle is raised.
    constexpr std::int32_t kLevel = 7, kBoss = 601;
    std::int64_t player = 100;
    // The last number is the middle level of the friends. It is 9 in the hunt without cups, and 7
    // with 300 cups or in the other battle.
    for (const auto& [battle, cups, friendly] :
         {std::tuple(hunt, 0, kLevel + 2), std::tuple(hunt, 300, kLevel), std::tuple(kBoss, 0, kLevel)}) {
        std::set<std::int32_t> friends, enemies;
        for (int i = 0; i < 10; ++i) {
            // A new player for each match, so none is still in a battle from the last one.
            const Ptr<TankEntity> tank = Player(++player).items.TankDict().begin()->second;
            tank->SetLevel(kLevel);
            tank->Cups(cups);
            Queue(player, battle);
            Step(9'000);
            const Pb::GameGo go = AssignmentOf(player);
            // Alliance 1 is taken for the player's own side. The player himself is left out, as
            // his level is fixed.
            for (const Pb::PbBattlePlayer& seat : go.players())
                if (seat.is_robot())
                    (seat.seat().alliance() == 1 ? friends : enemies)
                        .insert(seat.tank().player_tank().level());
        }
        // Ten matches have to bring up each of the five levels and no other, for instance 7 to 11
        // when the middle is 9.
        EXPECT_THAT(friends,
                    testing::ElementsAre(friendly - 2, friendly - 1, friendly, friendly + 1, friendly + 2));
        if (battle == hunt)
            EXPECT_THAT(enemies,
                        testing::ElementsAre(kLevel - 2, kLevel - 1, kLevel, kLevel + 1, kLevel + 2));
    }
}

// Their enemies can't be weaker than level 1, so their first battle would be their hardest.
TEST_F(BattleCourse, HelpsTheVeryNewestMost) {
    // These players keep the tank and level they begin with. Their friends may have levels 3 to 7,
    // which is two either way of 5.
    for (std::int64_t player = 200; player < 210; ++player) {
        Queue(player, hunt);
        Step(9'000);
        const Pb::GameGo go = AssignmentOf(player);
        for (const Pb::PbBattlePlayer& seat : go.players())
            if (seat.is_robot() && seat.seat().alliance() == 1)
                EXPECT_THAT(seat.tank().player_tank().level(),
                            testing::AllOf(testing::Ge(3), testing::Le(7)));
    }
}

// Ten matches have nine robots each, so 90 seats are filled. One fixed cast would give 9 names,
// and more than 30 show that the people change.
TEST_F(BattleCourse, BringsOtherPeopleEachTime) {
    std::set<std::string> names;
    for (std::int64_t player = 200; player < 210; ++player) {
        Queue(player, hunt);
        Step(9'000);
        const Pb::GameGo go = AssignmentOf(player);
        for (const Pb::PbBattlePlayer& seat : go.players())
            if (seat.is_robot()) names.insert(seat.info().name());
    }
    EXPECT_GT(names.size(), 30U);
}

// Each guest gets one thing wrong, while Ann's assignment has to outlast them all.
TEST_F(BattleCourse, LetsNobodyInWithoutHisOwnToken) {
    Queue(ann, hunt);
    Queue(bob, hunt);
    Step(20'000);
    const Pb::GameGo go = AssignmentOf(ann);
    // A refusal cuts the line of whoever tried, but must not cost Ann her place in the battle.
    const auto refused = [&](BattleGuest& guest) {
        Step();
        return guest.IsCut() && Player(ann).gameGo.size() > 0;
    };
    BattleGuest stranger(go, bob); // Ann's assignment holds no token of his
    stranger.ShowToken();
    EXPECT_TRUE(refused(stranger));
    // Here the token is genuine, but it is shown by Bob, to whom it doesn't belong.
    Pb::GameGo stolen = go;
    for (Pb::PbBattlePlayer& player : *stolen.mutable_players())
        player.set_token(go.players(0).token() + go.players(1).token()); // one of them is empty
    BattleGuest thief(stolen, bob);
    thief.ShowToken();
    EXPECT_TRUE(refused(thief));
    // The right player with the right token, but with another number than the usual one. He is
    // told so before he is cut off.
    BattleGuest old(go, ann);
    old.ShowToken(11);
    EXPECT_TRUE(refused(old));
    // The length is given because the text would otherwise end at its first zero.
    EXPECT_EQ(old.Take(ChannelPacket::ResponseID), std::string("\x16\0\0\0\0", 5));
    // Tries to join without having shown a token.
    BattleGuest silent(go, ann);
    silent.JoinChannel();
    EXPECT_TRUE(refused(silent));
    // The token is right and the password isn't. This one isn't cut off but gets a refusal to its
    // request to join.
    Pb::GameGo wrong = go;
    wrong.mutable_channel()->set_password("guessed");
    BattleGuest guesser(wrong, ann);
    guesser.ShowToken();
    Step();
    guesser.JoinChannel();
    Step();
    EXPECT_EQ(guesser.Take(ChannelPacket::ResponseJoinChannel).substr(0, 2), std::string("\x1c\0", 2));
    // Claims to be inside although he was refused, and must not be sent the tanks for it.
    guesser.SayJoined(0);
    Step();
    EXPECT_EQ(guesser.Count(Packet::CreateObjects), 0u);
    // Neither the password nor a token may show up in the log, even after the failed attempts.
    // Empty tokens are skipped, since any text contains them.
    for (const Engine::LogLine& line : log.Lines())
        for (const Pb::PbBattlePlayer& player : go.players()) {
            EXPECT_THAT(line.text, Not(HasSubstr(go.channel().password())));
            if (!player.token().empty()) EXPECT_THAT(line.text, Not(HasSubstr(player.token())));
        }
}

} // namespace
