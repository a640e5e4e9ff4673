/*
 * Checks when a computer's tank fires. The tests plant small behavior trees, let time pass with
 * field.Run, advance the tree with Tick and see whether the gun's projectile id has left 0.
 * ComputerCombat starts with the gun loaded and on the enemy; ComputerKind puts each of the
 * players' tanks through a hunt and measures the angle of its shots.
 */
#include "ai/fixture/TreeField.h"
#include "battle/objects/GameBuilder.h"
#include "engine/navigation/NavMesh.h"
#include "engine/trees/BehaviorTree.h"
#include "fixtures/PlayersTanks.h"
#include "fixtures/TestTank.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/fire/fixture/CallWatch.h"
#include "ui/battle/overhead/HUDCanvas.h"

using namespace Engine;

namespace {

class ComputerCombat : public TreeField {
protected:
    ComputerCombat() {
        Aim(enemy);
        tank->FireCtrl()->TargetTransform(enemy->GetObject());
        field.Run(3); // until the gun is loaded and points at the enemy
    }
    int Shots() const { return tank->FireCtrl()->CurrentProjectileId; }
};

} // namespace

TEST_F(ComputerCombat, FiresWhenItHasAimedAndNoFriendIsInTheWay) {
    Plant(Task("AITankFire", "target='$target'"));
    ally->GetObject()->SetPosition({300, 0, 330});
    field.Run(0.1f);
    Tick();
    EXPECT_EQ(Shots(), 0);
    // The friend is now 40 to the side of where it blocked the shot; target and tree are the same
    // as before.
    ally->GetObject()->SetPosition({260, 0, 330});
    field.Run(0.1f);
    Tick();
    EXPECT_GT(Shots(), 0);
}

TEST_F(ComputerCombat, WaitsWhileTheTargetIsCoveredOrItsGunCannotReachIt) {
    Plant(Task("AITankFire", "target='$target'"));
    const Ref<Object> wall = AddBox(field.world, "Building", {300, 3, 330}, {16, 8, 4});
    field.Run(0.1f);
    Tick();
    EXPECT_EQ(Shots(), 0) << "its friend sees the enemy behind the wall";
    wall->Destroy();

    AddBox(field.world, "Bridge", {300, 20, 360}, {14, 40, 14});
    // The bridge is centred at 20 and is 40 high, so its top is at 40 and the enemy stands just
    // above it.
    enemy->Rigid()->SetPosition({300, 40.5f, 360});
    field.Run(4);
    EXPECT_FALSE(Holds(Task("CheckGunReaches")));
    Plant(Task("AITankFire", "target='$target'"));
    Tick();
    EXPECT_EQ(Shots(), 0) << "it would shoot below the enemy";

    enemy->Rigid()->SetPosition({300, 1, 340});
    field.Run(4);
    Tick();
    EXPECT_GT(Shots(), 0);
    EXPECT_TRUE(Holds(Task("CheckGunReaches")));
}

TEST_F(ComputerCombat, FiresAtABaseOnlyWhileItsShieldIsDown) {
    field.world.Create("hud")->Add<Canvas>()->GetObject()->Add<HUDCanvas>();
    field.Summon(2901, -9997, {300, 0, 345});
    const Ref<GameBuilder> base = field.battle->GetGameEnemyBuilderByAllience(1);
    ASSERT_TRUE(base);
    Plant(Task("AITankFire", "target='$target'"));
    tank->FireCtrl()->AttackerTransform = base->GetObject();
    Tick();
    field.Run(3);
    Tick();
    EXPECT_EQ(Shots(), 0);
    // No time passes between the last Tick and the next one, so the change to the circle alone
    // brings the shot.
    base->SetCirclePlayers({-9999});
    Tick();
    EXPECT_GT(Shots(), 0);
}

TEST_F(ComputerCombat, TurnsToAnotherTargetBeforeItFires) {
    Plant(Task("AITankFire", "target='$target'"));
    other->GetObject()->SetPosition({360, 0, 300});
    Aim(other);
    Tick();
    EXPECT_EQ(Shots(), 0) << "the gun is still on the first one";
    field.Run(8);
    Tick();
    EXPECT_GT(Shots(), 0);
}

