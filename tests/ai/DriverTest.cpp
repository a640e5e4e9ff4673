/*
 * Checks the steering and throttle that a computer tank's driver hands to its engine. The fixture
 * writes a goal into the driver, lets one frame pass and reads the engine's inputData, whose x
 * turns the hull (positive to the right) and whose y drives it (negative is astern). The short
 * tests compare that one frame's input; the ones with walls run for seconds and measure how far
 * the tank has come along its first heading. One test drives every tank that players can own and
 * counts how often the steering changes sides.
 */
#include "ai/fixture/TreeField.h"
#include "engine/navigation/NavMesh.h"
#include "engine/trees/BehaviorTree.h"
#include "fixtures/PlayersTanks.h"
#include "fixtures/TestTank.h"
#include "tank/drive/DriveEngineBaseController.h"

using namespace Engine;

namespace {

class ComputerDriver : public TreeField {
protected:
    // The goal must be set before the frame, since the driver turns it into input while the frame
    // runs. What comes back is the input of that single frame.
    Vector2 InputFor(const Vector3& destination) {
        driver->TargetPosition = destination;
        field.Frame();
        return tank->Engine()->inputData;
    }
    // The input for a goal that lies so many degrees to the right of where the tank looks.
    Vector2 InputTowards(float degrees) {
        const Vector3 forward = tank->GetObject()->Forward();
        // On a slope the forward direction points up or down. Flattened and brought back to length
        // 1, it makes the angle count in the horizontal plane and the goal lie exactly 40 away.
        const Vector3 level = Normalized(Vector3(forward.x, 0, forward.z));
        return InputFor(tank->GetObject()->Position() + AngleAxis(degrees, kUp) * level * 40.0f);
    }
};

} // namespace

TEST_F(ComputerDriver, TurnsOnTheSpotUntilItLooksAlongItsWay) {
    // 7 and 9 degrees enclose the limit below which the tank drives instead of turning. There is
    // no input that does both here: either x or y is 0.
    EXPECT_EQ(InputTowards(7), Vector2(0, 1));
    EXPECT_EQ(InputTowards(9), Vector2(1, 0));
    EXPECT_EQ(InputTowards(-9), Vector2(-1, 0));
    EXPECT_EQ(InputTowards(180), Vector2(1, 0));
}

TEST_F(ComputerDriver, DoesTheSameOnASlope) {
    AddRamp(field.world, {100, 0, 100}, 15, 120, 60);
    const auto mesh = field.world.Find("Ways")->Get<NavMesh>();
    mesh->SetEnabled(false); // to be made anew
    mesh->SetEnabled(true);
    // The tank stands 60 along z from the ramp's origin, where a slope of 15 degrees has risen by
    // 60 * tan(15°), about 16.1.
    tank->GetObject()->SetPosition({100, 60 * std::tan(15 * kDegreesToRadians), 160});
    field.Run(1);
    // Without this tilt the rest would only repeat the test on flat ground, so the test ends here
    // if it is missing.
    ASSERT_NEAR(Angle(tank->GetObject()->Up(), kUp), 15, 3);
    EXPECT_EQ(InputTowards(7), Vector2(0, 1));
    EXPECT_EQ(InputTowards(9), Vector2(1, 0));
    EXPECT_EQ(InputTowards(180), Vector2(1, 0));
}

// A hull swings on when the steering ends, a light one by 15 degrees.
TEST_F(BattleFieldTest, ComputerTanksTurnOntoTheirWayWithoutWagging) {
    std::vector<BattleField::Seat> seats{{1, 1}};
    for (const std::int32_t id : PlayersTankIds())
        seats.push_back({-1 - std::ssize(seats), 1, id});
    BattleField field(seats);
    field.world.Create("Ways")->Add<NavMesh>();
    std::vector<Ref<GameTank>> tanks;
    for (std::size_t i = 1; i < seats.size(); ++i) {
        tanks.push_back(field.Place(seats[i].player, {200, 0, 60 * static_cast<float>(i)}));
        // With the tree off and avoidance off, neither a task nor a neighbour changes the way, and
        // the goal set below is what the tank steers by.
        tanks.back()->Get<BehaviorTree>()->SetEnabled(false);
        tanks.back()->GetObject()->GetInChildren<NavAgent>(true)->avoids = false;
    }
    field.battle->GameStart = true;
    field.Run(0.6f);
    for (const Ref<GameTank>& tank : tanks)
        tank->Get<TankAIMoveController>()->TargetPosition =
            tank->GetObject()->Position() + AngleAxis(100, kUp) * kForward * 100.0f;
    // Holds the last steering of each tank that wasn't 0. It begins with 1, to the right, so a
    // tank that first steers left has already used up its one change.
    std::vector<float> steered(tanks.size(), 1);
    std::vector<int> changes(tanks.size(), 0);
    for (int frame = 0; frame < 7 * kFramesPerSecond; ++frame) {
        field.Frame();
        for (std::size_t i = 0; i < tanks.size(); ++i) {
            const float steer = tanks[i]->Engine()->inputData.x;
            // The product is negative only if the two signs differ. Frames without steering are
            // not remembered, so 1, 0, -1 still counts as one change.
            changes[i] += steer * steered[i] < 0;
            if (steer != 0) steered[i] = steer;
        }
    }
    for (std::size_t i = 0; i < tanks.size(); ++i) // wheeled tanks drive on meanwhile, and correct their way
        EXPECT_LE(changes[i], 1) << tanks[i]->ProtoKeyname;
}

