#include "battle/session/BattleManager.h"
#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"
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

TEST_P(WholePanels, ShowTheModeAndEverybodysScore) {
    const auto& [battle, panel, rows, width] = GetParam();
    const std::string name = "Panels-" + std::to_string(battle);
    WholeClient game({.width = width});
    game.EnterHall();
    PlayerData::Instance().BattleId = battle;
    ServiceUtil::Queue(1, battle);
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    game.Play("wait 6");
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

} // namespace
