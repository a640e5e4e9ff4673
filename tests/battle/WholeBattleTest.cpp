#include "battle/session/BattleManager.h"
#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "tank/GameTank.h"

namespace {

using Client::Battle::BattleManager;

// From the queue to the moment when the player may drive.
void BeginBattle(WholeClient& game, std::int32_t battle) {
    game.EnterHall();
    PlayerData::Instance().BattleId = battle;
    ServiceUtil::Queue(1, battle);
    game.Until([] { return BattleManager::Instance && BattleManager::Instance->GameStart; }, 90s);
}

TEST(WholeBattle, IsDrivenAndFoughtByTouches) {
    WholeClient game;
    BeginBattle(game, 201);
    game.Play("wait 6");
    game.Play("picture Battle-begin.png");
    const Engine::Vector3 start = BattleManager::Instance->PlayerGameTank()->GetObject()->Position();
    game.Play("stick Joystick0 0,1 4");
    const Engine::Vector3 end = BattleManager::Instance->PlayerGameTank()->GetObject()->Position();
    EXPECT_GT(glm::distance(start, end), 10);
    game.Play("picture Battle-driven.png");
    game.Play("tap MainGunFireButton");
    game.Play("wait 0.2");
    game.Play("picture Battle-fired.png");
}

} // namespace
