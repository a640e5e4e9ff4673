// What is particular to each mode.

#include "localworld/fixture/BattleTest.h"

#include <algorithm>
#include <map>
#include <set>

#include "foundation/util/Protobuf.h"
#include "localworld/battle/StormMode.h"
#include "rules/packets/PbSyncDatas.h"

using testing::ElementsAre;

namespace {

// Plays whole battles of several modes and checks the rules in which they differ: how a side wins,
// who returns after a death, how the fallen are ranked. A test seats its guests with Fight or
// through the queue, speaks for them with Say and Kill, moves the clock with Step, and then reads
// the packets that have come. Take uses a packet up while Count leaves it, so a test calls Forget
// before it asks only for what is new.
class BattleModes : public BattleTest {
protected:
    explicit BattleModes(std::string_view sql = "") : BattleTest(sql) {}

    static std::map<std::int64_t, std::int32_t> Sides(const BattleGuest& guest) {
        std::map<std::int64_t, std::int32_t> sides;
        for (const Pb::PbBattlePlayer& player : guest.assignment.players())
            sides[player.info().id()] = player.seat().alliance();
        return sides;
    }
    // The situation is packed as bytes whose type depends on the mode, so the caller must name the
    // right T.
    template <class T>
    static T SituationOf(const Pb::BattleReportChanged& death) {
        return *Protobuf::Deserialize<T>(death.battle_situation());
    }
    // The guest may speak for another tank than his own, as with own[i] below. Circles are
    // numbered from 1 here but read from 0 afterwards: a report on circle 1 shows in area(0).
    void Report(BattleGuest& guest, Packet code, std::int64_t player, std::int32_t circle) {
        Pb::CapturePacket report;
        report.set_player_id(player);
        report.set_capture_area_number(circle);
        guest.Say(code, report);
        Step();
    }
};

TEST_F(BattleModes, ABaseFallsAndEndsTheBattle) {
    const auto guests = Fight(101, {ann});
    BattleGuest& game = *guests[0];
    const std::int32_t own = Sides(game)[ann];
    std::vector<Pb::PbNpcPlayer> bases;
    // One base comes in each packet, so the queue is read until it is empty.
    while (game.Count(Packet::CreateNpc) > 0)
        bases.push_back(game.Take<Pb::PbBaseInitialization>(Packet::CreateNpc)->bases().pb_npcs(0));
    ASSERT_EQ(bases.size(), 2u);
    const auto state = game.Take<Pb::PbSceneState>(Packet::SceneStateNotify);
    const auto health = Protobuf::Deserialize<Pb::PbSituation>(state->battle_situation());
    // The scores stand crosswise to the bases: scores(0) is the health of npcs(1), and scores(1)
    // that of npcs(0).
    EXPECT_THAT(health->scores(),
                ElementsAre(state->npcs(1).tank().health(), state->npcs(0).tank().health()));
    const Pb::PbNpcPlayer& enemy = bases[0].alliance() == own ? bases[1] : bases[0];

    Pb::PbEnterExitBuilder change;
    change.set_builder_id(enemy.npc_id());
    change.add_enter_player_ids(ann);
    game.Say(Packet::EnterExitBuilderEvent, change);
    Step();
    EXPECT_THAT(game.Take<Pb::PbBaseApertureSwitch>(Packet::EnterExitBuilderReport)->player_ids(),
                ElementsAre(ann));

    game.Say(Packet::UnderAttack, Hit(game.assignment, ann, enemy.npc_id()));
    Step();
    EXPECT_EQ(game.Take<Pb::DamagePacket>(Packet::DamagePacketNotify)->a_type(), Pb::PlayerAttackNpc);
    Kill(game, ann, enemy.npc_id());
    Step();
    EXPECT_EQ(game.Count(Packet::EndNotify), 1u);
    Step(1'500);
    EXPECT_EQ(ReportOf(ann)->personal().result(), Pb::Win);
    EXPECT_GE(ReportOf(ann)->channel().members(0).devote_point(), health->scores(0) / 2);
}

TEST_F(BattleModes, TheLastOfAStormWinsAndTheRestAreRankedAsTheyFell) {
    const auto guests = Fight(301, {ann});
    BattleGuest& game = *guests[0];
    // The set drops duplicates, so two tanks on one side would leave a number missing.
    EXPECT_EQ(std::set<std::int32_t>({1, 2, 3, 4, 5, 6, 7, 8, 9, 10}), [&] {
        std::set<std::int32_t> sides;
        for (const auto& [id, side] : Sides(game))
            sides.insert(side);
        return sides;
    }());
    // Ann counts too: the first death leaves 9, and the ninth leaves 1, which is Ann alone.
    std::int32_t alive = 10;
    for (const Pb::PbBattlePlayer& robot : game.assignment.players()) {
        if (!robot.is_robot()) continue;
        const auto death = Kill(game, ann, robot.info().id());
        EXPECT_EQ(SituationOf<Pb::PbSurvivorSituation>(*death).alive_player_count(), --alive);
        EXPECT_EQ(death->respawn_at(), 0);
    }
    Step(1'600);
    ASSERT_TRUE(ReportOf(ann));
    EXPECT_EQ(ReportOf(ann)->personal().rank(), 1);
    EXPECT_EQ(ReportOf(ann)->personal().rewards().mvp_experience(), 0) << "its result has no line for it";
    EXPECT_EQ(ReportOf(ann)->personal().result(), Pb::Win);
}

TEST_F(BattleModes, ASummonIsNobodysKill) {
    constexpr std::int32_t kSentry = 220102;
    // Done inside the service's Run, and before Fight, so that Bob's tank goes into the battle
    // with this one skill.
    services->world.service.Run([&] {
        auto& skills = Player(bob).items.TankDict().begin()->second->Skills();
        skills.Clear();
        skills.Add()->set_skill_id(kSentry);
        skills.Mutable(0)->set_level(1);
    });
    const auto guests = Fight(301, {ann, bob});
    BattleGuest& two = *guests[1];
    two.Forget();
    Pb::UseSkillRequest request;
    request.set_player_id(bob);
    request.set_skill_id(kSentry);
    two.Say(Packet::UseSkill, request);
    Step();
    // Bob's guest reports it, but the shooter is Ann, so it would be her kill if summons counted.
    Kill(two, ann, two.Take<Pb::PbBaseInitialization>(Packet::CreateNpc)->bases().pb_npcs(0).npc_id());
    guests[0]->Say(Packet::Exit);
    Step();
    ASSERT_TRUE(ReportOf(ann));
    for (const Pb::PbBattleMember& member : ReportOf(ann)->channel().members())
        EXPECT_EQ(member.kill() + member.devote_point(), 0);
}

TEST_F(BattleModes, APartnerComesBackWhileTheOtherLives) {
    const auto guests = Fight(401, {ann});
    BattleGuest& game = *guests[0];
    const std::int64_t partner = FriendOf(game), enemy = EnemyOf(game);
    const auto first = Kill(game, enemy, partner);
    // The clock still stands where the death was stamped, so the return is exactly 15 seconds on.
    EXPECT_EQ(first->respawn_at(), clock.UtcMilliseconds() + 15'000);
    // Sides are counted and not tanks: with her partner down Ann still holds theirs, and it stays
    // 5. Her own death makes it 4.
    EXPECT_EQ(SituationOf<Pb::PbSurvivorSituation>(*first).alive_player_count(), 5);
    EXPECT_EQ(SituationOf<Pb::PbSurvivorSituation>(*Kill(game, enemy, ann)).alive_player_count(), 4);
    Step(20'000);
    EXPECT_EQ(game.Count(Packet::Respawn), 0u) << "his side has fallen";
    game.Say(Packet::Exit);
    Step();
    EXPECT_EQ(game.Count(Packet::ExitNotify), 1u);
    // Four sides still stand when hers has fallen, so she is fifth.
    EXPECT_EQ(ReportOf(ann)->personal().rank(), 5);
    EXPECT_EQ(ReportOf(ann)->personal().result(), Pb::Lose);
}

TEST_F(BattleModes, APartnerComesBackOutOfTheStorm) {
    const auto guests = Fight(401, {ann});
    BattleGuest& game = *guests[0];
    const std::int64_t partner = FriendOf(game), enemy = EnemyOf(game);
    Step(160'000); // nobody drives, and soon the storm is over all the starts
    Kill(game, enemy, partner);
    game.Forget();
    Step(15'100);
    const auto back = game.Take<Pb::PbGameObject>(Packet::Respawn);
    ASSERT_TRUE(back);
    const PbVector3 place(back->location().location());
    // The distance from the centre at 300, 300 is bounded both ways: he is set down near the rim
    // and not in the middle.
    EXPECT_LT(PbVector3::ProjectOnPlane(place, {300, 0, 300}), 180);
    EXPECT_GT(PbVector3::ProjectOnPlane(place, {300, 0, 300}), 170);
}

TEST_F(BattleModes, TheStormHurtsWhoIsOutside) {
    // Times are in milliseconds, but Speed is per second: a Duration of 30 seconds takes 2 * 30 =
    // 60 off the radius.
    const StormCircleConfig circle{.StartDelay = 30'000,
                                   .InitRadius = 350,
                                   .Speed = 2,
                                   .Duration = 30'000,
                                   .PauseTime = 25'000,
                                   .FinalRadius = 40};
    // At 45 seconds it has shrunk for 15, so 350 - 30 = 320. At 60 it is 290 and rests for 25
    // seconds; at 86, one second into the next shrinking, it is 288. Far later it stays at
    // FinalRadius.
    for (const auto& [seconds, radius] : std::map<std::int64_t, float>{
             {0, 350}, {30, 350}, {45, 320}, {60, 290}, {85, 290}, {86, 288}, {4000, 40}})
        EXPECT_EQ(LocalWorld::StormMode::RadiusAt(circle, seconds * 1000), radius) << seconds;

    const auto guests = Fight(301, {ann});
    BattleGuest& game = *guests[0];
    game.Forget();
    Step(600'000); // everybody stands 200 from the centre, and nobody drives
    std::int32_t deaths = 0;
    for (; game.Count(Packet::BattleReportChanged) > 0; ++deaths)
        EXPECT_EQ(game.Take<Pb::BattleReportChanged>(Packet::BattleReportChanged)->dead_reason(),
                  Pb::StormCircle);
    // Nine deaths leave one of ten. It is a lower bound because the last two may fall together.
    EXPECT_GE(deaths, 9);
    EXPECT_TRUE(ReportOf(ann));
}

TEST_F(BattleModes, NothingFallsWhereTheStormHasCome) {
    // Must come before Fight, as the first scene state already lists what has fallen.
    BaseConfigManager::Instance()->GetBattle(301)->StormCircleConfig->InitRadius = 90;
    const auto guests = Fight(301, {ann});
    const auto state = guests[0]->Take<Pb::PbSceneState>(Packet::SceneStateNotify);
    ASSERT_EQ(state->items().objects_size(), 1) << "all other places are farther out";
    const PbVector3 place(state->items().objects(0).location().location());
    EXPECT_LT(PbVector3::ProjectOnPlane(place, {300, 0, 300}), 90);
}

TEST_F(BattleModes, TheBossComesWithOthersAndHisDeathWins) {
    const auto guests = Fight(601, {ann});
    BattleGuest& game = *guests[0];
    const auto first = game.Take<Pb::PbBaseInitialization>(Packet::CreateNpc);
    const std::int64_t boss = first->bases().pb_npcs(0).npc_id();
    EXPECT_EQ(boss, -19'999);
    // The boss's company comes by the clock: one after 60 seconds, the next after 90.
    Step(60'000);
    const auto second = game.Take<Pb::PbBaseInitialization>(Packet::CreateNpc);
    EXPECT_EQ(second->bases().pb_npcs(0).master_slave(), boss) << "a turret serves him";
    Step(30'000);
    const auto third = game.Take<Pb::PbBaseInitialization>(Packet::CreateNpc);
    EXPECT_EQ(third->bases().pb_npcs(0).master_slave(), 0) << "a tank fights for itself";
    const std::int64_t clumsy = game.assignment.players(1).info().id();
    EXPECT_EQ(Kill(game, clumsy, ann)->respawn_at(), clock.UtcMilliseconds() + 15'200);
    // The boss's death decides the battle, so Ann wins though she has just been killed herself.
    Kill(game, ann, boss);
    Step(1'600);
    EXPECT_EQ(ReportOf(ann)->personal().result(), Pb::Win);
    EXPECT_EQ(ReportOf(ann)->personal().rewards().cups(), 0);
}

TEST_F(BattleModes, WhoHoldsAllCirclesLongEnoughWins) {
    const auto guests = Fight(701, {ann});
    BattleGuest& game = *guests[0];
    const auto sides = Sides(game);
    std::vector<std::int64_t> own, enemies;
    for (const auto& [id, side] : sides)
        (side == sides.at(ann) ? own : enemies).push_back(id);
    // Reads the queue to its end and keeps the last packet, because the earlier ones tell outdated
    // points. One at least must have come.
    const auto areas = [&] {
        auto last = game.Take<Pb::PbCaptureSituation>(Packet::CaptureNotify);
        while (game.Count(Packet::CaptureNotify) > 0)
            last = game.Take<Pb::PbCaptureSituation>(Packet::CaptureNotify);
        return last;
    };
    for (int i = 0; i < 3; ++i)
        Report(game, Packet::CaptureEnter, own[i], i + 1);
    Step();
    game.Forget();
    Step(10'000);
    const Pb::CaptureArea told = areas()->area(0);
    // The sum is compared, so it doesn't matter which of the two fields belongs to Ann's side.
    EXPECT_GE(told.point1() + told.point2(), 7) << "whoever has slept can't count on by himself";
    Report(game, Packet::CaptureEnter, enemies[0], 1);
    Step();
    const auto now = areas();
    EXPECT_EQ(now->area(0).alliance(), 0) << "both sides stand in it";
    // Ten seconds alone in the circle make 10 points, and the entry of an enemy stops the count
    // there.
    EXPECT_EQ(now->area(0).point1() + now->area(0).point2(), 10);
    EXPECT_EQ(now->area(1).alliance(), sides.at(ann));
    Step(5'000);
    Kill(game, own[0], enemies[0]);
    Step();
    EXPECT_EQ(areas()->area(0).alliance(), sides.at(ann)) << "the dead hold nothing";
    // The second circle has now been held for 10 + 5 + 106 = 121 seconds, but the first only for
    // 116, as the 5 with an enemy in it don't count. Seven more bring it to 123, and the battle
    // ends.
    Step(106'000);
    EXPECT_EQ(areas()->area(1).alliance(), 0) << "clients would count on though it is full";
    EXPECT_EQ(game.Count(Packet::EndNotify), 0u);
    Step(7'000);
    EXPECT_EQ(game.Count(Packet::EndNotify), 1u);
    ASSERT_TRUE(ReportOf(ann));
    EXPECT_EQ(ReportOf(ann)->personal().result(), Pb::Win);
}

TEST_F(BattleModes, TheTrainingFillsHisAngerAndLetsNobodyDieOnTheLastOpponent) {
    Queue(ann, 501);
    Step();
    const Guest guest = Enter(ann);
    guest->Say(Packet::Ready);
    Step(5'100);
    BattleGuest& game = *guest;
    const Pb::GameGo go = game.assignment;
    EXPECT_EQ(go.players_size(), 5);
    game.Say(Packet::UnderAttack, Hit(go, ann, -9'996));
    Step();
    EXPECT_EQ(game.Take<Pb::DamagePacket>(Packet::DamagePacketNotify)->anger(), 100);
    for (const std::int64_t opponent : {-9'999, -9'998, -9'997})
        EXPECT_EQ(Kill(game, ann, opponent)->respawn_at(), 0);
    game.Forget();
    // Fifty hits go both ways within one step, and neither Ann nor the last opponent may die of
    // them.
    for (int i = 0; i < 50; ++i) {
        game.Say(Packet::UnderAttack, Hit(go, ann, -9'996));
        game.Say(Packet::UnderAttack, Hit(go, -9'996, ann));
    }
    Step();
    EXPECT_EQ(game.Count(Packet::BattleReportChanged), 0u);
    game.Say(Packet::Exit);
    Step();
    // The training leaves no report, but it must still set her free for the next battle.
    EXPECT_FALSE(ReportOf(ann));
    EXPECT_TRUE(Player(ann).gameGo.empty());
}

} // namespace
