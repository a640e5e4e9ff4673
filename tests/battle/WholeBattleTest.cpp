#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "fixtures/WholeClient.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "tank/GameTank.h"
#include "tank/TankCameraController.h"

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
    game.Play("stick Joystick0 0,1 4 &\n"
              "wait 2\n"
              "picture Battle-driven.png\n"
              "wait");
    const Engine::Vector3 end = BattleManager::Instance->PlayerGameTank()->GetObject()->Position();
    EXPECT_GT(glm::distance(start, end), 10);
    game.Play("tap MainGunFireButton");
    game.Play("wait 0.2");
    game.Play("picture Battle-fired.png");
    game.Play("tap AimButton");
    game.Play("wait 1.5");
    game.Play("picture Battle-sniper.png");
    EXPECT_TRUE(BattleManager::Instance->PlayerGameTank()->CameraController()->IsSniper());
}

// A robot of the other side, 16 before the player's gun.
Engine::Ref<Client::Tank::GameTank> MeetEnemy() {
    BattleManager& battle = *BattleManager::Instance;
    const auto own = battle.PlayerGameTank();
    for (const auto& [id, player] : battle.Players())
        if (const auto tank = battle.GetTank(id); tank && tank->Alliance() != own->Alliance()) {
            const auto place = own->GetObject();
            tank->GetObject()->SetPosition(place->Position() + place->Rotation() * Engine::Vector3(0, 1, 16));
            return tank;
        }
    return {};
}

TEST(WholeBattle, HurtsTheEnemyThatTheGunMeets) {
    WholeClient game;
    BeginBattle(game, 201);
    const auto enemy = MeetEnemy();
    ASSERT_TRUE(enemy);
    Client::CustomCamera::CameraManager::Instance->LookAtTargetOnce(enemy->Center(), false);
    game.Play("wait 2");
    game.Play("picture Battle-enemy.png");
    const float whole = enemy->Durability();
    game.Play("tap MainGunFireButton");
    game.Play("wait 0.5");
    game.Play("picture Battle-struck.png");
    EXPECT_LT(enemy->Durability(), whole);
}

// As the client that simulates the victim reports it: from behind, with the shooter's main gun, to the end.
void Destroy(WholeClient& game, const Client::Tank::GameTank& victim, const Client::Tank::GameTank& shooter) {
    Pb::UnderAttackPacket hit;
    hit.set_attack_player_id(shooter.PlayerId());
    hit.set_under_attack_player_id(victim.PlayerId());
    hit.set_weapon_type(static_cast<std::int32_t>(Corvane::Ironvale::Common::WeaponType::Gun));
    hit.set_weapon_id(shooter.TankObject()->InitMainWeaponId);
    hit.mutable_attack_info()->set_component(static_cast<std::int32_t>(ComponentType::Hull));
    hit.mutable_attack_info()->set_armor_direction(static_cast<std::int32_t>(ArmorDirection::Back));
    for (int i = 0; i < 60 && !victim.IsDestroyed(); ++i) {
        BattleManager::SendCustomPacket(VolleyPacket::Packet::UnderAttack, hit);
        game.Play("wait 0.1");
    }
}

TEST(WholeBattle, TellsWhoDestroyedWhom) {
    WholeClient game;
    BeginBattle(game, 201);
    const auto enemy = MeetEnemy(), own = BattleManager::Instance->PlayerGameTank();
    game.Play("wait 4");
    Destroy(game, *enemy, *own);
    game.Play("wait 0.3");
    game.Play("picture Battle-won.png");
    EXPECT_TRUE(enemy->IsDestroyed());
    Destroy(game, *own, *enemy);
    game.Play("wait 2");
    game.Play("picture Battle-lost.png");
    EXPECT_TRUE(own->IsDestroyed());
}

} // namespace
