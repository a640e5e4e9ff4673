// What the battle server says, and what the client makes of it.

#include <limits>
#include <random>

#include "battle/channel/VLObject.h"
#include "battle/fixture/BattleSceneTest.h"
#include "data/records/ErrorCode.h"
#include "rules/buffs/BuffManager.h"
#include "session/service/OnlineManager.h"
#include "ui/battle/score/BattleFieldDataManager.h"
#include "ui/battle/tips/BattleTipsManager.h"

using Volley::Packet;
using Code = VolleyPacket::Packet;

namespace {

class BattlePacketsTest : public BattleSceneTest {
protected:
    // 1001 and his friend 12 against 13 and 14, each with a tank: objects 1 to 4.
    void Fight(std::int32_t battleId) {
        Assign(battleId, {{own, 1}, {12, 1}, {13, 2}, {14, 2}});
        Join();
        for (const std::int64_t id : {own, std::int64_t{12}, std::int64_t{13}, std::int64_t{14}})
            tanks.push_back(AddTank(id, static_cast<std::uint32_t>(tanks.size() + 1)));
        tanks[0]->IsPlayerTank = true;
        server.HeardOfBattle();
    }
    template <class... Objects>
    void Say(Code code, const Objects&... objects) {
        posted.clear();
        server.Say(code, objects...);
        Frame(1);
    }
    BattlePlayer& Player(std::int64_t id) { return *battle->GetPlayerData(id); }

