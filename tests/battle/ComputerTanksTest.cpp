#include "battle/session/BattleManager.h"
#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "tank/GameTank.h"

namespace {

using Client::Battle::BattleManager;

class ComputerTanks : public testing::TestWithParam<std::int32_t> {};

INSTANTIATE_TEST_SUITE_P(Battles, ComputerTanks, testing::Values(101, 201, 301, 401, 601, 701),
                         [](const auto& each) { return "Battle" + std::to_string(each.param); });

TEST_P(ComputerTanks, DriveOffInEveryMode) {
    WholeClient game({.robotsFight = true});
    game.EnterHall();
    PlayerData::Instance().BattleId = GetParam();
    ServiceUtil::Queue(1, GetParam());
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    game.Play("wait 15");
    game.Play("picture Computer-" + std::to_string(GetParam()) + ".png");
    int standing = 0;
    for (const auto& tank : BattleManager::Instance->AllTanks())
        if (tank && !tank->IsPlayerTank && !tank->IsSummonGameObject() &&
            glm::distance(tank->GetObject()->Position(), tank->BornPosition) < 5)
            ++standing;
    EXPECT_LE(standing, 2);
    EXPECT_FALSE(game.log.Contains("there is no behaviour tree"));
}

} // namespace
