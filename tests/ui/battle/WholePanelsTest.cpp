#include "battle/session/BattleManager.h"
#include "fixtures/WholeClient.h"
#include "foundation/util/Protobuf.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "session/service/ServiceUtil.h"

namespace {

struct Mode {
    std::int32_t battle;
    std::string panel;
    int rows;
    int width; // of the screen, whose height is 720
};

class WholePanels : public testing::TestWithParam<Mode> {};

INSTANTIATE_TEST_SUITE_P(Modes, WholePanels,
                         testing::Values(Mode{101, "baseMode", 10, 1560}, Mode{201, "huntMode", 10, 1280},
                                         Mode{301, "survivalMode", 10, 1280},
                                         Mode{401, "survivalMode", 10, 1560}, Mode{600, "bossMode", 4, 1280},
                                         Mode{701, "captureMode", 10, 1560}),
                         [](const auto& each) { return "Battle" + std::to_string(each.param.battle); });

// From the queue to a moment when all is in place.
void Begin(WholeClient& game, std::int32_t battle) {
    game.EnterHall();
    PlayerData::Instance().BattleId = battle;
    ServiceUtil::Queue(1, battle);
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    game.Play("wait 6");
}

TEST_P(WholePanels, ShowTheModeAndEverybodysScore) {
    const auto& [battle, panel, rows, width] = GetParam();
    const std::string name = "Panels-" + std::to_string(battle);
    WholeClient game({.width = width});
    Begin(game, battle);
    for (const std::string other : {"baseMode", "huntMode", "survivalMode", "bossMode", "captureMode"})
        EXPECT_EQ(game.Sees(other), other == panel) << other;
    game.Play("picture " + name + ".png");

    game.Play("tap board");
    game.Play("wait 0.5");
    game.Play("picture " + name + "-score.png");
    EXPECT_TRUE(game.Sees("BattleFieldIcon[" + std::to_string(rows) + "]"));
    EXPECT_FALSE(game.Sees("BattleFieldIcon[" + std::to_string(rows + 1) + "]"));
    game.Play("tap 0.5,0.05");
    game.Play("wait gone BattleFieldIcon");
}

// The battle server says that a robot has destroyed the player, who had two stars.
TEST(WholeBattleDeath, IsToldByAllPanels) {
    WholeClient game({.width = 1560});
    Begin(game, 201);
    BattleManager& battle = *BattleManager::Instance;
    const std::int64_t own = PlayerData::OwnId();
    const std::int64_t enemy =
        battle.GetPlayerDataListByDifferentAllience(battle.PlayerAlliacne()).front()->PlayerId();
    Pb::PbHunterSituation situation;
    situation.add_team_honor_stars(battle.PlayerAlliacne() == 1 ? 0 : 2);
    situation.add_team_honor_stars(battle.PlayerAlliacne() == 1 ? 2 : 0);
    const auto report = MakePtr<Pb::BattleReportChanged>();
    report->set_attack_player_id(enemy);
    report->set_under_attack_player_id(own);
    report->set_respawn_at(OnlineManager::ServerNowTimestamp() + 9000);
    report->set_battle_situation(Protobuf::Serialize(situation));
    battle.CallLater("Die", 0, [&] { battle.OnBattleReportChanged(report); });
    game.Play("wait 2.5");
    game.Play("picture Panels-killed.png");
    EXPECT_TRUE(game.Sees("KilledBy/panel"));
    EXPECT_EQ(game.TextOf("portrait/wait/seconds"), "7");
    EXPECT_EQ(game.TextOf("huntMode/other/count"), "2");
    game.Play("tap board");
    game.Play("wait 0.5");
    game.Play("picture Panels-killed-score.png");
    EXPECT_EQ(game.TextOf("team/rows/BattleFieldIcon/own/second"), "1");
    EXPECT_EQ(game.TextOf("other/rows/BattleFieldIcon/other/first"), "2");
}

} // namespace
