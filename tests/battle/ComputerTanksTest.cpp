#include "ai/TankAIMoveController.h"
#include "battle/session/BattleManager.h"
#include "engine/core/Format.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "tank/drive/TankDriveEngineController.h"

namespace {

using Client::Battle::BattleManager;

TEST(ComputerTanks, DriveAndFight) {
    WholeClient game;
    game.EnterHall();
    PlayerData::Instance().BattleId = 201;
    ServiceUtil::Queue(1, 201);
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
    game.Play("wait 20");
    game.Play("picture Computer-20.png");
    int moved = 0;
    for (const auto& tank : BattleManager::Instance->AllTanks()) {
        const auto p = tank->GetObject()->Position();
        const float way = glm::distance(p, tank->BornPosition);
        moved += way > 30;
        fprintf(stderr, "DBG %lld %g %g %g way %g health %g/%g\n", (long long)tank->PlayerId(), p.x, p.y, p.z, way, tank->Durability(), tank->MaxDurability());
    }
    EXPECT_GE(moved, 7);
}

} // namespace