    std::vector<Engine::Ref<PlainTank>> tanks;
};

TEST_F(BattlePacketsTest, HitsReachThoseWhomTheyConcern) {
    Fight(101);
    Watch({"OnPlayerAttackEnemy", "FlushPlayerData", "OnDamageSource", "ProjectileHitTank",
           "OnPlayerAngerChanged"});
    const struct {
        std::int64_t attacker, victim;
        std::int32_t damage;
        Pb::BreakdownType breakdown;
        const char* posted;
    } cases[] = {
        {own, 13, 10, Pb::Breakdwon, "OnPlayerAttackEnemy(1) ProjectileHitTank(1) OnPlayerAngerChanged(1) "},
        {13, own, 10, Pb::Breakdwon, "FlushPlayerData(1) OnDamageSource(1) ProjectileHitTank(1) "},
        {13, 12, 0, Pb::JumpBomb, "ProjectileHitTank(1) "},
        {13, 12, 0, Pb::NoBreakdown, ""},
        {99, 12, 10, Pb::Breakdwon, ""}, // an unknown attacker's damage counts, too
    };
    for (const auto& each : cases) {
        Pb::DamagePacket packet;
        packet.set_attack_player_id(each.attacker);
        packet.set_under_attack_player_id(each.victim);
        packet.set_damage(each.damage);
        packet.set_breakdown_type(each.breakdown);
        packet.set_health(100 + each.damage);
        packet.set_anger(5);
        int told = 0;
        const auto tank = battle->GetTank(each.victim);
        const int callback = tank->AddTakeDamageCallback([&](const Pb::DamagePacket&) { ++told; });
        Say(Code::DamagePacketNotify, packet);
        tank->RemoveTakeDamageCallback(callback);
        EXPECT_EQ(posted, each.posted);
        EXPECT_EQ(told, each.attacker != 99);
        EXPECT_EQ(Player(each.victim).Tank->Health, 100 + each.damage);
    }
}

// The health that the server sends with a hit already includes the damage of the fire.
TEST_F(BattlePacketsTest, AFireIsCountedBeforeAHitAndNotOnceMoreAfterIt) {
    Assign(101, {{own, 1}, {13, 2}}); // there are no tanks yet that could show the fire
    Join();
    server.HeardOfBattle();
    BattlePlayer& victim = Player(own);
    victim.Tank->SetHealth(500, 0);
    Pb::PbBuff fire = victim.CreateFireDebuBuff(13, OnlineManager::ServerNowTimestamp());
    fire.set_data(0, 16);
    fire.set_expired_at(fire.created_at() + 5'000);
    victim.AddBuff(fire);
    victim.RemoveUpdateBuffTimer(); // the test runs it later, after the hit
    clock.Advance(fire.update_at() - fire.created_at() + 10);
    Pb::DamagePacket hit;
    hit.set_attack_player_id(13);
    hit.set_under_attack_player_id(own);
    hit.set_health(400);
    Say(Code::DamagePacketNotify, hit);
    victim.UpdateUpdateBuffCb();
    EXPECT_EQ(victim.Tank->Health, 400);
}

// With a slow connection, the player may press the button once more before he sees that the skill worked.
TEST_F(BattlePacketsTest, ASkillThatWorkedIsNotRefused) {
    Fight(101);
    const Ptr<Skill> skill = Player(own).Skills->AddSkill(1, 200002, 1, 2);
    auto& tips = Client::UI::Battle::BattleTipsManager::Instance();
    Pb::UseSkillResponse answer;
    answer.set_player_id(own);
    answer.set_error(ErrorCode::ErrSkillCdNotReady);
    for (const std::int64_t before : {500, 5000}) {
        tips.ClearQuene();
        skill->LastUsedAt = clock.UtcMilliseconds() - before;
        Say(Code::UseSkill, answer);
        EXPECT_EQ(tips.Count(), before == 500 ? 0 : 1);
    }
}

TEST_F(BattlePacketsTest, DeathsAreTold) {
    Fight(101);
    Watch({"PlayerDead", "ShowKillTips", "OnBattleReportChanged", "OnSinperModeChanged"});
    const struct {
        std::int64_t victim, respawnAt;
        const char* posted;
    } cases[] = {
        {13, 5, "ShowKillTips(4) OnBattleReportChanged(1) "},
        {own, 0, "ShowKillTips(4) OnBattleReportChanged(1) OnSinperModeChanged(1) "},
        {own, 5, "ShowKillTips(4) PlayerDead(3) OnBattleReportChanged(1) OnSinperModeChanged(1) "},
    };
    for (const auto& each : cases) {
        Pb::BattleReportChanged report;
        report.set_attack_player_id(14);
        report.set_under_attack_player_id(each.victim);
        report.set_respawn_at(each.respawnAt);
        Say(Code::BattleReportChanged, report);
        EXPECT_EQ(posted, each.posted);
        EXPECT_TRUE(Player(each.victim).Tank->Destroyed);
    }
    EXPECT_EQ(tanks[2]->notes, " dead");
}

TEST_F(BattlePacketsTest, ASummonKillsForItsMasterButNotItself) {
    constexpr std::int64_t kTurret = -19'999;
    Fight(701);
    Pb::PbBaseInitialization added;
    Pb::PbNpcPlayer& summon = *added.mutable_bases()->add_pb_npcs();
    summon.set_npc_id(kTurret);
    summon.set_robot_id(2701);
    summon.set_level(1);
    summon.set_alliance(1);
    summon.set_master_slave(own);
    Say(Code::CreateNpc, added);
    Pb::BattleReportChanged report;
    report.set_attack_player_id(kTurret);
    for (const auto& [victim, kills] : {std::pair(kTurret, 0), std::pair(std::int64_t{13}, 1)}) {
        report.set_under_attack_player_id(victim);
        Say(Code::BattleReportChanged, report);
        const auto row = Client::UI::Battle::BattleFieldDataManager::Instance().GetBattleFieldDataById(own);
        EXPECT_EQ(row ? row->totleKillNum : 0, kills);
    }
}

TEST_F(BattlePacketsTest, TheDeadComeBack) {
    Fight(201); // a hunt
    Player(own).Death(clock.UtcMilliseconds());
    Player(13).Death(clock.UtcMilliseconds());
    Say(Code::Respawn, ObjectOf(own, 1));
    EXPECT_FALSE(Player(own).Tank->Destroyed);
    EXPECT_EQ(Player(own).Point, 2);
    EXPECT_EQ(server.HeardOfBattle(), "04 E9 03 00 00 00 00 00 00");
    EXPECT_NE(tanks[0]->notes.find("reborn"), std::string::npos);
    Say(Code::Respawn, ObjectOf(13, 3, 13)); // another client's
    EXPECT_FALSE(Player(13).Tank->Destroyed);
    EXPECT_EQ(server.HeardOfBattle(), "");
}

TEST_F(BattlePacketsTest, ASnapshotSkipsStrangers) {
    Fight(101);
    Watch({"PlayerDead", "OpenBaseProtectionCover"});
    Pb::PbSceneState state;
    const auto add = [](auto* states, std::int64_t id, bool destroyed) {
        Pb::PbPlayerState& player = *states->Add();
        player.set_player_id(id);
        player.set_destroyed(destroyed);
        player.set_respawn_at(destroyed ? 5 : 0);
        player.mutable_tank()->set_health(destroyed ? 0 : 77);
    };
    add(state.mutable_npcs(), -19999, false);
    add(state.mutable_players(), 99, false);
    add(state.mutable_players(), own, true);
    add(state.mutable_players(), 12, false);
    add(state.mutable_players(), 13, false);
    Say(Code::SceneStateNotify, state);
    EXPECT_EQ(posted, "PlayerDead(1) ");
    EXPECT_TRUE(log.Contains("[TANK] Update Scene State  total:2 alivePlayers:12,13 "));
    EXPECT_TRUE(Player(own).Tank->Destroyed);
    EXPECT_EQ(tanks[0]->notes, " dead");
    EXPECT_EQ(Player(13).Tank->Health, 77);
    Say(Code::SceneStateNotify, state);
    EXPECT_EQ(posted, ""); // the player knows already
}

TEST_F(BattlePacketsTest, BuffsAndPointsSkipStrangers) {
    Fight(101);
    Pb::PbPlayerChangedList changes;
    Pb::PbPlayerChanged& change = *changes.add_players();
    change.set_player_id(own);
    for (const std::int64_t id : {std::int64_t{99}, std::int64_t{12}, own}) {
        Pb::PbBuffChanged::Info& info = *change.mutable_changed_buffs()->add_buffs();
        info.set_player_id(id);
        Pb::PbBuff& buff = *info.mutable_add_buff();
        buff.set_id(static_cast<std::int32_t>(BuffId::BuffInvincible));
        buff.set_created_at(clock.UtcMilliseconds());
        buff.set_expired_at(clock.UtcMilliseconds() + 10'000);
    }
    Say(Code::PlayerStateChanged, changes);
    EXPECT_TRUE(Player(12).BuffExist(BuffId::BuffInvincible));
    EXPECT_TRUE(Player(own).BuffExist(BuffId::BuffInvincible));

    Pb::PbPlayerPoints points;
    for (const std::int64_t id : {std::int64_t{99}, std::int64_t{12}}) {
        points.add_player_points()->set_player_id(id);
        points.mutable_player_points()->rbegin()->set_point(4);
    }
    Say(Code::PlayerPointNotify, points);
    EXPECT_EQ(Player(12).Point, 4);
}

TEST_F(BattlePacketsTest, RobotsChangeHands) {
    Fight(101);
    Pb::ControlRobot change;
    change.set_player_id(14);
    change.set_controller_id(own);
    Say(Code::ControlRobot, change);
    EXPECT_EQ(tanks[3]->tno()->ownerID(), own);
    EXPECT_EQ(tanks[3]->notes, " initialized");
    EXPECT_EQ(server.HeardOfBattle(), "11 0E 00 00 00 00 00 00 00");
    change.set_player_id(99);
    Say(Code::ControlRobot, change);
    EXPECT_EQ(server.HeardOfBattle(), "");
}

TEST_F(BattlePacketsTest, StartIsAnsweredEachTime) {
    Fight(101);
    Watch({"GameStart"});
    for (int i = 0; i < 2; ++i) {
        Say(Code::Start, Pb::ChannelSchedule());
        EXPECT_EQ(posted, "GameStart(1) ");
        EXPECT_EQ(server.HeardOfBattle(), "03");
    }
}

// Whatever a packet holds, the next one is handled.
TEST_F(BattlePacketsTest, BearAnyBytes) {
    Fight(101);
    Watch({"RecieveBuyBack"});
    std::mt19937 random(1);
    const auto isAlive = [this] {
        Say(Code::Buyback);
        return posted == "RecieveBuyBack(0) ";
    };
    for (int code = 0; code < 256; ++code) {
        if (code == 6 || code == 7) continue; // the end
        for (const std::size_t size : {0u, 1u, 2u, 7u, 60u}) {
            std::string body(1, static_cast<char>(code));
            while (body.size() <= size)
                body += static_cast<char>(random() % 3 ? random() % 12 : random());
            server.Say(Packet::Custom, body);
        }
        Frame(1);
        ASSERT_TRUE(isAlive()) << code;
    }

    const float numbers[] = {std::numeric_limits<float>::quiet_NaN(), std::numeric_limits<float>::infinity()};
    for (const float number : numbers) {
        Pb::PbGameObject object = ObjectOf(12, 2);
        object.mutable_location()->mutable_location()->set_y(number);
        Say(Code::Respawn, object);
        EXPECT_TRUE(isAlive());
        EXPECT_TRUE(Engine::IsFinite(tanks[1]->GetObject()->Position()));
    }
    EXPECT_TRUE(log.Contains("isn't finite"));
}

} // namespace
