/*
 * Checks the answers of the condition tasks about the target, the tank itself and its way. Expect
 * asks for each row's answer through Holds. CheckStop needs several ticks to decide, so its tests
 * plant it under a repeat and watch driver->Astern. The fixture starts without a target, and tests
 * that need one call Aim.
 */
#include "ai/fixture/TreeField.h"
#include "engine/core/RandomSource.h"
#include "fixtures/TestTank.h"

using namespace Engine;

namespace {

class ComputerConditions : public TreeField {
protected:
    struct Case {
        std::string name, fields;
        bool holds;
    };
    void Expect(const std::vector<Case>& cases) {
        for (const auto& [name, fields, holds] : cases)
            EXPECT_EQ(Holds(Task(name, fields)), holds) << name << ' ' << fields;
    }
    const std::string target = "target='$target' ";
};

} // namespace

TEST_F(ComputerConditions, NothingIsTrueOfNoTarget) {
    // The ranges 999 and 0 would suit almost any distance, so it is the lack of a target that
    // makes these rows false.
    Expect({{"CheckHasTarget", target, false},
            {"CheckTankTargetAlive", target, false},
            {"CheckCanShootTarget", target, false},
            {"CheckRocketCanShootTarget", target, false},
            {"CheckIsCloseToTarget", target, false},
            {"CheckTargetDistanceLessThan", target + "range='999'", false},
            {"CheckTargetDistanceMoreThan", target + "range='0'", false},
            {"CheckIsTargetAlive", target + "isSelf='false'", false}});
}

TEST_F(ComputerConditions, TellsWhereTheTargetIsAndWhetherItCanBeHit) {
    Aim(enemy);
    // The enemy is about 60 away, so 59 and 61 show both answers of each distance check.
    Expect({{"CheckHasTarget", target, true},
            {"CheckCanShootTarget", target, true},
            {"CheckTargetDistanceLessThan", target + "range='59'", false},
            {"CheckTargetDistanceLessThan", target + "range='61'", true},
            {"CheckTargetDistanceMoreThan", target + "range='59'", true},
            {"CheckTargetDistanceMoreThan", target + "range='61'", false},
            {"CheckIsTargetAlive", target + "isSelf='false'", true},
            {"CheckIsCloseToTarget", target + "disntance='1'", true}});
    enemy->GetObject()->SetPosition({300, 0, 425});
    AddBox(field.world, "Rock", {300, 3, 340}, {40, 12, 2});
    enemy->TankObject()->Health = 0;
    Expect({{"CheckIsCloseToTarget", target + "disntance='999'", false},
            {"CheckCanShootTarget", target, false},
            {"CheckTankTargetAlive", target, true}, // it only has to be there
            {"CheckIsTargetAlive", target + "isSelf='false'", false}});
}

TEST_F(ComputerConditions, ComparesHealthWithAShareOfTheMost) {
    Expect({{"CheckTargetHpComparison", "operation='EqualTo' percent='1'", true}, // its own health, no target
            {"CheckTargetHpComparison", "operation='LessThan' percent='1'", false}});
    // With a share of about 0.25, the limits 0.2 and 0.3 lie on either side of it, and each
    // comparison would change its answer at the other one.
    tank->TankObject()->Health = tank->TankObject()->MaxHealth() / 4;
    Expect({{"CheckTargetHpComparison", "operation='LessThan' percent='0.3'", true},
            {"CheckTargetHpComparison", "operation='LessThanOrEqualTo' percent='0.2'", false},
            {"CheckTargetHpComparison", "operation='GreaterThan' percent='0.2'", true},
            {"CheckTargetHpComparison", "operation='GreaterThanOrEqualTo' percent='0.3'", false},
            {"CheckTargetHpComparison", "operation='NotEqualTo' percent='1'", true}});
    // The tank's own health is still at a quarter, so a share of 1 can only be the enemy's.
    Aim(enemy);
    Expect({{"CheckTargetHpComparison", target + "operation='EqualTo' percent='1'", true}});
}

