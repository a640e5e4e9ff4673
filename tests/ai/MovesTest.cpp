/*
 * Checks the goal that each single move task gives the driver after one tick: following, circling,
 * patrolling, stopping and going home. The tests plant one task at a time and compare places on
 * the ground only, since heights differ with the terrain. Where a task rolls dice, a ListedRandom
 * held by a RandomScope supplies the rolls in order, so the outcome is known beforehand.
 */
#include "ai/fixture/TreeField.h"
#include "ai/moves/MoveTasks.h"
#include "engine/core/RandomSource.h"
#include "engine/reflect/Registry.h"

using namespace Engine;

namespace {

class ComputerMoves : public TreeField {
protected:
    // Where it wants to be after one tick.
    Vector3 Goal() {
        Tick();
        return driver->TargetPosition;
    }
    static float Apart(const Vector3& a, const Vector3& b) {
        return glm::distance(Vector2(a.x, a.z), Vector2(b.x, b.z));
    }
};

} // namespace

TEST_F(ComputerMoves, FollowsATargetOnlyWhenItHasMovedFarEnough) {
    Aim(enemy);
    Plant(Task("AITankChaseTarget", "target='$target'"));
    const Vector3 first = Goal();
    EXPECT_LT(Apart(first, enemy->GetObject()->Position()), 1);
    // Both shifts are measured from the first goal, not from each other. 4.9 isn't worth a new
    // way, 5.1 is.
    enemy->GetObject()->SetPosition(first + Vector3(4.9f, 0, 0));
    EXPECT_EQ(Goal(), first);
    enemy->GetObject()->SetPosition(first + Vector3(5.1f, 0, 0));
    EXPECT_LT(Apart(Goal(), first + Vector3(5.1f, 0, 0)), 1);
}

TEST_F(ComputerMoves, GoesToSomePlaceBesideTheTarget) {
    Aim(enemy);
    Plant(Task("AITankMoveToTarget", "target='$target'"));
    // The first place is too high above the ground, the second one lies beside the target.
    ListedRandom rolls{0.25, 1, 1, 0.25, 0.5, 0.512};
    const RandomScope scope(rolls);
    EXPECT_NEAR(Apart(Goal(), enemy->GetObject()->Position()), 24, 1);
}

// Its way leads clockwise, 80 away, 30 degrees further each time.
TEST_F(ComputerMoves, CirclesTheTargetTheWayItAlreadyGoes) {
    Aim(enemy);
    Plant(Task("AITankCircleTarget", "target='$target'"));
    const Vector3 center = enemy->GetObject()->Position();
    EXPECT_LT(Apart(Goal(), center + AngleAxis(30, kUp) * Vector3(0, 0, -80)), 2);
    // Only the heading changes, not the place. The same start now leads 30 degrees the other way.
    tank->GetObject()->SetRotation(AngleAxis(90, kUp)); // the other way round
    EXPECT_LT(Apart(Goal(), center + AngleAxis(-30, kUp) * Vector3(0, 0, -80)), 2);
    Aim(nullptr);
    driver->Astern = false;
    EXPECT_TRUE(Holds("<invert>" + Task("CheckHasTarget", "target='$target'") + "</invert>"));
}

TEST_F(ComputerMoves, PatrolsWhereTheEnemiesBeganButForTheLast) {
    // The lowest and nearly the highest roll both lead to the same enemy's start, so the last one
    // in the list can't be drawn.
    for (const double roll : {0.0, 0.99}) {
        ListedRandom rolls{roll};
        const RandomScope scope(rolls);
        Plant(Task("AITankPatrol"));
        EXPECT_LT(Apart(Goal(), enemy->BornPosition), 1);
    }
}

TEST_F(ComputerMoves, StaysOrGoesHome) {
    // Away from its start, staying and going home give different goals.
    tank->GetObject()->SetPosition({200, 0, 300});
    Plant(Task("AITankStop"));
    EXPECT_EQ(Goal(), tank->GetObject()->Position());
    Plant(Task("AITankRunAway"));
    EXPECT_EQ(Goal(), tank->BornPosition);
}

// The game's trees don't use this task.
TEST_F(ComputerMoves, LooksInOneOfFourDirections) {
    ListedRandom rolls{0, 0.25, 0.5, 0.75};
    const RandomScope scope(rolls);
    Tank::AI::Actions::AITankGetRandomDirection task;
    // The task runs outside a tree, so its OnUpdate is called by name through reflection. The four
    // rolls lie a quarter apart and must give four different directions, in whatever order.
    const Reflect::Instance self = Reflect::Instance::Of(&task);
    std::vector<Vector3> found;
    for (int i = 0; i < 4; ++i) {
        Reflect::CallMethod(self, "OnUpdate", {});
        found.push_back(task.direction.Get());
    }
    EXPECT_THAT(found, testing::UnorderedElementsAre(Vector3(0, 0, 10), Vector3(0, 0, -10),
                                                     Vector3(-10, 0, 0), Vector3(10, 0, 0)));
    EXPECT_TRUE(Holds(Task("AITankTurnBodyToTarget")));
    EXPECT_FALSE(Holds(Task("AITankTurnGunToTarget"))); // it is still turning
}
