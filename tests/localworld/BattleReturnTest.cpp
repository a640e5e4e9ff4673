// Players who come late, go, and come back; skills, summons and what lies on the field.

#include "localworld/fixture/BattleTest.h"

#include <algorithm>
#include <set>

#include "localworld/world/Topics.h"

using testing::ElementsAre;

namespace {

// Covers players whose connection breaks, who come late or who return while a battle runs. The
// helpers read who simulates which tank: TakeControlled from the ControlRobot packets, SimulatedBy
// from the owner in a list of objects. PickUp sends a packet that is written by hand, and
// Reconnect brings a player in again as a new guest. Typically one player goes or falls silent,
// Step lets the clock run, and the test checks what the other is told.
class BattleReturn : public BattleTest {
protected:
    // The tanks that this player simulates, by the last word on each.
    static std::set<std::int64_t> TakeControlled(BattleGuest& guest, std::int64_t by) {
        std::set<std::int64_t> players;
        // A later word on a tank replaces an earlier one. The packets are used up and the set
        // starts empty, so it holds only what has been told since the last Forget or the last
        // call.
        while (guest.Count(Packet::ControlRobot) > 0) {
            const auto control = guest.Take<Pb::ControlRobot>(Packet::ControlRobot);
            if (control->controller_id() == by)
                players.insert(control->player_id());
            else
                players.erase(control->player_id());
        }
        return players;
    }
    static std::size_t SimulatedBy(const google::protobuf::RepeatedPtrField<Pb::PbGameObject>& objects,
                                   std::int64_t player) {
        return std::ranges::count(objects, player, &Pb::PbGameObject::onwer_id);
    }
    static void PickUp(BattleGuest& guest, std::uint32_t drop, std::int64_t taker) {
        std::string packet;
        BinaryWriter writer(packet);
        // These are plain fields and not a protobuf message, so their order and widths must match
        // what the reader expects: the channel's code, one byte for the packet, four for the drop,
        // eight for the taker.
        writer.Write<ChannelPacket>(ChannelPacket::Custom);
        writer.Write<std::uint8_t>(static_cast<std::uint8_t>(Packet::PickUpItem));
        writer.Write<std::uint32_t>(drop);
        writer.Write<std::int64_t>(taker);
        guest.Say(packet);
    }
    // joinedBefore tells whether the program still has the battle: it is the time at which it
    // joined, or 0 if it begins from nothing. The step in between lets the join be answered before
    // SayJoined.
    Guest Reconnect(std::int64_t player, std::int64_t joinedBefore) {
        auto guest = std::make_unique<BattleGuest>(AssignmentOf(player), player);
        guest->ShowToken();
        guest->JoinChannel();
        Step();
        guest->SayJoined(joinedBefore);
        Step();
        return guest;
    }
};

TEST_F(BattleReturn, TheOthersTakeOverForWhoIsGoneAndHeGetsHisTankBack) {
    auto guests = Fight(hunt, {ann, bob});
    BattleGuest& one = *guests[0];
    one.Forget();
    // Dropping the guest closes his connection. The vector keeps its size, so the reference to
    // Ann's guest stays good.
    guests[1] = nullptr;
    Step();
    const std::set<std::int64_t> taken = TakeControlled(one, ann);
    EXPECT_EQ(taken.size(), 5u) << "all that Bob had";
    EXPECT_TRUE(taken.contains(bob));
    EXPECT_EQ(one.Take(ChannelPacket::ResponsePlayerLeft).size(), 9u);

    // His program still has the battle. So he gets no objects to build, but hears who simulates each of them.
    Kill(one, ann, one.assignment.players(2).info().id());
    one.Forget();
    const Guest back = Reconnect(bob, clock.UtcMilliseconds() - 10'000);
    EXPECT_EQ(back->Count(Packet::CreateObjects), 0u);
    EXPECT_EQ(back->Count(Packet::Start), 0u) << "a second one makes a second battle";
    const auto state = back->Take<Pb::PbSceneState>(Packet::SceneStateNotify);
    // Ten tanks, less the one that Ann has just killed.
    EXPECT_EQ(state->objects().objects_size(), 9) << "each one listed is reborn";
    // Only his own tank returns to him; the robots stay with Ann.
    EXPECT_EQ(SimulatedBy(state->objects().objects(), bob), 1u);
    EXPECT_EQ(TakeControlled(one, bob), std::set({bob}));

    // The program was killed, and begins from nothing.
    const Guest anew = Reconnect(bob, 0);
    EXPECT_TRUE(back->IsCut()) << "there is one of him";
    EXPECT_EQ(anew->Take<Pb::PbGameObjects>(Packet::CreateObjects)->objects_size(), 10);
    EXPECT_EQ(anew->Count(Packet::Start), 0u);
    anew->Say(Packet::Ready);
    Step();
    EXPECT_EQ(anew->Count(Packet::Start), 1u);
    EXPECT_EQ(anew->Count(Packet::SceneStateNotify), 0u);
    // The state follows a second behind the start, which had to wait for his own Ready.
    Step(1'000);
    EXPECT_EQ(anew->Take<Pb::PbSceneState>(Packet::SceneStateNotify)->players_size(), 10);
    EXPECT_EQ(one.Count(Packet::Start), 0u);
}

TEST_F(BattleReturn, WhoHangsWithoutClosingIsTakenForGoneButNotWhoLoadsLong) {
    // Takes the limit from fresh BattleNumbers, so the seconds below are measured against the
    // default.
    services->battles.numbers.longestSilence = LocalWorld::BattleNumbers().longestSilence;
    Queue(ann, hunt);
    Queue(bob, hunt);
    Step(20'000);
    const Guest one = Enter(ann), two = Enter(bob);
    const auto wait = [&](int seconds) { // Ann does nothing but ask for the time
        // She speaks before each 4 seconds, so wait(24) makes six pings and her own silence stays
        // short.
        for (; seconds > 0; seconds -= 4) {
            one->Say(LocalWorld::Pack(ChannelPacket::RequestPing, std::int64_t{0}));
            Step(4'000);
        }
    };
    one->Say(Packet::Ready);
    // Bob says nothing for 24 seconds, but he hasn't been ready yet, so he isn't cut.
    wait(24);
    EXPECT_FALSE(two->IsCut());
    two->Say(Packet::Ready);
    Step();
    // Advance moves the clock without a step, so the service finds 60 seconds gone at once. Nobody
    // could speak in them, and they mustn't count as silence.
    clock.Advance(60'000); // the machine has slept, with all of them
    Step();
    // Now the silence is Bob's own: 8 seconds are endured, but with the 4 below, 12 are too many.
    wait(8);
    EXPECT_FALSE(two->IsCut());
    one->Forget();
    wait(4);
    EXPECT_TRUE(two->IsCut());
    EXPECT_TRUE(TakeControlled(*one, ann).contains(bob));
    EXPECT_FALSE(one->IsCut());
}

// Their first announcement may have gone into a dead connection.
TEST_F(BattleReturn, WhoeverComesBackIsShownTheBasesAgain) {
    const auto guests = Fight(101, {ann});
    const Guest cut = Reconnect(ann, clock.UtcMilliseconds());
    EXPECT_EQ(cut->Take<Pb::PbBaseInitialization>(Packet::CreateNpc)->bases().pb_npcs_size(), 2);
    const auto state = cut->Take<Pb::PbSceneState>(Packet::SceneStateNotify);
    for (const Pb::PbPlayerState& base : state->npcs())
        EXPECT_TRUE(base.has_extra()) << "that nobody is in its circle any more";
    // A program that begins anew must say Ready first, and hears of the bases only after its
    // start.
    const Guest killed = Reconnect(ann, 0);
    killed->Say(Packet::Ready);
    Step(1'100);
    EXPECT_EQ(killed->Take<Pb::PbBaseInitialization>(Packet::CreateNpc)->bases().pb_npcs_size(), 2);
}

TEST_F(BattleReturn, ItBeginsWithoutWhoDoesNotComeAndHeMayFollow) {
    Queue(ann, hunt);
    Queue(bob, hunt);
    Step(20'000);
    const Guest one = Enter(ann);
    one->Say(Packet::Ready);
    // The limit is 30 seconds: at 29.9 Ann still waits for Bob, and at 30.1 it has begun without
    // him.
    Step(29'900);
    EXPECT_EQ(one->Count(Packet::Start), 0u);
    Step(200);
    EXPECT_EQ(one->Count(Packet::Start), 1u);
    EXPECT_TRUE(TakeControlled(*one, ann).contains(bob));
    Step(10'000);

    const Guest two = Enter(bob);
    EXPECT_EQ(SimulatedBy(two->Take<Pb::PbGameObjects>(Packet::CreateObjects)->objects(), bob), 1u);
    EXPECT_EQ(TakeControlled(*one, bob), std::set({bob}));
    two->Say(Packet::Ready);
    Step(1'100);
    EXPECT_EQ(two->Count(Packet::Start), 1u);
    EXPECT_EQ(two->Count(Packet::SceneStateNotify), 1u);
}

// A player who has lost his connection only for a moment is seated with his team all the same.
TEST_F(BattleReturn, NobodyWaitsForWhoHasClosedHisGame) {
    Queue(ann, hunt);
    Queue(bob, hunt);
    Step(20'000);
    const Guest one = Enter(ann);
    // He goes only after both are seated, so the battle has a place for him when Ann comes.
    LocalWorld::Leave(services->world, Player(bob));
    one->Say(Packet::Ready);
    // A tenth of a second is enough, against the 30 seconds for which a missing player is
    // otherwise awaited.
    Step(100);
    EXPECT_EQ(one->Count(Packet::Start), 1u);
    EXPECT_TRUE(TakeControlled(*one, ann).contains(bob));
}

TEST_F(BattleReturn, WhoLeavesLosesAndTheBattleGoesOnForTheOthers) {
    const auto guests = Fight(hunt, {ann, bob});
    guests[1]->Say(Packet::Exit);
    Step();
    EXPECT_EQ(guests[1]->Count(Packet::ExitNotify), 1u);
    ASSERT_TRUE(ReportOf(bob));
    EXPECT_EQ(ReportOf(bob)->personal().result(), Pb::Lose);
    EXPECT_EQ(ReportOf(bob)->personal().rewards().cups(), 0) << "his tank has none";
    EXPECT_TRUE(TakeControlled(*guests[0], ann).contains(bob));
    // Bob's result is settled by itself: Ann hears of no end and has no report yet.
    EXPECT_EQ(guests[0]->Count(Packet::EndNotify), 0u);
    EXPECT_FALSE(ReportOf(ann));
    Queue(bob, hunt);
    EXPECT_TRUE(services->world.queue.contains(bob)) << "he is free";
}

// All its players' connections are cut: only the clock runs, and each still gets his report.
TEST_F(BattleReturn, GoesOnWithNobodyThere) {
    const auto guests = Fight(hunt, {ann, bob});
    services->battles.Cut();
    Step(100'000);
    const Guest back = Reconnect(ann, clock.UtcMilliseconds() - 100'000);
    const auto state = back->Take<Pb::PbSceneState>(Packet::SceneStateNotify);
    EXPECT_EQ(SimulatedBy(state->objects().objects(), ann), 10u) << "nobody else does it";
    services->battles.Cut();
    // With the 100 before, this makes 310 seconds, and the battle comes to its end with no
    // connection left.
    Step(210'000);
    EXPECT_TRUE(ReportOf(ann));
    EXPECT_TRUE(ReportOf(bob));
}

TEST_F(BattleReturn, ASummonFollowsItsMasterAndDiesInTime) {
    // Bob's tank sets up turrets.
    services->world.service.Run([&] {
        auto& skills = Player(bob).items.TankDict().begin()->second->Skills();
        skills.Clear();
        skills.Add()->set_skill_id(220102);
        skills.Mutable(0)->set_level(1);
    });
    auto guests = Fight(hunt, {ann, bob});
    BattleGuest& one = *guests[0];
    one.Forget();
    Pb::UseSkillRequest request;
    request.set_player_id(bob);
    request.set_skill_id(220102);
    // Places are sent in hundredths: the third number, 20'050, comes out as a z of 200.5.
    for (const std::int64_t number : {30'000, 0, 20'050, 0, 9'000, 0})
        request.add_parameters(number);
    // The id in the request is Bob's, but the connection is Ann's, and so nothing is released.
    one.Say(Packet::UseSkill, request);
    Step();
    EXPECT_EQ(one.Count(Packet::UseSkill), 0u) << "Bob's isn't Ann's to use";
    guests[1]->Say(Packet::UseSkill, request);
    Step();
    EXPECT_EQ(one.Take<Pb::UseSkillResponse>(Packet::UseSkill)->released_skill().skill_id(), 220102);
    // Uses up one announcement with each call, so a later call gives the next one.
    const auto turret = [&] {
        return one.Take<Pb::PbBaseInitialization>(Packet::CreateNpc)->bases().pb_npcs(0);
    };
    const Pb::PbNpcPlayer first = turret();
    EXPECT_EQ(first.master_slave(), bob);
    EXPECT_EQ(first.object().onwer_id(), bob);
    EXPECT_FLOAT_EQ(first.object().location().location().z(), 200.5F);
    EXPECT_EQ(first.object().destroyed_at(), clock.UtcMilliseconds() + 30'000);
    EXPECT_EQ(guests[1]->Count(Packet::UseSkill), 1u);

    const std::uint32_t drop =
        guests[1]->Take<Pb::PbSceneState>(Packet::SceneStateNotify)->items().objects(0).object_id();
    PickUp(*guests[1], drop, first.npc_id());
    Step();
    EXPECT_EQ(one.Count(Packet::DestroyItemObjects), 0u) << "it lies there for tanks";
    PickUp(*guests[1], drop, bob);
    Step();
    EXPECT_EQ(one.Count(Packet::DestroyItemObjects), 1u);

    guests[1]->Say(Packet::UseSkill, request);
    Step();
    // The answer to the first use was only counted, so two are still here: the success with 0, and
    // the refusal. Since they are added, it doesn't matter which of the two calls runs first.
    EXPECT_NE(guests[1]->Take<Pb::UseSkillResponse>(Packet::UseSkill)->error() +
                  guests[1]->Take<Pb::UseSkillResponse>(Packet::UseSkill)->error(),
              0)
        << "it has to recover";
    guests[1] = nullptr;
    Step();
    // The turret is announced once more, now with Ann as its owner, because she simulates what was
    // Bob's.
    EXPECT_EQ(turret().object().onwer_id(), ann);
    // 29.9 seconds and then 0.1 make up the 30 it may live; the change of owner has not prolonged
    // them.
    Step(29'900);
    EXPECT_EQ(one.Count(Packet::BattleReportChanged), 0u);
    Step(100);
    EXPECT_EQ(one.Take<Pb::BattleReportChanged>(Packet::BattleReportChanged)->under_attack_player_id(),
              first.npc_id());
}

TEST_F(BattleReturn, DropsHelpTheFirstWhoTakesThem) {
    const auto guests = Fight(301, {ann});
    BattleGuest& game = *guests[0];
    const auto state = game.Take<Pb::PbSceneState>(Packet::SceneStateNotify);
    const auto take = [&](std::uint32_t object) {
        PickUp(game, object, ann);
        Step();
    };
    game.Forget();
    std::vector<std::uint32_t> energy;
    for (const Pb::PbItemObject& drop : state->items().objects())
        if (drop.item_id() == 150'001) energy.push_back(drop.object_id());
    ASSERT_EQ(energy.size(), 4u) << "half of them";
    float strength = 0;
    // Each drop is taken twice, and the second try must leave no trace: one id in the packet here,
    // and only the points 1 and 2 further down.
    for (const std::uint32_t object : {energy[0], energy[1]}) {
        take(object);
        take(object); // it is gone
        EXPECT_THAT(game.Take<Pb::Uints>(Packet::DestroyItemObjects)->values(), ElementsAre(object));
        const auto changed = game.Take<Pb::PbPlayerChangedList>(Packet::PlayerStateChanged);
        const Pb::PbBuff& buff = changed->players(0).changed_buffs().buffs(0).add_buff();
        EXPECT_GT(buff.data(3), strength) << "a weaker one would change nothing";
        strength = buff.data(3);
    }
    EXPECT_EQ(game.Take<Pb::PbPlayerPoints>(Packet::PlayerPointNotify)->player_points(0).point(), 1);
    EXPECT_EQ(game.Take<Pb::PbPlayerPoints>(Packet::PlayerPointNotify)->player_points(0).point(), 2);
    EXPECT_EQ(game.Count(Packet::PlayerPointNotify), 0u);
    EXPECT_EQ(game.Count(Packet::CreateItemObjects), 0u);
    Step(20'000);
    EXPECT_EQ(game.Count(Packet::CreateItemObjects), 2u) << "in place of those";
    // Her 2 points fall to the ground with her: one drop with a count of 2, and her own go to 0.
    Kill(game, game.assignment.players(1).info().id(), ann);
    const auto left = game.Take<Pb::PbItemObjects>(Packet::CreateItemObjects);
    EXPECT_EQ(left->objects(0).reason(), Pb::PbItemObject::KillDrop);
    EXPECT_EQ(left->objects(0).count(), 2);
    EXPECT_EQ(game.Take<Pb::PbPlayerPoints>(Packet::PlayerPointNotify)->player_points(0).point(), 0);
}

} // namespace
