#include "ai/fixture/TreeField.h"
#include "tank/fire/TankBaseFireController.h"

using namespace Engine;

namespace {

class ComputerCombat : public TreeField {
protected:
    ComputerCombat() {
        Aim(enemy);
        tank->FireCtrl()->TargetTransform(enemy->GetObject());
        field.Run(3); // the gun is loaded and has found it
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
    ally->GetObject()->SetPosition({260, 0, 330});
    field.Run(0.1f);
    Tick();
    EXPECT_GT(Shots(), 0);
}

TEST_F(ComputerCombat, ADestroyedTankNeverFires) {
    Plant(Task("AITankFire", "target='$target'") + Task("AITankShootTarget", "target='$target'"));
    tank->TankObject()->Destroyed = true;
    Tick();
    EXPECT_EQ(Shots(), 0);
}

TEST_F(ComputerCombat, ShootsAtTheTargetWithoutWaitingForTheTurret) {
    Aim(ally); // beside it
    Plant("<sequence>" + Task("AITankSelectWeapon") + Task("AITankShootTarget", "target='$target'") +
          "</sequence>");
    Tick();
    EXPECT_GT(Shots(), 0);
    EXPECT_EQ(tank->FireCtrl()->TargetTransform(), ally->GetObject());
}

TEST_F(ComputerCombat, RemembersAHitForASecond) {
    const auto isHit = [this] {
        driver->Astern = false;
        Tick();
        return driver->Astern;
    };
    Plant(Task("AITankAttackDetection", "BeingAttack='$hit'") + "<repeat><sequence abort='self'>" +
          Task("CheckMoveToEnemyBase", "moveToEnemyBase='$hit'") + Task("AITankAstern") +
          "</sequence></repeat>");
    EXPECT_FALSE(isHit());
    Hurt(*ally, 1); // whoever it was
    EXPECT_TRUE(isHit());
    field.Run(0.9f);
    EXPECT_TRUE(isHit());
    field.Run(0.2f);
    EXPECT_FALSE(isHit());
}
