/*
 * Plays battles through the same touches a player would make and checks the result on the game's
 * own objects. Each test starts a client, enters the hall and begins battle 201. Scripted lines
 * then move the stick and tap buttons, with waits between them so that the game can react before
 * anything is read.
 */
#include "fixtures/WholeBattle.h"
#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "tank/GameTank.h"
#include "tank/TankCameraController.h"

namespace {

using Client::Battle::BattleManager;

TEST(WholeBattle, IsDrivenAndFoughtByTouches) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::Begin(game, 201);
    game.Play("picture Battle-begin.png");
    const Engine::Vector3 start = BattleManager::Instance->PlayerGameTank()->GetObject()->Position();
    // The & lets the next lines run while the stick is still held, so the picture after 2 seconds
    // shows the tank driving. The last wait lets the stick finish before the place is read.
    game.Play("stick Joystick0 0,1 4 &\n"
              "wait 2\n"
              "picture Battle-driven.png\n"
              "wait");
    const Engine::Vector3 end = BattleManager::Instance->PlayerGameTank()->GetObject()->Position();
    EXPECT_GT(glm::distance(start, end), 10);
    game.Play("tap MainGunFireButton");
    game.Play("wait 0.2");
    game.Play("picture Battle-fired.png");
    game.Play("tap SniperButton");
    game.Play("wait 1.5");
    game.Play("picture Battle-sniper.png");
    EXPECT_TRUE(BattleManager::Instance->PlayerGameTank()->CameraController()->IsSniper());
}

// A robot of the other side, put 16 in front of the player's tank.
Engine::Ref<Client::Tank::GameTank> MeetEnemy() {
    BattleManager& battle = *BattleManager::Instance;
    const auto own = battle.PlayerGameTank();
    for (const auto& [id, player] : battle.Players())
        if (const auto tank = battle.GetTank(id); tank && tank->Alliance() != own->Alliance()) {
            const auto place = own->GetObject();
            // The offset is turned with the player's tank, so the enemy is in front of it
            // whichever way it looks. It is set 1 higher to keep it out of the ground.
            tank->GetObject()->SetPosition(place->Position() + place->Rotation() * Engine::Vector3(0, 1, 16));
            return tank;
        }
    // Without a tank on the other side the reference is empty.
    return {};
}

TEST(WholeBattle, HurtsTheEnemyThatTheGunMeets) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::Begin(game, 201);
    const auto enemy = MeetEnemy();
    ASSERT_TRUE(enemy);
    // The gun follows the view, so it needs the 2 seconds below before the shot.
    Client::CustomCamera::CameraManager::Instance->LookAtTargetOnce(enemy->Center(), false);
    game.Play("wait 2");
    game.Play("picture Battle-enemy.png");
    // Read after the waiting, so that only what happens from the shot on counts.
    const float whole = enemy->Durability();
    game.Play("tap MainGunFireButton");
    game.Play("wait 0.5");
    game.Play("picture Battle-struck.png");
    EXPECT_LT(enemy->Durability(), whole);
}

TEST(WholeBattle, TellsWhoDestroyedWhom) {
    WholeClient game;
    game.EnterHall();
    WholeBattle::Begin(game, 201);
    const auto enemy = MeetEnemy(), own = BattleManager::Instance->PlayerGameTank();
    game.Play("wait 4");
    WholeBattle::Destroy(game, *enemy, *own);
    game.Play("wait 0.3");
    game.Play("picture Battle-won.png");
    EXPECT_TRUE(enemy->IsDestroyed());
    WholeBattle::Destroy(game, *own, *enemy);
    game.Play("wait 2");
    game.Play("picture Battle-lost.png");
    EXPECT_TRUE(own->IsDestroyed());
}

} // namespace
