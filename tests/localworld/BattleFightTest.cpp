// Hits, deaths and the way back, and who may tell of them.

#include "localworld/fixture/BattleTest.h"

#include <algorithm>

#include "foundation/util/Protobuf.h"
#include "localworld/world/Calendar.h"
#include "rules/packets/PbSyncDatas.h"

using testing::ElementsAre;

namespace {

class BattleFight : public BattleTest {
protected:
    // Hits the victim until he burns and has little health left. Friends do little harm, so the hits alone
    // don't kill him.
    void SetOnFire(BattleGuest& game, std::int64_t attacker, std::int64_t victim) {
        // A hit on the engine is what can start the fire.
        Pb::UnderAttackPacket hit = Hit(game.assignment, attacker, victim);
        hit.add_hit_modules(static_cast<std::int32_t>(ModuleType::Engine));
        bool burns = false;
        // Starts from the largest number so that at least one hit is made. Both conditions have to
        // hold at the end: he burns, and has no more than 20 health.
        for (std::int32_t health = INT32_MAX; !burns || health > 20;) {
            game.Say(Packet::UnderAttack, hit);
            Step();
            const auto damage = game.Take<Pb::DamagePacket>(Packet::DamagePacketNotify);
            health = damage->health();
            // Once seen, the fire stays noted, even if a later packet doesn't list it.
            for (const Pb::PbBuff& buff : damage->buffs())
                burns |= buff.id() == static_cast<std::int32_t>(BuffId::DebuffFire);
            // A failure here leaves this helper alone; the test that called it goes on.
            ASSERT_GT(health, 0);
        }
    }
};

TEST_F(BattleFight, AKillBringsTheStarsHomeAndTheVictimComesBackUnhurt) {
    const auto guests = Fight(hunt, {ann});
    BattleGuest& game = *guests[0];
    const std::int64_t robot = EnemyOf(game);
    // Alliances count from 1 and the stars from 0, so 1 - side is the other team.
    const std::int32_t side = SideOf(game, ann) - 1;
    const auto death = Kill(game, ann, robot);
    EXPECT_EQ(death->attack_player_id(), ann);
    const auto stars = Protobuf::Deserialize<Pb::PbHunterSituation>(death->battle_situation());
    EXPECT_EQ(stars->team_honor_stars(side), 2);
    EXPECT_EQ(stars->team_honor_stars(1 - side), 0);
    // The kill is worth one point more to Ann than to the others.
    for (const Pb::PbPlayerPoint& point : stars->player_points())
        EXPECT_EQ(point.point(), point.player_id() == ann ? 3 : 2);
    Ptr<Pb::DamagePacket> last;
    std::int32_t health = 0, taken = 0;
    // Adds up the damage of each hit until the death. With 100 health and hits of 60 and 50, the
    // second has to report 40, so that the sum is 100 and no more.
    while (game.Count(Packet::DamagePacketNotify) > 0) {
        last = game.Take<Pb::DamagePacket>(Packet::DamagePacketNotify);
        // What is left after the first hit plus what it took is the health he began with.
        if (health == 0) health = last->health() + last->damage();
        taken += last->damage();
    }
    EXPECT_EQ(taken, health) << "clients stop at a hit that took nothing";
    EXPECT_EQ(last->health(), 0);
    EXPECT_TRUE(last->destroyed());

    game.Say(Packet::UnderAttack, Hit(game.assignment, ann, robot));
    Step();
    EXPECT_EQ(game.Count(Packet::DamagePacketNotify), 0u) << "he is dead";
    // Stops one millisecond before the time that the death announced, so the next step shows that
    // it is kept exactly.
    Step(death->respawn_at() - clock.UtcMilliseconds() - 1);
    EXPECT_EQ(game.Count(Packet::Respawn), 0u);
    Step(1);
    EXPECT_EQ(game.Take<Pb::PbGameObject>(Packet::Respawn)->player_id(), robot);
    // Fires one hit and tells whether any damage was reported for it.
    const auto isHurt = [&] {
        game.Say(Packet::UnderAttack, Hit(game.assignment, ann, robot));
        Step();
        return game.Count(Packet::DamagePacketNotify) > 0;
    };
    EXPECT_FALSE(isHurt()) << "he is protected";
    // The protection after a return lasts no longer than this.
    Step(3'000);
    EXPECT_TRUE(isHurt());
    // A single missile, so that the task for it can be counted apart from the hits of the gun.
    Pb::UnderAttackPacket missile = Hit(game.assignment, ann, robot);
    missile.set_weapon_type(static_cast<std::int32_t>(WeaponType::AntiTankMissile));
    game.Say(Packet::UnderAttack, missile);
    Step();

    // Long enough to pass the end of the battle from any moment in it.
    Step(300'000);
    ASSERT_TRUE(ReportOf(ann));
    const Pb::PbPersonalBattleRecord& personal = ReportOf(ann)->personal();
    EXPECT_EQ(personal.result(), Pb::Win);
    EXPECT_EQ(personal.rewards().experience(), 40) << "with that of the best";
    EXPECT_EQ(ReportOf(ann)->channel().mvp_player_id(), ann);
    // The tasks of the season that react to weapons. Which of them Ann holds is looked up below.
    const auto tasks = BaseConfigManager::Instance()->TaskConfigMgr->GetSeasonTasks(
        LocalWorld::CurrentSeason().season_id(), EventTriggerType::WeaponEvent);
    // True if she holds a task whose condition is wanted and whose value is exactly 1. Counting
    // twice would fail as much as not counting at all.
    const auto isCountedOnce = [&](const auto& isWanted) {
        return std::ranges::any_of(tasks, [&](const auto& task) {
            return isWanted(*task->Condition) &&
                   std::ranges::any_of(Player(ann).tasks.tasks(), [&](const Pb::PlayerTask& held) {
                       return held.event_data().id() == task->Id && held.event_data().current_val() == 1;
                   });
        });
    };
    EXPECT_TRUE(isCountedOnce([](const EventCondition& condition) {
        return condition.Key2 == static_cast<int>(WeaponEventType::Destroy);
    }));
    EXPECT_TRUE(isCountedOnce([](const EventCondition& condition) { return !condition.Key1.empty(); }))
        << "only the missile counts for the task of missiles";
}

// Pays 10 credits for coming back at once. With 15 the first time leaves 5, and the second time 5
// aren't enough, so nothing is taken and nobody returns.
TEST_F(BattleFight, WhoHasTheMoneyIsBackAtOnce) {
    const auto guests = Fight(hunt, {ann});
    BattleGuest& game = *guests[0];
    const auto credits = Player(ann).items.GetItem(ItemId::Credits);
    credits->SetCount(15);
    for (const bool canPay : {true, false}) {
        Step(3'000); // protected after the first time
        Kill(game, EnemyOf(game), ann);
        game.Say(Packet::Buyback);
        Step();
        // Compares a count with a bool: one answer if he can pay, none if he can't.
        EXPECT_EQ(game.Count(Packet::Buyback), canPay);
        EXPECT_EQ(game.Count(Packet::Respawn), canPay);
        EXPECT_EQ(credits->Count(), 5);
    }
}

TEST_F(BattleFight, ARamHurtsBothOnceBothHaveToldOfIt) {
    const auto guests = Fight(hunt, {ann});
    BattleGuest& game = *guests[0];
    const std::int64_t robot = EnemyOf(game);
    // Reports one side of a ram. The two tanks need a report each, with the speeds in opposite
    // directions.
    const auto ram = [&](std::int64_t attacker, std::int64_t victim, float speed) {
        Pb::UnderAttackPacket report = Hit(game.assignment, attacker, victim);
        report.set_weapon_type(static_cast<std::int32_t>(WeaponType::Collision));
        report.mutable_attack_info()->mutable_velocity()->set_z(speed);
        game.Say(Packet::UnderAttack, report);
        Step();
    };
    ram(ann, robot, 20);
    // The first report waits for the second and hurts nobody by itself.
    EXPECT_EQ(game.Count(Packet::DamagePacketNotify), 0u);
    ram(robot, ann, -20);
    // One damage packet for each of the two tanks.
    EXPECT_EQ(game.Count(Packet::DamagePacketNotify), 2u);
}

TEST_F(BattleFight, TellsWhoeverListensWhatEachHitCameTo) {
    const auto guests = Fight(hunt, {ann});
    BattleGuest& game = *guests[0];
    const std::int64_t robot = EnemyOf(game);
    std::vector<std::string> lines;
    // The callback keeps a reference to the local vector, so it must not be called after this test
    // has ended.
    services->battles.numbers.traceHits = [&](const std::string& line) { lines.push_back(line); };

    using Report = Pb::UnderAttackPacket;
    // Starts from a hit that counts, changes one thing and expects exactly one line. The lines are
    // cleared first, as Kill and earlier cases add to them.
    const auto expect = [&](const char* expected, const std::function<void(Report&)>& change) {
        Report report = Hit(game.assignment, ann, robot);
        change(report);
        lines.clear();
        game.Say(Packet::UnderAttack, report);
        Step();
        EXPECT_THAT(lines, ElementsAre(testing::ContainsRegex(expected)));
    };
    const auto nothing = [](Report&) {};
    // The dollar sign matters: an ordinary hit ends with the health left and has no remark after
    // it.
    expect(R"( \(1\) > .*: Gun [0-9]+, Hull Back at 0 degrees, .* against .*: [0-9]+ damage, [0-9]+ left$)",
           nothing);
    expect(": nothing: the attacker has no such weapon$", [](Report& report) { report.set_weapon_id(5); });
    expect(" left: it only grazes the armour$",
           [](Report& report) { report.mutable_attack_info()->set_incidence_angle(90); });
    // Hits on a friend still do damage, but the line gives the reason why it is small.
    expect(" left: allies do little harm$",
           [&](Report& report) { report.set_under_attack_player_id(FriendOf(game)); });
    // 77 is nobody whom this client simulates.
    expect(": nothing: the victim is another client's to simulate$",
           [](Report& report) { report.set_under_attack_player_id(77); });
    // A ram told by one side alone, as in the test of rams.
    expect(": nothing: the other tank hasn't told of this ram yet$",
           [](Report& report) { report.set_weapon_type(static_cast<std::int32_t>(WeaponType::Collision)); });

    // Comes after the cases above, which need the robot alive. The ones below need him dead and
    // then just returned.
    const auto death = Kill(game, ann, robot);
    EXPECT_THAT(lines.back(), testing::EndsWith(", destroyed"));
    expect(": nothing: the victim is dead$", nothing);
    // Goes exactly to the moment of his return, when the protection is fresh.
    Step(death->respawn_at() - clock.UtcMilliseconds());
    expect(": nothing: the victim is protected, having just come back$", nothing);
}

TEST_F(BattleFight, WhoBurnsDownIsCreditedToWhoSetHimOnFire) {
    const auto guests = Fight(hunt, {ann});
    BattleGuest& game = *guests[0];
    // A friend, since the hits alone mustn't kill him: the fire has to do it.
    SetOnFire(game, ann, FriendOf(game));
    Step(10'000);
    const auto death = game.Take<Pb::BattleReportChanged>(Packet::BattleReportChanged);
    EXPECT_EQ(death->dead_reason(), Pb::Fire);
    // Nobody hits him during these 10 seconds, so the kill has to go back to whoever lit the fire.
    EXPECT_EQ(death->attack_player_id(), ann);
}

// A client may have counted one loss too many when it hears of the end.
TEST_F(BattleFight, TheHealthThatAFireLeavesIsToldAfterIt) {
    const auto guests = Fight(hunt, {ann});
    BattleGuest& game = *guests[0];
    // The server's own record of the player, to compare with what the client is told.
    BattlePlayer& burning = *services->battles.BattleOf(ann)->Field().Find(ann)->player;
    const std::int32_t before = burning.Tank->Health;
    burning.AddBuff(burning.CreateFireDebuBuff(ann, clock.UtcMilliseconds()));
    while (burning.BuffExist(BuffId::DebuffFire))
        Step(100);
    // Drops what was told during the fire, so the news below must have come after it.
    game.Forget();
    Step(3'000);
    const auto told = game.Take<Pb::PbPlayerChangedList>(Packet::PlayerStateChanged);
    EXPECT_EQ(told->players(0).player_id(), ann);
    EXPECT_EQ(told->players(0).changed_tank().health(), burning.Tank->Health);
    EXPECT_LT(burning.Tank->Health, before);
    Step(5'000);
    game.Forget();
    // After a pause for the last news, 5 quiet seconds have to pass without any. The health is
    // told once and not over and over.
    Step(5'000);
    EXPECT_EQ(game.Count(Packet::PlayerStateChanged), 0u);
}

// The clients go on counting at whole seconds while the report is on its way. More health than they show
// would look like a repair.
TEST_F(BattleFight, TheHealthOfWhoBurnsStillHoldsWhenItArrives) {
    constexpr std::int64_t kOdd = 45; // ms: steps that come round to every moment of a second
    const auto guests = Fight(hunt, {ann});
    BattleGuest& game = *guests[0];
    BattlePlayer& burning = *services->battles.BattleOf(ann)->Field().Find(ann)->player;
    Pb::PbBuff fire = burning.CreateFireDebuBuff(ann, clock.UtcMilliseconds());
    fire.set_data(0, 1);
    // The first loss falls on a whole second: a fire made at 12'345 begins at 14'000.
    fire.set_update_at((fire.created_at() / 1000 + 2) * 1000);
    // Burns for 100 seconds, long enough for many reports at different moments.
    fire.set_expired_at(fire.created_at() + 100'000);
    burning.AddBuff(fire);
    game.Forget();
    int told = 0;
    // Stops 5 seconds before the fire goes out, so each report checked comes from a burning tank.
    while (clock.UtcMilliseconds() < fire.expired_at() - 5'000) {
        Step(kOdd);
        if (game.Count(Packet::PlayerStateChanged) == 0) continue;
        const auto news = game.Take<Pb::PbPlayerChangedList>(Packet::PlayerStateChanged);
        // Four steps of 45 ms stand for 180 ms on the way. If a loss fell in between, the health
        // in the report would be too high.
        for (int i = 0; i < 4; ++i)
            Step(kOdd);
        ASSERT_EQ(news->players(0).changed_tank().health(), burning.Tank->Health);
        ++told;
    }
    // Makes sure that the comparison above has been made often, and not just once or never.
    EXPECT_GT(told, 40);
}

TEST_F(BattleFight, WhoHasALastStandDoesntBurnDown) {
    constexpr std::int32_t kDorian = 70401, kLastStand = 7040101;
    // The crew is changed before the fight, since the battle starts from what the player then has.
    Pb::TankCrew& member = *Player(ann).items.TankDict().begin()->second->PlayerTank()->add_crews();
    member.set_crew_id(kDorian);
    member.set_level(2);
    const auto guests = Fight(hunt, {ann});
    BattleGuest& game = *guests[0];
    // A friend sets Ann herself on fire, which leaves her just enough health for the fire to
    // finish.
    SetOnFire(game, FriendOf(game), ann);
    game.Forget();
    Step(10'000);
    // Ten seconds are enough to burn down another tank in the test of burning, but here nobody
    // dies.
    EXPECT_EQ(game.Count(Packet::BattleReportChanged), 0u);
    auto changed = game.Take<Pb::PbPlayerChangedList>(Packet::PlayerStateChanged);
    while (changed->players(0).released_skills().empty()) // that only tells how he burns
        changed = game.Take<Pb::PbPlayerChangedList>(Packet::PlayerStateChanged);
    EXPECT_EQ(changed->players(0).released_skills(0).skill_id(), kLastStand);
}

// Two clients share a battle, and each may speak for the tanks it owns. Ann sends news about her
// own tank and Bob's in the same way, and Bob must receive just the first.
TEST_F(BattleFight, HearsOnlyTheSimulatorOfATank) {
    const auto guests = Fight(hunt, {ann, bob});
    BattleGuest& one = *guests[0];
    BattleGuest& two = *guests[1];
    const auto list = one.Take<Pb::PbGameObjects>(Packet::CreateObjects);
    // A reference into the list, which therefore has to stay alive as long as the lambda below is
    // used.
    const auto& objects = list->objects();
    const auto objectOf = [&](std::int64_t player) {
        // Expects the player to be in the list; the result of the search isn't checked.
        return std::ranges::find(objects, player, &Pb::PbGameObject::player_id)->object_id();
    };
    // With two clients the ten tanks are split evenly.
    EXPECT_EQ(std::ranges::count(objects, ann, &Pb::PbGameObject::onwer_id), 5) << "half of them";
    // Drops what came with the start, so whatever Bob holds later was sent by Ann.
    two.Forget();

    // Both tanks in one batch, of which one is Ann's.
    PbSyncData own, other;
    own.Reset(objectOf(ann), 7);
    own.AddSyncData(PbDataType::Position, {1, 2, 3});
    other.Reset(objectOf(bob), 7);
    PbSyncDatas batch;
    // Holds pointers, so both records must live until the batch is written.
    batch.Datas = {&own, &other};
    std::string states;
    BinaryWriter writer(states);
    // Two bytes go ahead of the batch, and the reader below skips the same two.
    writer.Write<ChannelPacket>(ChannelPacket::Custom);
    writer.Write<std::uint8_t>(static_cast<std::uint8_t>(Packet::SyncState));
    batch.Write(writer);
    one.Say(states);
    // The object's id stands above the lowest byte: id 3 becomes 3 * 256 + 65 = 833. The shift
    // comes before the or.
    for (const std::int64_t player : {ann, bob})
        one.Say(
            LocalWorld::Pack(ChannelPacket::ForwardToOthers, objectOf(player) << 8 | 65, std::uint8_t{0}));
    one.Say(Packet::UnderAttack, Hit(one.assignment, ann, bob));
    Step();
    const std::string relayed = two.TakeGame(Packet::SyncState);
    BinaryReader reader(std::string_view(relayed).substr(2));
    std::vector<std::uint32_t> ids;
    PbSyncDatas().Read(reader, [&](const PbSyncData& record) { ids.push_back(record.ObjectId); });
    // The server has taken the batch apart and left out the record of Bob's tank.
    EXPECT_THAT(ids, ElementsAre(objectOf(ann)));
    // One byte of code, four of the shifted id and one of content. A second one would be that for
    // Bob's own tank, so asking for it has to throw.
    EXPECT_EQ(two.Take(ChannelPacket::ForwardToOthers).size(), 6u);
    EXPECT_THROW(two.Take(ChannelPacket::ForwardToOthers), std::runtime_error);
    EXPECT_EQ(two.Count(Packet::DamagePacketNotify), 0u) << "Bob tells of hits on himself";
}

// Whatever comes, the server goes on, and so does everybody else's connection.
TEST_F(BattleFight, BearsWhatIsNoPacket) {
    const auto guests = Fight(hunt, {ann, bob});
    BattleGuest& good = *guests[0];
    BattleGuest& bad = *guests[1];
    // Sends an expression and waits for it to come back to the sender, which shows that the line
    // and the battle still work.
    const auto isHeard = [&](BattleGuest& guest) {
        guest.Forget();
        Pb::SendBattleExpressionRequest smile;
        smile.set_player_id(guest.id);
        guest.Say(Packet::SendBattleExpression, smile);
        Step();
        return guest.Count(Packet::SendBattleExpression) == 1;
    };
    std::string whole;
    BinaryWriter writer(whole);
    // A proper hit as raw bytes, from which the broken packets are cut.
    VolleyPacket::Send(writer, Hit(bad.assignment, ann, bob));
    for (int code = 0; code < 64; ++code) {
        if (code == static_cast<int>(Packet::Exit)) continue; // it is a packet without any content
        const std::string begin{static_cast<char>(ChannelPacket::Custom), static_cast<char>(code)};
        // Cuts it after 0, 5, 10 bytes and so on, but never sends it whole. So each code meets
        // content that may be missing, too short or meant for another packet.
        for (std::size_t length = 0; length < whole.size(); length += 5)
            bad.Say(begin + whole.substr(0, length));
    }
    std::string noise(300, '\0');
    for (int i = 0; i < 500; ++i) {
        for (char& byte : noise)
            byte = static_cast<char>(sandbox.random.Integer(0, 256));
        // The first byte goes through the 64 codes in turn, so 500 rounds try each of them 7 or 8
        // times. Pure chance would spend most rounds on higher values.
        noise[0] = static_cast<char>(i % 64);
        if (noise[0] == 61 && noise[1] == 5) continue;
        bad.Say(noise);
    }
    Step();
    // Rubbish within a packet costs nobody the connection, not even the one who sends it.
    EXPECT_TRUE(isHeard(bad));
    // Bytes put straight on the line are another matter: the sender is cut off, and Ann in the
    // same battle doesn't notice.
    bad.SayBytes("\xff\xff\xff\x7f_");
    Step();
    EXPECT_TRUE(bad.IsCut());
    EXPECT_TRUE(isHeard(good));
}

} // namespace
