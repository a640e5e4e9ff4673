/*
 * Plays a battle of each listed mode in a whole client, by touches, from the queue to the end
 * screen, and checks that the panels tell what the battle server holds. Begin comes first, because
 * the helpers read BattleManager::Instance without a test. The player then drives and shoots, an
 * enemy is set down before him, and hits are reported through packets until tanks are destroyed. A
 * last test hands the client one death report and looks at how the panels tell it.
 */
#include "battle/cameras/CameraManager.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/ServersBattle.h"
#include "fixtures/WholeBattle.h"
#include "foundation/util/Protobuf.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"
#include "tank/GameTank.h"
#include "tank/TankCameraController.h"
#include "ui/battle/tips/KillTipIconController.h"

namespace {

struct Mode {
    std::int32_t battle;
    std::string panel;
    // The last index of BattleFieldIcon on the score board; the one after it must not be there.
    int rows;
    bool comesBack; // by paying; otherwise the player watches the others
    bool onPhone;   // 19.5:9 with a notch, otherwise 16:9
};

class WholePanels : public testing::TestWithParam<Mode> {};

INSTANTIATE_TEST_SUITE_P(
    Modes, WholePanels,
    testing::Values(Mode{101, "baseMode", 10, true, true}, Mode{201, "huntMode", 10, true, false},
                    Mode{301, "survivalMode", 10, false, false}, Mode{401, "survivalMode", 10, false, true},
                    Mode{601, "bossMode", 4, true, false}, Mode{701, "captureMode", 10, true, true}),
    [](const auto& each) { return "Battle" + std::to_string(each.param.battle); });

constexpr int kNotch = 70;

// Goes from the queue to a moment when all is in place.
void Begin(WholeClient& game, std::int32_t battle) {
    game.EnterHall();
    PlayerData::Instance().BattleId = battle;
    ServiceUtil::Queue(1, battle);
    // The instance may still be null while the queue runs, so it is tested before its flag.
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    game.Play("wait 6");
}

Engine::Ref<GameTank> Own() { return BattleManager::Instance->PlayerGameTank(); }

// A tank of another side, set down before the player's gun.
Engine::Ref<GameTank> MeetEnemy(WholeClient& game) {
    const auto own = Own();
    for (const Engine::Ref<GameTank>& tank : BattleManager::Instance->AllTanks()) {
        if (!tank || tank->IsDestroyed() || tank->Alliance() == own->Alliance()) continue;
        const auto place = own->GetObject();
        // The offset is turned with the own tank: 1 up and 20 ahead. An unturned tank at (5, 0, 5)
        // gets the enemy at (5, 1, 25).
        tank->GetObject()->SetPosition(place->Position() + place->Rotation() * Engine::Vector3(0, 1, 20));
        CameraManager::Instance->LookAtTargetOnce(tank->Center(), false);
        game.Play("wait 1.5");
        return tank;
    }
    // No living enemy was found; FightByTouches tests for this empty reference.
    return {};
}

void ExpectServersFigures(WholeClient& game, const Mode& mode) {
    for (const auto& [widget, text] : ServersBattle::FiguresOf(game))
        EXPECT_EQ(game.TextOf(widget), text) << widget;
    if (mode.panel == "survivalMode") return; // it shows no time
    double left = 0;
    // The server's end time is in milliseconds and the clock shows minutes and whole seconds. With
    // 125.6 seconds left, 2 and 5 give 125, which is within the 1.5 allowed for rounding and for
    // the time between the two readings.
    WholeBattle::OnField(game, [&](LocalWorld::Battle& battle) {
        left = static_cast<double>(battle.Field().endAt - LocalWorld::BattleField::Now()) / 1000;
    });
    EXPECT_NEAR(std::stoi(game.TextOf("clock/minutes")) * 60 + std::stoi(game.TextOf("clock/seconds")), left,
                1.5);
}

// Reports a hit as the client that simulates the victim does: from behind, with the shooter's main gun.
void Hit(WholeClient& game, std::int64_t victim, const GameTank& shooter) {
    Pb::UnderAttackPacket hit;
    hit.set_attack_player_id(shooter.PlayerId());
    hit.set_under_attack_player_id(victim);
    hit.set_weapon_type(static_cast<std::int32_t>(Corvane::Ironvale::Common::WeaponType::Gun));
    hit.set_weapon_id(shooter.TankObject()->InitMainWeaponId);
    hit.mutable_attack_info()->set_component(static_cast<std::int32_t>(ComponentType::Hull));
    hit.mutable_attack_info()->set_armor_direction(static_cast<std::int32_t>(ArmorDirection::Back));
    BattleManager::SendCustomPacket(VolleyPacket::Packet::UnderAttack, hit);
    game.Play("wait 0.1");
}

void Destroy(WholeClient& game, const GameTank& victim, const GameTank& shooter) {
    // Stops as soon as the tank shows as destroyed. The limit of 60 hits, about 6 seconds of
    // waiting, makes a tank that can't be destroyed fail the test instead of holding it up for
    // good.
    for (int i = 0; i < 60 && !victim.IsDestroyed(); ++i)
        Hit(game, victim.PlayerId(), shooter);
    ASSERT_TRUE(victim.IsDestroyed());
}

// Who destroyed whom is told beside the place where a thumb drives.
void ExpectNoNewsOnTheStick(WholeClient& game) {
    const auto areaOf = [](Engine::Object& object) { return Engine::Rectangle::Need(object).ScreenArea(); };
    const Engine::Rect stick = areaOf(*game.Find("Joystick0"));
    const auto news = game.Find("KillTips")->GetAllInChildren<Client::UI::Battle::KillTipIconController>();
    // Without this, a panel with no news would pass, as the loop would have nothing to check.
    EXPECT_FALSE(news.empty());
    for (const auto& each : news) {
        const Engine::Rect area = areaOf(*each->GetObject());
        // It is enough to be wholly on one side, and y grows upwards. With a stick that reaches to
        // x 300 and y 300, news that begins at (320, 100) passes and news at (200, 250) fails.
        EXPECT_TRUE(area.x >= stick.Right() || area.y >= stick.Top()) << area.x << ", " << area.y;
    }
}

// What a player's thumbs do to drive and fight. The enemy stands before the gun.
void FightByTouches(WholeClient& game) {
    const Engine::Vector3 start = Own()->GetObject()->Position();
    game.Play("stick Joystick0 0,1 2");
    EXPECT_GT(glm::distance(start, Own()->GetObject()->Position()), 3);

    const auto view = [] { return CameraManager::Instance->MainCamera()->GetObject()->Forward(); };
    const Engine::Vector3 before = view();
    game.Play("drag 0.6,0.6 by 0.25,0 0.5");
    // Both are unit vectors, so the dot product is the cosine of the turn: below 0.99 means more
    // than about 8 degrees.
    EXPECT_LT(glm::dot(before, view()), 0.99f);

    ASSERT_TRUE(MeetEnemy(game));
    game.Play("tap AimButton \n wait lockChosen");
    game.Play("tap SniperButton \n wait 1");
    EXPECT_TRUE(Own()->CameraController()->IsSniper());
    EXPECT_FALSE(game.Sees("AimButton")); // the sight locks by itself
    game.Play("tap SniperButton \n wait 1");
    EXPECT_FALSE(Own()->CameraController()->IsSniper());

    // One shell is loaded; the text is read again 0.2 seconds after the shot, before another is
    // ready.
    EXPECT_EQ(game.TextOf("shellsText"), "1/1");
    game.Play("tap MainGunFireButton \n wait 0.2");
    EXPECT_EQ(game.TextOf("shellsText"), "0/1");
    game.Play("tap InitiativeSkill2 \n wait 0.5");
    EXPECT_NE(game.TextOf("InitiativeSkill2/seconds"), ""); // until it can be used again
}

TEST_P(WholePanels, ShowABattleThatIsPlayedByTouches) {
    const Mode& mode = GetParam();
    const std::string name = "Panels-" + std::to_string(mode.battle);
    // 1560 and 1280 give 19.5:9 and 16:9 at the same height of 720.
    WholeClient game({.width = mode.onPhone ? 1560 : 1280,
                      .notch = mode.onPhone ? kNotch : 0,
                      .sql = "UPDATE mode_rooms SET timeout = 1000"});
    Begin(game, mode.battle);
    for (const std::string other : {"baseMode", "huntMode", "survivalMode", "bossMode", "captureMode"})
        EXPECT_EQ(game.Sees(other), other == mode.panel) << other;
    FightByTouches(game);
    const auto own = Own();
    // Buildings are hit so that there is damage to show when the figures are compared. A battle
    // without buildings skips this.
    for (const auto& [id, base] : BattleManager::Instance->AllBuilder())
        for (int i = 0; i < 5; ++i)
            Hit(game, id, *own);
    game.Play("picture " + name + ".png");
    ExpectServersFigures(game, mode);

    game.Play("tap board \n wait 0.5");
    game.Play("picture " + name + "-score.png");
    EXPECT_TRUE(game.Sees("BattleFieldIcon[" + std::to_string(mode.rows) + "]"));
    EXPECT_FALSE(game.Sees("BattleFieldIcon[" + std::to_string(mode.rows + 1) + "]"));
    game.Play("tap 0.5,0.05 \n wait gone BattleFieldIcon");

    const auto enemy = MeetEnemy(game);
    for (const auto& ally : BattleManager::Instance->AllTanks()) // in a storm he returns while a mate lives
        if (mode.panel == "survivalMode" && ally != own && ally->Alliance() == own->Alliance()) {
            // Mates go before the player, or he would return and not get to watch the others.
            Destroy(game, *ally, *enemy);
            ExpectNoNewsOnTheStick(game);
            game.Play("picture " + name + "-news.png");
        }
    Destroy(game, *own, *enemy);
    if (mode.comesBack) {
        game.Play("wait buyBack \n wait 2"); // until the stars have flown to their new owners
        game.Play("picture " + name + "-dead.png");
        game.Play("tap buyBack \n wait gone buyBack \n wait MainGunFireButton");
        // The same tank object comes back to life, so the reference from before the death still
        // holds.
        EXPECT_FALSE(own->IsDestroyed());
        ExpectServersFigures(game, mode);
    } else {
        game.Play("wait watch");
        // Where the camera stands before the change; more than 20 units from here means it has
        // gone to another tank.
        const Engine::Vector3 grave = CameraManager::Instance->MainCamera()->GetObject()->Position();
        game.Play("tap \"Next tank\" \n wait 1");
        game.Play("picture " + name + "-dead.png");
        EXPECT_GT(glm::distance(grave, CameraManager::Instance->MainCamera()->GetObject()->Position()), 20);
    }

    WholeBattle::EndNow(game);
    game.Play("wait Flow/end \n wait 0.5");
    game.Play("picture " + name + "-end.png");
}

// The battle server says that a robot has destroyed the player, who had two stars.
TEST(WholeBattleDeath, IsToldByAllPanels) {
    WholeClient game({.width = 1560});
    Begin(game, 201);
    BattleManager& battle = *BattleManager::Instance;
    const std::int64_t own = PlayerData::OwnId();
    const std::int64_t enemy =
        battle.GetPlayerDataListByDifferentAllience(battle.PlayerAlliacne()).front()->PlayerId();
    // The stars are listed by side, side 1 first, and the enemy's side gets the 2: {0, 2} if the
    // player is on side 1, {2, 0} otherwise.
    Pb::PbHunterSituation situation;
    situation.add_team_honor_stars(battle.PlayerAlliacne() == 1 ? 0 : 2);
    situation.add_team_honor_stars(battle.PlayerAlliacne() == 1 ? 2 : 0);
    const auto report = MakePtr<Pb::BattleReportChanged>();
    report->set_attack_player_id(enemy);
    report->set_under_attack_player_id(own);
    report->set_respawn_at(OnlineManager::ServerNowTimestamp() + 9000);
    report->set_battle_situation(Protobuf::Serialize(situation));
    // Has to run during the wait below, while report, which the lambda takes by reference, is
    // still alive.
    battle.CallLater("Die", 0, [&] { battle.OnBattleReportChanged(report); });
    game.Play("wait 2.5");
    game.Play("picture Panels-killed.png");
    EXPECT_TRUE(game.Sees("KilledBy/panel"));
    // Of the 9 seconds about 2.5 have gone by; the 6.5 left are rounded up to 7.
    EXPECT_EQ(game.TextOf("portrait/wait/seconds"), "7");
    EXPECT_EQ(game.TextOf("huntMode/other/count"), "2");
    game.Play("tap board");
    game.Play("wait 0.5");
    game.Play("picture Panels-killed-score.png");
    EXPECT_EQ(game.TextOf("team/rows/BattleFieldIcon/own/second"), "1");
    EXPECT_EQ(game.TextOf("other/rows/BattleFieldIcon/other/first"), "2");
}

} // namespace