TEST_F(ComputerConditions, KnowsItsOwnState) {
    // Neither a target nor isSelf is given here, and CheckIsTargetAlive still holds: it answers
    // for the tank itself.
    Expect({{"CheckIsSelftAlive", "", true},
            {"CheckIsTargetAlive", "", true},
            {"CheckIsSelfLight", "", true},
            {"CheckIsSelftFire", "", false},
            {"CheckCompanionAlive", "", true},
            {"CheckInStormCircle", "", true}});
    tank->TankObject()->Destroyed = true; // it is also the first of its side, which the second check asks for
    Expect({{"CheckIsSelftAlive", "", false}, {"CheckCompanionAlive", "", false}});
}

TEST_F(ComputerConditions, GoesForTheEnemysBaseOnceInAWhile) {
    ListedRandom low{0.25}, high{0.26};
    {
        // The scope sets the random numbers until its block ends, so the answers don't hang on
        // chance. With 0.26 the task holds without a target field; the row with the field is false
        // at 0.26 and at 0.25.
        const RandomScope scope(high);
        Expect({{"CheckBaseState", target, false}, {"CheckBaseState", "", true}});
    }
    const RandomScope scope(low);
    Expect({{"CheckBaseState", target, false}}); // there are no bases
}

TEST_F(ComputerConditions, BacksOffWhenItHasHardlyMovedForASecond) {
    Plant("<repeat>" + Task("CheckStop") + "</repeat>");
    // Five ticks aren't enough for a decision; the sixth makes it. Astern then stays set for
    // another five, and is cleared on the tick after the tank has been moved.
    Tick(5);
    EXPECT_FALSE(driver->Astern);
    Tick();
    EXPECT_TRUE(driver->Astern);
    Tick(5);
    EXPECT_TRUE(driver->Astern);
    tank->GetObject()->SetPosition({300, 0, 298});
    Tick();
    EXPECT_FALSE(driver->Astern);
}

TEST_F(ComputerConditions, GoesOnWhileItTurnsButNotWhileItIsPushedBackAndForth) {
    const Ref<Object> own = tank->GetObject();
    const Vector3 place = own->Position();
    // Six ticks make five steps. Turning by 15 each time ends at 75 degrees, which counts as going
    // on, but 5 each time ends at only 25. The pushes end to one side, since the last index is
    // odd: 2 away is too little, 4 is enough.
    for (const auto& [turn, push, backsOff] : {std::tuple(15.0f, 0.0f, false), std::tuple(5.0f, 0.0f, true),
                                               std::tuple(0.0f, 2.0f, true), std::tuple(0.0f, 4.0f, false)}) {
        driver->Astern = false;
        Plant("<repeat>" + Task("CheckStop") + "</repeat>");
        for (int i = 0; i < 6; ++i) {
            own->SetRotation(AngleAxis(turn * static_cast<float>(i), kUp));
            own->SetPosition(place + Vector3(i % 2 == 0 ? 0 : push, 0, 0));
            Tick();
        }
        EXPECT_EQ(driver->Astern, backsOff) << turn << ' ' << push;
    }
    driver->Astern = false;
    Plant("<repeat>" + Task("CheckStop") + "</repeat>");
    // The turns add up to 190 degrees and reach 80, more than the 75 that sufficed above, yet the
    // tank backs off. It ends 50 from where it began, so neither the sum nor the widest turn
    // decides.
    for (const float toAndFro : {0.0f, 40.0f, 80.0f, 40.0f, 80.0f, 50.0f}) {
        own->SetRotation(AngleAxis(toAndFro, kUp));
        Tick();
    }
    EXPECT_TRUE(driver->Astern);
}

TEST_F(ComputerConditions, IsUnderWayUntilItArrives) {
    const Vector3 place = tank->GetObject()->Position();
    // A goal of zero stands for no goal, though the tank is far from that point. The other two
    // place the limit for arriving between 4.9 and 5.1.
    for (const auto& [goal, isUnderWay] :
         {std::pair(Vector3(0), false), std::pair(place + Vector3(4.9f, 0, 0), false),
          std::pair(place + Vector3(5.1f, 0, 0), true)}) {
        driver->TargetPosition = goal;
        EXPECT_EQ(Holds(Task("CheckIsUnderWay")), isUnderWay) << goal.x;
    }
}
