/*
 * Checks where the tasks of computer tanks lead in two kinds of battle: one with circles to
 * capture, one with a storm that closes in. A test plants a task or a whole tree, ticks it and
 * reads the goal that the task left in the driver. The circles' state reaches the game as a posted
 * notification, the storm's size through the DropOutManager, and both must be set before the tick
 * that is to heed them. Distances are measured on the ground, without height. Some tests put the
 * tank right onto its goal, so that the next tick has to choose a new one.
 */
#include <cmath>
#include <set>

#include "ai/fixture/TreeField.h"
#include "battle/field/CaptureModeManager.h"
#include "battle/field/DropOutManager.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/trees/TreeAsset.h"
#include "foundation/timing/TimeoutHelper.h"
#include "session/player/PlayerData.h"
#include "ui/battle/overhead/HUDCanvas.h"

using namespace Engine;

namespace {

// Where the tank wants to be while the circles and the storm are as they are.
template <std::int32_t battle>
class ComputerOnField : public TreeField {
protected:
    ComputerOnField() : TreeField(battle) { PlayerData::Instance().BattleId = battle; }
    // Each call ticks the tree once, so two calls in a row can give two different goals.
    Vector3 Goal() {
        Tick();
        return driver->TargetPosition;
    }
    // Leaves the tank badly hit and unseen by its enemies, with a tree of the game.
    void Retreat(const char* tree) {
        // The order matters: the enemies go far away first, then enough time passes for the last
        // spotting to run out. Only then is the goal cleared and the tree set, so that a goal
        // other than zero must come from that tree.
        enemy->GetObject()->SetPosition({40, 0, 560});
        other->GetObject()->SetPosition({60, 0, 560});
        tank->TankObject()->Health = tank->TankObject()->MaxHealth() / 10;
        field.Run(GameTank::SpotedDuration + 1);
        driver->TargetPosition = Vector3(0);
        tank->Get<BehaviorTree>()->SetTree(TreeAsset::Find(tree));
    }
};

class ComputerOfCircles : public ComputerOnField<701> {
protected:
    ComputerOfCircles() {
        field.world.Create("hud")->Add<Engine::Canvas>()->GetObject()->Add<HUDCanvas>();
        circles = field.world.Create("Circles")->Add<CaptureModeManager>();
        field.Frame();
    }
    // Fills so many circles, which give the tank's side no more points: first the middle one, where it
    // stands.
    void Fill(std::size_t count) {
        const auto situation = MakePtr<Pb::PbCaptureSituation>();
        for (const std::int32_t number : {2, 1, 3}) {
            Pb::CaptureArea& area = *situation->add_area();
            area.set_number(number);
            area.set_total_point(120);
            // The new area is already counted in area_size. With a count of 1, circle 2 gets 120
            // of 120 and is full, while 1 and 3 get 119 and stay open.
            area.set_point1(static_cast<std::size_t>(situation->area_size()) <= count ? 120 : 119);
        }
        NotificationCenter::DefaultCenter().PostNotification("UI_FlushCaptureSituation", situation);
    }
    Ref<CaptureModeManager> circles;
};

class ComputerInStorm : public ComputerOnField<301> {
protected:
    // How much is left of the circle's first radius, which is 350 metres.
    void CloseIn(float share) {
        // The manager is made at the first call only; later calls in the same test change the size
        // of the same storm.
        if (!DropOutManager::Instance) field.world.Create("Drops")->Add<DropOutManager>();
        DropOutManager::Instance->CurStromScale(share);
    }
    static float FromMiddle(const Vector3& place) {
        return glm::distance(Vector2(place.x, place.z), Vector2(300, 300));
    }
};

} // namespace

TEST_F(ComputerOfCircles, TakesTheNearestThatIsOpenAndStaysWhenAllAreFull) {
    // Every call asks for Goal and so ticks the tree. Heights are multiplied away, and 3 beyond
    // the radius are allowed.
    const auto isIn = [this](std::int32_t number) {
        const Vector3 center = circles->GetCapturePoint().At(number)->GetObject()->Position();
        return glm::distance(Goal() * Vector3(1, 0, 1), center * Vector3(1, 0, 1)) < circles->GetRadius() + 3;
    };
    // With no circle full the tank stays in number 2, where it stands. Once that is full, the
    // check for being in a circle fails and the way leads to number 1.
    for (const auto& [full, number, isInOne] : {std::tuple(0, 2, true), std::tuple(1, 1, false)}) {
        Fill(static_cast<std::size_t>(full));
        EXPECT_EQ(Holds(Task("CheckInCaptureCircle")), isInOne) << full;
        driver->Astern = false;
        Plant(Task("AITankMoveToCaptureCircle"));
        EXPECT_TRUE(isIn(number)) << full;
    }
    Fill(3);
    // With all three full there is nothing to choose, so the goal from the round before has to
    // stay.
    const Vector3 last = driver->TargetPosition;
    Plant(Task("AITankMoveToCaptureCircle"));
    EXPECT_EQ(Goal(), last);
}

TEST_F(ComputerInStorm, KeepsItsWayWhenTheBattleNamesNoPlace) {
    BattlePrototype& battle = *BattleManager::Instance->BattlePrototype;
    // The lists belong to the battle's shared prototype and are put back at the end. The checks
    // between are EXPECT, which go on after a failure, so that the lists return in that case, too.
    const auto zones = std::exchange(battle.CombatZones, {});
    const auto places = std::exchange(battle.AiSearchLocations, {});
    const Vector3 way(200, 0, 240);
    driver->TargetPosition = way;
    for (const char* const task : {"AITankMoveToBattleZone", "AITankMoveToSearchPoint"}) {
        Plant(Task(task));
        EXPECT_EQ(Goal(), way) << task;
    }
    battle.CombatZones = zones;
    battle.AiSearchLocations = places;
}

