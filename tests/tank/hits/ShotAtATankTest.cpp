// From the crosshair to the report, with tanks of the game.
#include <gmock/gmock.h>

#include "engine/draw/Camera.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/SentPackets.h"
#include "fixtures/TestTank.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankLockController.h"

namespace {

using namespace Engine;

// Sets the player's tank and an enemy 25 apart along z, the enemy turned by 180 degrees so that he
// shows his front. Shoot then takes one shot through aiming, locking, firing and reporting.
class ShotAtATank : public BattleFieldTest {
protected:
    ShotAtATank() {
        field.world.Together([&] {
            eye = field.world.Create("camera");
            eye->SetTag("MainCamera");
            eye->Add<Camera>();
        });
        field.battle->GameStart = true;
    }
    // The player looks at a height of the enemy, waits for his gun and fires.
    std::vector<Pb::UnderAttackPacket> Shoot(float height) {
        // The eye must be moved first, because the rotation below is worked out from its new
        // position.
        eye->SetPosition(own->Center() + Vector3(0, 4, -12));
        eye->SetRotation(
            LookRotation(enemy->GetObject()->Position() + Vector3(0, height, 0) - eye->Position()));
        field.Run(10); // also to load
        EXPECT_EQ(own->Get<TankLockController>()->LockTank(), enemy);
        // Throws away what was reported before the shot, so that the result holds this shot's
        // reports alone.
        sent.Take<Pb::UnderAttackPacket>(VolleyPacket::Packet::UnderAttack);
        EXPECT_TRUE(own->FireCtrl()->Fire());
        field.Run(1);
        return sent.Take<Pb::UnderAttackPacket>(VolleyPacket::Packet::UnderAttack);
    }

    // Declared before the tanks, since their initialisers place them on it.
    BattleField field{{{1, 1, 2000}, {-2, 2, 2000}}};
    SentPackets sent;
    Ref<Client::Tank::GameTank> own = field.Place(1, {300, 0, 200});
    Ref<Client::Tank::GameTank> enemy = field.Place(-2, {300, 0, 225}, 180);
    Ref<Object> eye;
};

TEST_F(ShotAtATank, IsReportedOnTheArmourThatThePlayerAimedAt) {
    // The two heights must meet different components on the same side: 1.0 meets 31 and 2.1 meets
    // 33, both from direction 2.
    for (const auto& [height, component] : {std::pair(1.0f, 31), std::pair(2.1f, 33)}) {
        auto reports = Shoot(height);
        // The gun's module sticks out of the turret and may be hit on the way.
        std::erase_if(reports, [](const auto& report) { return !report.has_attack_info(); });
        ASSERT_EQ(reports.size(), 1) << height;
        EXPECT_EQ(reports[0].attack_player_id(), 1);
        EXPECT_EQ(reports[0].under_attack_player_id(), -2);
        EXPECT_EQ(reports[0].attack_info().component(), component) << height;
        EXPECT_EQ(reports[0].attack_info().armor_direction(), 2) << height;
    }
}

TEST_F(ShotAtATank, IsLeftToWhoeverSimulatesTheEnemy) {
    // The lock and the shot still have to succeed inside Shoot; only the report is missing.
    field.HandOver(*enemy, 5);
    EXPECT_THAT(Shoot(1), testing::IsEmpty());
}

TEST_F(ShotAtATank, NeedsAnEnemyInSight) {
    enemy->GetObject()->SetPosition({300, 0.1f, 260});
    eye->SetPosition({300, 6, 188});
    eye->SetRotation(LookRotation(enemy->Center() - eye->Position()));
    field.Run(1);
    EXPECT_TRUE(enemy->Spoted());
    EXPECT_EQ(own->Get<TankLockController>()->LockTank(), enemy);
    AddBox(field.world, "Rock", {300, 0, 230}, {60, 60, 2});
    // Longer than the run above, because a tank that was seen stays spotted for a while after it
    // is hidden.
    field.Run(2.5f);
    EXPECT_FALSE(enemy->Spoted());
    EXPECT_FALSE(own->Get<TankLockController>()->LockTank());
}

} // namespace
