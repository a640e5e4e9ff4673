/*
 * Checks whom a computer tank aims at. The tests plant the task that picks a target, deal damage
 * with Hurt or move the enemies, tick, and read the result from the fire controller's
 * TargetTransform. What an enemy is worth grows with the damage it has done, but nearness, a clear
 * line of fire, low health and chance also count. The first tick after planting comes before any
 * damage, so that the task is already running when the enemies begin to hurt the tank.
 */
#include "ai/fixture/TreeField.h"
#include "engine/core/RandomSource.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/trees/TreeAsset.h"
#include "fixtures/ScriptRunner.h"
#include "fixtures/TestTank.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/fire/TankBaseFireController.h"

using namespace Engine;

namespace {

class ComputerTargets : public TreeField {
protected:
    Ref<Object> Target() const { return tank->FireCtrl()->TargetTransform(); }
};

} // namespace

// Both enemies have hurt the tank, the one that it aims at by 300.
TEST_F(ComputerTargets, ChanceDecidesBetweenThoseThatAreWorthNearlyTheSame) {
    struct Case {
        std::int32_t damage;
        double roll;
        bool changes;
    };
    // Against 300, a lead of 100 wins unless the roll is under 0.15, and a lag of 100 wins only if
    // it is. At a difference of 200 chance has no say: 500 wins and 100 loses even with a roll of
    // 0.
    for (const Case& each : {Case{400, 0.149, false}, Case{400, 0.151, true}, Case{200, 0.149, true},
                             Case{200, 0.151, false}, Case{500, 0, true}, Case{100, 0, false}}) {
        SCOPED_TRACE(testing::Message() << each.damage << " with a roll of " << each.roll);
        // Two rolls are used up before the one that decides, so they are given a middling value.
        ListedRandom rolls{0.5, 0.5, each.roll};
        const RandomScope scope(rolls);
        Aim(enemy);
        Plant(Task("AITankGetTarget", "target='$target'"));
        Tick();
        Hurt(*enemy, 300);
        Hurt(*other, each.damage);
        Tick();
        EXPECT_EQ(Target(), (each.changes ? other : enemy)->GetObject());
    }
}

// An enemy that has hurt the tank before may be behind a hill by now.
TEST_F(ComputerTargets, TurnsToAnEnemyRightBeforeItInEveryMode) {
    enemy->GetObject()->SetPosition({300, 0, 315});
    for (const std::string tree : {"BaseModelTank", "CaptureModelTank", "DoubleSurvivalTank", "HuntTank",
                                   "RocketHuntTank", "SurvivalTank"}) {
        tank->Get<BehaviorTree>()->SetTree(TreeAsset::Find("AI/" + tree + "Behavior"));
        Tick();
        Hurt(*other, 260); // who is 100 away
        int turned = 0;
        for (int i = 0; i < 20; ++i) {
            Tick();
            // Target is compared after every tick. More than 15 of 20 are asked for and not all,
            // since the choice may still swing to the other enemy now and then.
            turned += Target() == enemy->GetObject();
        }
        EXPECT_GT(turned, 15) << tree;
    }
}

TEST_F(ComputerTargets, TakesAnotherAtOnceWhenItsTargetFalls) {
    Plant(Task("AITankGetTarget", "target='$target'"));
    Tick();
    const Ref<Object> first = Target();
    const Ref<GameTank> fallen = first->Get<GameTank>();
    // The tank must count as destroyed before the news goes out, or the choice made on hearing it
    // could fall on the same one again.
    fallen->TankObject()->Destroyed = true;
    NotificationCenter::DefaultCenter().PostNotification("DeadTank", first);
    // There is no tick in between: the notification alone has to bring the new target.
    EXPECT_NE(Target(), first);
    EXPECT_TRUE(Target());
}

// Between two enemies that are new to it, another tank chooses anew every second. One that aims with its hull
// would never finish turning to either.
TEST_F(ComputerTargets, WhoAimsWithItsHullKeepsWhomItCanHit) {
    tank->Get<TankDriveEngineController>()->HorizontalAiming = true;
    Plant(Task("AITankGetTarget", "target='$target'"));
    Tick();
    const Ref<Object> first = Target();
    for (int i = 0; i < 30; ++i) {
        Tick();
        ASSERT_EQ(Target(), first) << i;
    }
    // The rock stands halfway and 20 high, so it cuts the line of fire. Holding on to a target
    // ends when it can't be hit.
    const Vector3 between = (tank->GetObject()->Position() + first->Position()) / 2.0f;
    AddBox(field.world, "Rock", between, {6, 20, 1});
    Tick(10);
    EXPECT_NE(Target(), first);
}

TEST_F(ComputerTargets, ForgetsWhoHurtItOnceItIsWholeAgain) {
    Plant(Task("AITankGetTarget", "target='$target'"));
    Tick();
    Hurt(*other, 900);
    Tick();
    EXPECT_EQ(Target(), other->GetObject());
    tank->TankObject()->Health = tank->TankObject()->MaxHealth();
    // Two ticks and yet one line in the log: the damage is forgotten once, not anew at each tick
    // at full health.
    Tick(2);
    int told = 0;
    for (const LogLine& line : log.Lines())
        told += line.text.find("清除仇恨") != std::string::npos;
    EXPECT_EQ(told, 1);
}

TEST_F(ComputerTargets, HuntersFinishOffTheBoss) {
    enemy->TankObject()->TankPrototype = ConfigManager::Instance()->GetTank(2801);
    Plant(Task("AITankBossTeammateGetTarget", "target='$target'"));
    Tick();
    // At half its health the boss is passed over for the enemy that does damage. At a tenth it is
    // chosen, although the other has just hurt the tank again.
    for (const auto& [share, isTarget] : {std::pair(0.5f, false), {0.1f, true}}) {
        enemy->TankObject()->Health = ToInteger(share * static_cast<float>(enemy->TankObject()->MaxHealth()));
        Hurt(*other, 300);
        Tick();
        EXPECT_EQ(Target(), (isTarget ? enemy : other)->GetObject()) << share;
    }
}

TEST_F(ComputerTargets, APatchDecidesWhoIsWorthAShot) {
    ScriptRunner scripts;
    // The first patch gives 1000 to the player with id -9996 and 0 to everyone else, so that one
    // must win without any damage. The second makes the check fail even though a target is set.
    scripts.Execute(R"(
        patch("Tank.AI.Actions.AITankGetTarget", "CaculateHatredValue", function(self, enemy)
            return enemy:PlayerId() == -9996 and 1000 or 0
        end)
        patch("Tank.AI.Conditionals.CheckHasTarget", "OnUpdate", function() return "Failure" end)
    )");
    Plant(Task("AITankGetTarget", "target='$target'"));
    Tick();
    EXPECT_EQ(Target(), other->GetObject());
    EXPECT_FALSE(Holds(Task("CheckHasTarget", "target='$target'")));
}