TEST_F(ComputerDriver, GivesNoInputWithoutADestinationAndStopsWhenItIsThere) {
    tank->Engine()->SetValues(1, 0);
    // A goal of zero means that there is none. The driver then leaves the input alone, so the 1
    // set by hand is still there.
    EXPECT_EQ(InputFor(Vector3(0)), Vector2(1, 0)); // as it was
    const Vector3 ahead = tank->GetObject()->Forward(), here = tank->GetObject()->Position();
    // 5.2 and 4.8 enclose the distance at which the driver takes the goal as reached.
    EXPECT_EQ(InputFor(here + ahead * 5.2f), Vector2(0, 1));
    EXPECT_EQ(InputFor(here + ahead * 4.8f), Vector2(0, 0));
}

TEST_F(ComputerDriver, GoesStraightBackWhenToldAndStandsWhileAllStand) {
    driver->Astern = true;
    // Astern overrules the goal: it lies 90 degrees to the right, yet there is no steering.
    EXPECT_EQ(InputTowards(90), Vector2(0, -1));
    field.battle->StopAI = true;
    EXPECT_EQ(InputTowards(90), Vector2(0, 0));
}

// Beside a wall it can't drive and turn at once, and with little left to turn it would turn ever more slowly.
TEST_F(ComputerDriver, SteersWhileItCirclesButNotWhereItTouchesSomething) {
    driver->IsCirclingTarget = true;
    const Vector2 free = InputTowards(45);
    EXPECT_GT(free.x, 0.5f);
    EXPECT_GT(free.y, 0.5f);
    const Vector3 right = tank->GetObject()->Right();
    // The wall comes only after the free input was read, so that the same 45 degrees are tried
    // with and without it.
    AddBox(field.world, "Building", tank->GetObject()->Position() + right * 4.0f, {4, 8, 4});
    field.Run(0.5f);
    EXPECT_EQ(InputTowards(45), Vector2(1, 0));
}

TEST_F(ComputerDriver, GoesAheadWhereItCannotBackOff) {
    const Ref<Object> own = tank->GetObject();
    const Vector3 place = own->Position();
    AddBox(field.world, "Building", place - own->Forward() * 6.0f, {8, 8, 4});
    driver->Astern = true;
    field.Run(1);
    // After one second it still pushes back against the box. Only later does the driver give up,
    // although Astern stays true.
    EXPECT_EQ(tank->Engine()->inputData, Vector2(0, -1));
    field.Run(3);
    EXPECT_GT(glm::dot(own->Position() - place, own->Forward()), 2);
}

// As when it stands across a bridge: it can't turn at either end of its way.
TEST_F(ComputerDriver, TurnsInTheMiddleBetweenTwoWallsAndGoesOnUntilItIsAway) {
    const Ref<Object> own = tank->GetObject();
    const Vector3 place = own->Position(), ahead = own->Forward();
    // Leaves 1.8 free before and behind the hull. The boxes are 2 thick, so their middles lie 1
    // further out than their near faces.
    const float toWall = tank->Length() / 2 + 1.8f;
    for (const float side : {-1.0f, 1.0f})
        AddBox(field.world, "Building", place + ahead * side * (toWall + 1), {60, 8, 2});
    driver->TargetPosition = place + ahead * 100.0f;
    driver->Astern = true;
    field.Run(1);
    driver->Astern = false; // as its tree does before long
    field.Run(11);
    // Between the walls there is only 1.8 of play each way, so being 5 away means that it has
    // turned and left sideways.
    EXPECT_GT(glm::distance(own->Position(), place), 5);
}

TEST_F(ComputerDriver, BacksOffByItselfWhereItGetsNowhere) {
    const Ref<Object> own = tank->GetObject();
    const Vector3 place = own->Position(), ahead = own->Forward();
    AddBox(field.world, "Building", place + ahead * 6.0f, {60, 8, 4});
    driver->TargetPosition = place + ahead * 50.0f;
    field.Run(6);
    // It still pushes ahead after 6 seconds. Astern is never set here, so the way back measured
    // below is the driver's own doing.
    EXPECT_EQ(tank->Engine()->inputData, Vector2(0, 1));
    field.Run(3.5f);
    EXPECT_LT(glm::dot(own->Position() - place, ahead), -2);
}