TEST_F(ComputerInStorm, SearchesOnWhereItsDriverStops) {
    ListedRandom random{0, 0.9};
    const RandomScope scope(random);
    Plant(Task("AITankMoveToSearchPoint"));
    const Vector3 first = Goal();
    // 4.7 from the goal the driver already stands still. The task must count this as arrived, or
    // the tank would wait there for good.
    tank->GetObject()->SetPosition(first + Vector3(4.7f, 0, 0));
    EXPECT_NE(Goal(), first);
}

// All places to search lie 100 metres from the middle or more, and so in the storm.
TEST_F(ComputerInStorm, SearchesOnInWhatTheStormLeaves) {
    Plant(Task("AITankMoveToSearchPoint"));
    EXPECT_GT(FromMiddle(Goal()), 99);
    // A fifth of 350 leaves a radius of 70, which is the bound for every goal below.
    CloseIn(0.2f);
    std::set<long> ways;
    for (int i = 0; i < 20; ++i) {
        const Vector3 goal = Goal();
        EXPECT_LT(FromMiddle(goal), 70);
        tank->GetObject()->SetPosition(goal);
        ways.insert(std::lround(goal.x));
    }
    // Among 20 goals there must be at least three different x, so going back and forth between two
    // places isn't enough.
    EXPECT_GT(ways.size(), 2u);
}

TEST_F(ComputerInStorm, DrivesNowhereThatTheStormHasReached) {
    CloseIn(0.2f);
    // Sets the goal by hand and lets a frame pass without planting a task, so any change of the
    // goal is the driver's.
    const auto goesTo = [&](const Vector3& place) {
        driver->TargetPosition = place;
        field.Frame();
        return driver->TargetPosition;
    };
    // With a radius of 70, the first place is 59 from the middle and stays as it is. The second is
    // 180 away and is drawn in along the same line to 55, well within the edge.
    const Vector3 inside(300, 0, 359), outside(300, 0, 480);
    EXPECT_EQ(goesTo(inside), inside);
    EXPECT_LT(glm::distance(goesTo(outside), {300, 0, 355}), 1);
    CloseIn(0);
    EXPECT_EQ(goesTo(outside), outside) << "nothing is left to flee to";
}

TEST_F(ComputerInStorm, FightsOnWhenItsStartIsLost) {
    // The selector reaches AITankAstern only when AITankRunAway fails, so Astern tells whether the
    // retreat was refused.
    const std::string retreat = "<selector>" + Task("AITankRunAway") + Task("AITankAstern") + "</selector>";
    tank->BornPosition = {300, 0, 480};
    // The start is 180 from the middle: inside the full 350, outside 70. The case that expects
    // false comes first, as nothing here clears Astern between the two.
    for (const auto& [left, fights] : {std::pair(1.0f, false), std::pair(0.2f, true)}) {
        CloseIn(left);
        Plant(retreat);
        Tick();
        EXPECT_EQ(driver->Astern, fights) << left;
    }
}

// A tank that circles a target near the edge mustn't drive through the storm, nor stop at the edge.
TEST_F(ComputerInStorm, CirclesATargetInsideAndDoesNotStand) {
    CloseIn(0.2f);
    Aim(enemy); // 60 from the middle
    Plant(Task("AITankCircleTarget", "target='$target'"));
    for (int i = 0; i < 20; ++i) {
        const Vector3 place = tank->GetObject()->Position(), goal = Goal();
        EXPECT_LT(FromMiddle(goal), 70) << i;
        EXPECT_GT(glm::distance(goal, place), 9) << i;
        tank->GetObject()->SetPosition(goal);
        // The task goes round the way the tank looks, so the hull is turned along the stretch it
        // has just covered. Otherwise its direction could flip from one round to the next.
        tank->GetObject()->SetRotation(Engine::LookRotation(goal - place));
    }
}

TEST_F(ComputerOfCircles, FightsOnWhenNothingMendsIt) {
    field.world.Create("Drops")->Add<DropOutManager>();
    for (const char* const tree :
         {"AI/CaptureModelTankBehavior", "AI/BossModeTeammateBehavior", "AI/BossModeEenmyBehavior"}) {
        Retreat(tree);
        // There is a manager for drops but no drop, so the tank has nothing to fetch. Zero would
        // mean that the tree gave it no goal at all.
        EXPECT_NE(Goal(), Vector3(0)) << tree;
    }
}

TEST_F(ComputerInStorm, FetchesWhatMendsItButNotFromTheStorm) {
    field.world.Create("timers")->Add<TimeoutHelper>();
    CloseIn(0.5f);
    const Vector3 outside(300, 0, 500), inside(300, 0, 420);
    const auto drops = MakePtr<Pb::PbItemObjects>();
    // Half of 350 is 175. The first drop lies 200 from the middle and the second 120, so a tank
    // that simply took the first in the list would fail.
    for (const Vector3& place : {outside, inside}) {
        Pb::PbItemObject& drop = *drops->add_objects();
        drop.set_object_id(static_cast<std::uint32_t>(drops->objects_size()));
        drop.set_item_id(150'001);
        drop.mutable_location()->mutable_location()->set_x(place.x);
        drop.mutable_location()->mutable_location()->set_z(place.z);
    }
    // The call holds drops by reference, so it has to run before the test ends. Retreat lets the
    // field run for more than a second.
    field.battle->CallLater("drops", 0, [&] {
        NotificationCenter::DefaultCenter().PostNotification("CreateItemObjects", drops);
    });
    Retreat("AI/SurvivalTankBehavior");
    EXPECT_LT(glm::distance(Goal() * Vector3(1, 0, 1), inside), 1);
}
