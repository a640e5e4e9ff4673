// Whole battles: the real client against the battle server of the local services.

#include <gtest/gtest.h>

#include "battle/channel/VLManager.h"
#include "battle/channel/VLObject.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "fixtures/WholeClient.h"
#include "foundation/events/NotificationCenter.h"
#include "localworld/battle/Battle.h"
#include "localworld/battle/BattleServer.h"
#include "localworld/world/NewPlayer.h"
#include "localworld/world/Topics.h"
#include "program/GameManager.h"
#include "proto/battle_report.pb.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "tank/GameTank.h"
#include "ui/match/tutorial/fixture/Training.h"

using Client::GameManager;

namespace {

constexpr std::int32_t kHunt = 201;

// Runs a whole client against local services, with a shortened hunt so that a battle can be played
// to its end. The helpers queue, poll the current battle and report hits; the tests then
// interrupt, restart or refuse the client and check where it ends up.
class WholeSession : public testing::Test {
protected:
    void Queue(std::int32_t battle = kHunt) {
        game.EnterHall();
        PlayerData::Instance().BattleId = battle; // as the match screen does
        ServiceUtil::Queue(1, battle);
        game.Until([] { return GameManager::IsInGameScene(); }, 60s);
    }
    // The scene is checked first, so the condition is not called before there is a battle, and it
    // gets the current manager at each poll, also after a restart.
    void Until(const std::function<bool(BattleManager&)>& condition, std::chrono::milliseconds limit = 60s) {
        game.Until([&] { return GameManager::IsInGameScene() && condition(*BattleManager::Instance); },
                   limit);
    }
    static std::int64_t Own() { return PlayerData::OwnId(); }
    // Asks the list anew at each call, so tests that need the same opponent later keep his id. The
    // other side must have at least one player.
    static Ptr<BattlePlayer> Enemy() {
        const BattleManager& battle = *BattleManager::Instance;
        return battle.GetPlayerDataListByDifferentAllience(battle.PlayerAlliacne()).front();
    }
    static bool IsDestroyed(std::int64_t id) { return BattleManager::Instance->GetTank(id)->IsDestroyed(); }

    // Reports a hit as if a shell had struck where this client simulates it.
    static void Hit(std::int64_t attacker, std::int64_t victim) {
        Pb::UnderAttackPacket report;
        report.set_attack_player_id(attacker);
        report.set_under_attack_player_id(victim);
        report.set_weapon_type(static_cast<std::int32_t>(WeaponType::Gun));
        // Names the gun the attacker's tank began with, so the report fits any attacker, the
        // computer's tanks included.
        report.set_weapon_id(BattleManager::Instance->GetPlayerData(attacker)->Tank->InitMainWeaponId);
        report.mutable_attack_info()->set_component(static_cast<std::int32_t>(ComponentType::Hull));
        report.mutable_attack_info()->set_armor_direction(static_cast<std::int32_t>(ArmorDirection::Back));
        BattleManager::SendCustomPacket(VolleyPacket::Packet::UnderAttack, report);
    }
    void Kill(std::int64_t attacker, std::int64_t victim) {
        // Sends another hit at each poll until the client itself sees the tank destroyed. The
        // server therefore has to have confirmed the death, and a single lost or harmless hit does
        // not matter.
        game.Until(
            [&] {
                Hit(attacker, victim);
                return IsDestroyed(victim);
            },
            30s);
    }