TEST_F(ComputerCombat, ADestroyedTankNeverFires) {
    // Both tasks that shoot are planted, so neither may overlook the flag. The gun is ready from
    // the constructor on, which rules out loading or aiming as the reason for no shot.
    Plant(Task("AITankFire", "target='$target'") + Task("AITankShootTarget", "target='$target'"));
    tank->TankObject()->Destroyed = true;
    Tick();
    EXPECT_EQ(Shots(), 0);
}

TEST_F(ComputerCombat, ShootsAtTheTargetWithoutWaitingForTheTurret) {
    Aim(ally); // stands beside the tank
    // A sequence goes on only after success, so the shot also depends on the choice of a weapon. A
    // single Tick without field.Run gives the turret no time to come round from the enemy.
    Plant("<sequence>" + Task("AITankSelectWeapon") + Task("AITankShootTarget", "target='$target'") +
          "</sequence>");
    Tick();
    EXPECT_GT(Shots(), 0);
    EXPECT_EQ(tank->FireCtrl()->TargetTransform(), ally->GetObject());
}

TEST_F(ComputerCombat, RemembersAHitForASecond) {
    const auto isHit = [this] {
        // Cleared first, or the answer of an earlier call would still stand.
        driver->Astern = false;
        Tick();
        return driver->Astern;
    };
    // The detection writes $hit, and the check reads it and lets AITankAstern run. That is how a
    // variable of the tree can be seen from outside, as driver->Astern.
    Plant(Task("AITankAttackDetection", "BeingAttack='$hit'") + "<repeat><sequence abort='self'>" +
          Task("CheckMoveToEnemyBase", "moveToEnemyBase='$hit'") + Task("AITankAstern") +
          "</sequence></repeat>");
    EXPECT_FALSE(isHit());
    Hurt(*ally, 1); // a hit counts, whoever fired it
    EXPECT_TRUE(isHit());
    // The two runs lie on either side of the second: 0.9 s after the hit it still counts, 1.1 s
    // after it no longer does.
    field.Run(0.9f);
    EXPECT_TRUE(isHit());
    field.Run(0.2f);
    EXPECT_FALSE(isHit());
}

namespace {

// One tank of this kind, with the tree of a hunt, and somebody who stands to its right.
class ComputerKind : public BattleFieldTest, public testing::WithParamInterface<std::int32_t> {
protected:
    ComputerKind() {
        for (const char* const launch : {"LaunchProjectile", "LaunchMissile"})
            watch.On("Client.Tank.LauncherBase", launch, [this](void*, void* const* arguments) {
                const Vector3 way = enemy->Center() - Argument<Vector3>(arguments, 0);
                const Vector3 shot = Argument<Quaternion>(arguments, 1) * kForward;
                // Leaves out the height, so a gun that is raised for the distance but points the
                // right way has an error of 0.
                const Vector3 flat(1, 0, 1);
                errors.push_back(Angle(way * flat, shot * flat));
            });
    }
    BattleField field{{{1, 1}, {-9999, 1, GetParam()}, {-9997, 2}}, 201};
    Ref<GameTank> tank, enemy;
    CallWatch watch;
    std::vector<float> errors; // degrees by which each shot misses the enemy
};

INSTANTIATE_TEST_SUITE_P(All, ComputerKind, testing::ValuesIn(PlayersTankIds()));

} // namespace

TEST_P(ComputerKind, HitsWhatItShootsAtFromItsFirstShotOn) {
    field.world.Create("Ways")->Add<NavMesh>();
    tank = field.Place(-9999, {300, 0, 300});
    enemy = field.Place(-9997, {370, 0, 310});
    enemy->Get<BehaviorTree>()->SetEnabled(false);
    field.battle->GameStart = true;
    for (int second = 0; second < 40 && errors.size() < 3; ++second) {
        field.Run(1);
        field.world.Part<BehaviorTrees>().Tick();
    }
    // Without this a tank that didn't shoot would pass, since the loop below would have nothing to
    // look at.
    EXPECT_GE(errors.size(), 3u);
    for (const float error : errors)
        EXPECT_LT(error, 8) << "rockets scatter most, by up to 6";
}