    // Applies to battle 201 alone. With 40 seconds it is over within the 60 second limit of the
    // waits.
    WholeClient game{{.sql = "UPDATE battles SET battle_time = '40s' WHERE id = 201"}};
};

// Follows one battle from the queue through damage, both deaths and the way back to life to its
// report, then checks that the connection is closed and no secret has reached the log.
TEST_F(WholeSession, GoesFromTheQueueToTheReport) {
    Queue();
    Until([](BattleManager& battle) { return battle.HasReady; });
    EXPECT_EQ(BattleManager::Instance->AllTanks().size(), 10u);
    Until([](BattleManager& battle) { return battle.GameStart; });

    const std::int64_t enemy = Enemy()->PlayerId();
    const std::int32_t health = Enemy()->Tank->Health;
    // Waits for the damage to come back from the server, since the hit was only reported by this
    // client.
    Until([&](BattleManager&) {
        Hit(Own(), enemy);
        return Enemy()->Tank->Health < health;
    });
    Kill(Own(), enemy);
    EXPECT_EQ(BattleManager::Instance->Player()->Point, 3); // he had two stars
    Kill(enemy, Own());
    Until([](BattleManager& battle) { return !battle.IsPlayerDead(); });

    Ptr<Pb::PbBattleReport> report;
    // Registered before the battle can end, as the event comes once. The handler keeps a shared
    // pointer, so the report outlives the notification.
    NotificationCenter::DefaultCenter().AddObserver(this, "BattleEnd",
                                                    NotificatonHandlerN([&](NotificationArgs& args) {
                                                        report = args.at(0).As<Ptr<Pb::PbBattleReport>>();
                                                    }));
    game.Until([&] { return report != nullptr; }, 60s);
    // The handler refers to a local variable of this test and has to be gone before that is.
    NotificationCenter::DefaultCenter().RemoveObserver(this);
    EXPECT_TRUE(BattleManager::Instance->GameEnd);
    EXPECT_EQ(report->channel().members_size(), 10);
    game.Frames(15);
    EXPECT_FALSE(VLManager::isConnected());
    const Pb::GameGo& go = *PlayerData::Instance().GameGo;
    // An empty password would be found at position 0 of every line, so the search below would mean
    // nothing. Empty tokens are skipped for the same reason.
    ASSERT_FALSE(go.channel().password().empty());
    for (const Engine::LogLine& line : game.log.Lines()) {
        EXPECT_EQ(line.text.find(go.channel().password()), std::string::npos) << line.text;
        for (const Pb::PbBattlePlayer& player : go.players())
            if (!player.token().empty()) {
                EXPECT_EQ(line.text.find(player.token()), std::string::npos) << line.text;
            }
    }
}

// The services may be newer than the tables.
TEST_F(WholeSession, TakesTheNearestKnownLevelOfTankAndCrew) {
    std::int32_t known = 0;
    game.OnServer([&](LocalWorld::World& world) {
        LocalWorld::Player& player = world.Of(Training::player);
        // Level 99 lies above what the tables know, for the crew as well as for the tank.
        for (const auto& [id, crew] : player.items.CrewDict())
            crew->SetLevel(99);
        LocalWorld::OwnTank(world, player, 2000, 99, 400);
        LocalWorld::Equip(world, player, 2000);
        // The count of upgrade entries serves as the highest level in the tables, which the tank
        // has to fall back to.
        known = static_cast<std::int32_t>(
            std::ssize(BaseConfigManager::Instance()->GetTank(2000)->UpgradeableTanks));
    });
    Queue();
    Until([](BattleManager& battle) { return battle.GameStart && battle.PlayerGameTank(); });
    const TankObject& tank = *BattleManager::Instance->Player()->Tank;
    EXPECT_EQ(tank.GetSubTankPrototype()->Level, known);
    EXPECT_FALSE(tank.Tank->crews().empty());
    for (const Pb::TankCrew& member : tank.Tank->crews()) {
        const auto skill =
            ConfigManager::Instance()->GetCrew(member.crew_id())->NearestSubCrew(99)->UnlockableSkill();
        // The level is kept as the server sent it, while the skill comes from the nearest known
        // one. A member whose entry unlocks no skill passes.
        EXPECT_EQ(member.level(), 99);
        EXPECT_TRUE(!skill || BattleManager::Instance->Player()->Skills->GetSkill(skill->Item1));
    }
    Kill(Own(), Enemy()->PlayerId()); // the server has given him a tank, too
}

// After each cut he is in the same battle, which has gone on.
TEST_F(WholeSession, SurvivesACutAtEveryStep) {
    Queue();
    const std::int32_t channel = PlayerData::Instance().GameGo->channel().channel_id();
    // The loss is awaited first. Otherwise the second wait could be met by the old connection,
    // before the cut has shown.
    const auto cut = [&] {
        game.BattleServer().Cut();
        game.Until([] { return !VLManager::isConnected(); });
        game.Until([] { return VLManager::client()->isInChannel(); });
    };
    // Not through the helper, because at this point the client need not have been connected yet.
    game.BattleServer().Cut(); // while the player is on his way in
    Until([](BattleManager& battle) { return battle.LastJointAt > 0; });
    cut();
    Until([](BattleManager& battle) { return battle.AllTanks().size() > 3; });
    cut();
    Until([](BattleManager& battle) { return battle.HasReady; });
    cut();
    Until([](BattleManager& battle) { return battle.GameStart; });
    cut();
    const std::int64_t enemy = Enemy()->PlayerId();
    Kill(Own(), enemy);
    cut();
    game.Frames(30);
    // The death was known before the cut, and the return must not bring the enemy back to life.
    EXPECT_TRUE(IsDestroyed(enemy));
    EXPECT_EQ(BattleManager::Instance->Player()->Point, 3);
    // He has to be alive again before he can serve as the attacker in the next step.
    Until([&](BattleManager&) { return !IsDestroyed(enemy); });
    Kill(enemy, Own());
    cut();
    Until([](BattleManager& battle) { return !battle.IsPlayerDead(); });
    // After so many returns the tank's network object must still belong to the player, or he could
    // no longer steer it.
    EXPECT_EQ(BattleManager::Instance->PlayerGameTank()->tno()->ownerID(), Own());
    EXPECT_EQ(PlayerData::Instance().GameGo->channel().channel_id(), channel);
    Until([](BattleManager& battle) { return battle.GameEnd; });
}

TEST_F(WholeSession, TakesARestartedClientBack) {
    Queue();
    Until([](BattleManager& battle) { return battle.GameStart; });
    const std::int32_t channel = PlayerData::Instance().GameGo->channel().channel_id();
    const std::int64_t enemy = Enemy()->PlayerId();
    // Earns points before the restart, so the new client has something it can only get from the
    // server.
    Kill(Own(), enemy);
    game.Restart();
    game.Play("wait accepted \n tap enter");
    Until([](BattleManager& battle) { return battle.GameStart; });
    EXPECT_EQ(PlayerData::Instance().GameGo->channel().channel_id(), channel);
    // Polled rather than checked once, since the points may arrive after the start has been
    // reported.
    Until([](BattleManager& battle) { return battle.Player()->Point == 3; });
    EXPECT_EQ(BattleManager::Instance->AllTanks().size(), 10u);
}

TEST_F(WholeSession, LeadsOutWhenTheServerIsGone) {
    Queue();
    Until([](BattleManager& battle) { return battle.GameStart; });
    // Refusing comes before the cut, so no attempt to reconnect succeeds and the client has to
    // offer the way out.
    game.BattleServer().Refuse(true);
    game.BattleServer().Cut();
    const ConfigManager& texts = *ConfigManager::Instance();
    game.Play("wait \"" + texts.GetLocalization("L115-BadNetworkTips") + "\"\n" + //
              "picture Battle-lost.png\n" +                                       //
              "tap \"" + texts.GetLocalization("L229-Exit") + "\"\n" +            //
              "wait log \"Scene Loading\"");
    EXPECT_FALSE(GameManager::IsInGameScene());
}

// Does not use the helper for queueing, which returns when the scene is already there; the
// password has to be changed earlier.
TEST_F(WholeSession, LeadsOutOfABattleThatWontHaveHim) {
    game.EnterHall();
    // Cleared so that the wait below is met by the new battle's data and not by older ones.
    PlayerData::Instance().GameGo = nullptr;
    PlayerData::Instance().BattleId = kHunt;
    ServiceUtil::Queue(1, kHunt);
    game.Until([] { return PlayerData::Instance().GameGo != nullptr; }, 60s);
    PlayerData::Instance().GameGo->mutable_channel()->set_password("wrong");
    game.Play("wait ConfirmPanel within 60 \n wait 1 \n picture Battle-refused.png \n tap action \n"
              "wait log \"Scene Loading\"");
    EXPECT_FALSE(GameManager::IsInGameScene());
}

// The server closes each of his connections at once.
TEST_F(WholeSession, LeadsOutOfABattleThatEndsDuringTheSignIn) {
    Queue();
    Until([](BattleManager& battle) { return battle.GameStart; });
    // Read before the restart, while the client is still signed in; the server finds the battle by
    // it afterwards.
    const std::int64_t own = Own();
    game.Restart();
    game.Play("wait accepted \n tap enter");
    game.OnServer([&](LocalWorld::World&) {
        // Ends the battle while the client is on its way back, so it has to land in the hall and
        // forget the battle.
        game.BattleServer().BattleOf(own)->Field().endAt = LocalWorld::BattleField::Now();
    });
    game.Play("wait log \"Scene MainUIScene\" within 60");
    EXPECT_FALSE(PlayerData::Instance().GameGo) << "the hall would name its boss";
}

class EveryMode : public WholeSession, public testing::WithParamInterface<std::int32_t> {};

TEST_P(EveryMode, BeginsAndGoesOn) {
    Queue(GetParam());
    Until([](BattleManager& battle) { return battle.GameStart; });
    game.Frames(10 * 30);
    const BattleManager& battle = *BattleManager::Instance;
    // The mode with bases has one for each side; the other modes must not create any.
    EXPECT_EQ(battle.AllBuilder().size(), battle.GetModeId() == BattleModeId::Base ? 2u : 0u);
    EXPECT_TRUE(VLManager::isConnected());
    game.BattleServer().Cut();
    game.Until([] { return !VLManager::isConnected(); });
    game.Until([] { return VLManager::client()->isInChannel(); });
    game.Frames(30);
}

// The hunt is left out, as the tests above play it. The tests are named by index, 0 for battle 101
// up to 4 for 701.
INSTANTIATE_TEST_SUITE_P(Battles, EveryMode, testing::Values(101, 301, 401, 601, 701));

} // namespace
