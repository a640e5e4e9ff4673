/*
 * Drives tanks and lone agents over the range and checks the ways that navigation finds for them.
 * An agent sits on a child object of its tank, gets a destination and answers with a desired
 * velocity; Follow turns that into steering input, and the world's step then moves the tank. Other
 * tests ask Navigation for the nearest point of the surface, or switch the NavMesh off and on to
 * have that surface built anew. The surface keeps its shape while the mesh is on, so boxes must
 * stand before the first question or be followed by a reload.
 */
#include "engine/navigation/Navigation.h"

#include "engine/core/EngineLog.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavMesh.h"
#include "fixtures/TestTank.h"

using namespace Engine;

namespace {

// The range has a ditch from z 0 to 12 with a bridge at x 60, and a wall before the bridge.
class Paths : public testing::Test {
protected:
    Paths() { LoadRange(world); }

    // Puts the agent on a child of the given object, so it goes along when the tank moves. The
    // caller sets the destination.
    Ref<NavAgent> AddAgent(const Ref<Object>& parent, float radius = 10) {
        const Ref<NavAgent> agent = world.Create("Agent", parent)->Add<NavAgent>();
        agent->speed = 0.8f * kTankLimit;
        agent->radius = radius;
        return agent;
    }

    // Declared before the world, so it outlives it and also hears what the world logs while it is
    // built and torn down.
    LogCapture log;
    World world;
};

// Steers as a computer tank does.
void Follow(TestTank& tank, NavAgent& agent, const Vector3& goal) {
    const Vector3 position = tank.gear.body->Position();
    if (glm::distance(position, goal) < 5) return tank.Input(0, 0);
    agent.SetDestination(goal);
    const Vector3 way = agent.DesiredVelocity();
    // Seen from the tank, x is to its right and z is ahead, whichever way it faces in the world.
    const Vector3 local = Normalized(glm::inverse(tank.gear.body->Rotation()) * way);
    // More than 8 degrees off, the tank turns in place towards the side of the way without
    // driving. Otherwise it drives straight on, and z is then close to 1.
    if (Angle(way, tank.gear.body->Rotation() * kForward) > 8)
        tank.Input(local.x >= 0 ? 1.0f : -1.0f, 0);
    else
        tank.Input(0, local.z);
}

} // namespace

TEST_F(Paths, ATankCrossesTheRangeByTheBridgeAndRoundTheWall) {
    const Ref<TestTank> tank = AddTank(world, {.reduced = true, .traverse = 40}, {60, 0, -60});
    const Ref<NavAgent> agent = AddAgent(tank->GetObject());
    const Vector3 goal(-60, 0, 60);
    bool onBridge = false;
    // The start value of wallX lies within the range refused below, so a tank that never crosses
    // the line of the wall fails the test too.
    float lowest = 0, wallX = 50;
    // Steps are 0.02 seconds long, so this allows a minute, and ends sooner once the goal is
    // within 5.
    for (int i = 0; i < 60 * 50 && glm::distance(tank->gear.body->Position(), goal) >= 5; ++i) {
        Follow(*tank, *agent, goal);
        world.Step(kPhysicsStep);
        const Vector3 place = tank->gear.body->Position();
        onBridge |= place.z > 2 && place.z < 10 && std::abs(place.x - 60) < 6;
        lowest = std::min(lowest, place.y);
        // The wall stands near z -30; the last place noted within 1 of that line tells on which
        // side the tank went round it.
        if (std::abs(place.z + 30) < 1) wallX = place.x;
    }
    EXPECT_LT(glm::distance(tank->gear.body->Position(), goal), 5);
    EXPECT_TRUE(onBridge);
    EXPECT_TRUE(wallX < -10 || wallX > 100) << wallX;
    EXPECT_GT(lowest, -0.5f);
}

TEST_F(Paths, TheSurfaceIsSampledWithinARadius) {
    Navigation& navigation = world.Part<Navigation>();
    const auto flat = navigation.Sample({-20, 3, -50}, 10);
    ASSERT_TRUE(flat);
    EXPECT_NEAR(flat->y, 0, 0.3f);
    EXPECT_NEAR(flat->x, -20, 0.01f);
    // The ground lies 3 below the point, out of reach of a radius of 1.
    EXPECT_FALSE(navigation.Sample({-20, 3, -50}, 1));
    EXPECT_FALSE(navigation.Sample({-200, 0, -50}, 50));
    EXPECT_TRUE(navigation.Sample({-200, 0, -50}, 1000));
    // A place that is not a number finds nothing, even with a radius that reaches the whole range.
    EXPECT_FALSE(navigation.Sample({NAN, 0, 0}, 1000));
    const auto besideWall = navigation.Sample({40, 0, -28}, 10); // no tank fits closer to it
    ASSERT_TRUE(besideWall);
    EXPECT_GT(besideWall->z, -27);
}

TEST_F(Paths, RoofsAndTheInsidesOfHousesAreNoPlaceToDrive) {
    // The roof is at height 4, where the sample is taken, and the ground under the house is 4
    // below, within the radius of 5. Neither may count. The nearest wall is 8 away, so open ground
    // is out of reach.
    AddBox(world, "Building", {-60, 2, -60}, {20, 4, 16});
    EXPECT_FALSE(world.Part<Navigation>().Sample({-60, 4, -60}, 5));
    EXPECT_TRUE(world.Part<Navigation>().Sample({60, 0, 6}, 1)) << "but the bridge is";
}

TEST_F(Paths, AnAgentShowsTheWayOnlyWhenThereIsOne) {
    const Ref<Object> tank = world.Create("tank");
    tank->SetPosition({-20, 0, -50});
    const Ref<NavAgent> agent = AddAgent(tank);
    // Without a destination the agent wants to stand still.
    EXPECT_EQ(agent->DesiredVelocity(), Vector3(0));
    agent->SetDestination({-20, 0, -10});
    EXPECT_NEAR(glm::length(agent->DesiredVelocity()), agent->speed, 0.01f);
    EXPECT_LT(Angle(agent->DesiredVelocity(), kForward), 3);

    // Down in the ditch: to the edge above it.
    agent->SetDestination({-20, -6, 6});
    EXPECT_LT(Angle(agent->DesiredVelocity(), kForward), 10);

    world.Part<Navigation>().Mesh()->GetObject()->Destroy();
    // The step lets the destruction take effect. After it, a lost surface means no way and no
    // sample, but no error either.
    world.Step();
    EXPECT_EQ(agent->DesiredVelocity(), Vector3(0));
    EXPECT_FALSE(world.Part<Navigation>().Sample({-20, 0, -50}, 1000));
    EXPECT_TRUE(log.Lines(LogChannel::Error).empty());
}

// Two tanks meet head on, and three drive side by side with a fourth in their way.
TEST_F(Paths, AgentsDriveRoundEachOther) {
    struct Driver {
        Vector3 start, goal;
        Ref<TestTank> tank;
        Ref<NavAgent> agent;
    };
    // The three side by side have their goals in the opposite order, from z -90 to -60 and from
    // -70 to -80, so their ways cross. The last one has its goal where it starts and stands
    // between them.
    std::vector<Driver> drivers{{{-80, 0, 90}, {80, 0, 90}}, {{80, 0, 90}, {-80, 0, 90}},
                                {{0, 0, -90}, {80, 0, -60}}, {{0, 0, -80}, {80, 0, -70}},
                                {{0, 0, -70}, {80, 0, -80}}, {{40, 0, -80}, {40, 0, -80}}};
    for (Driver& driver : drivers) {
        driver.tank = AddTank(world, {.reduced = true, .traverse = 40}, driver.start,
                              {0, driver.start.x > driver.goal.x ? -90.0f : 90.0f, 0});
        driver.agent = AddAgent(driver.tank->GetObject());
    }
    float nearest = 1000;
    for (int i = 0; i < 40 * 50; ++i) {
        // Everyone is steered before the one step that moves them all, so they decide from the
        // same moment.
        for (const Driver& driver : drivers)
            Follow(*driver.tank, *driver.agent, driver.goal);
        world.Step(kPhysicsStep);
        // Takes each pair once, which makes 15 for six tanks.
        for (std::size_t a = 0; a < drivers.size(); ++a)
            for (std::size_t b = 0; b < a; ++b)
                nearest = std::min(nearest, glm::distance(drivers[a].tank->gear.body->Position(),
                                                          drivers[b].tank->gear.body->Position()));
    }
    for (const Driver& driver : drivers)
        EXPECT_LT(glm::distance(driver.tank->gear.body->Position(), driver.goal), 6) << driver.start.z;
    EXPECT_GT(nearest, 4);
}

// Two tanks that turned aside although there is room would stand there and turn to and fro.
TEST_F(Paths, AnAgentGoesOnPastWhoLeavesItRoom) {
    // The first is 20 ahead and 8 to the side, the second almost abreast and 5 to the side. Both
    // come the other way.
    for (const Vector3& beside : {Vector3(20, 0, 8), Vector3(1, 0, 5)}) {
        const Ref<Object> tank = world.Create("tank");
        tank->SetPosition({-40, 0, 90});
        const Ref<NavAgent> agent = AddAgent(tank);
        const Ref<TestTank> other = AddTank(world, {.reduced = true}, tank->Position() + beside);
        world.Create("Shape", other->GetObject())->Add<NavObstacle>();
        other->gear.body->SetVelocity({-5, 0, 0});
        agent->SetDestination({80, 0, 90});
        EXPECT_LT(Angle(agent->DesiredVelocity(), kRight), 3) << beside.z << " beside it";
        // Removed at once, so the second case does not meet the tanks of the first.
        tank->DestroyNow();
        other->GetObject()->DestroyNow();
    }
}

// Turning takes seconds. A tank that chose anew in each of them would turn to and fro in its place.
TEST_F(Paths, AnAgentLooksAlongItsDetourBeforeItThinksAnew) {
    const Ref<Object> tank = world.Create("tank");
    tank->SetPosition({-40, 0, 90});
    const Ref<NavAgent> agent = AddAgent(tank);
    const Ref<TestTank> other = AddTank(world, {.reduced = true}, {-20, 0, 90});
    world.Create("Shape", other->GetObject())->Add<NavObstacle>();
    other->gear.body->SetVelocity({0.1f, 0, 0}); // too slow to drive along, as if pushed
    agent->SetDestination({80, 0, 90});
    const Vector3 detour = agent->DesiredVelocity();
    EXPECT_GT(Angle(detour, kRight), 15);
    other->GetObject()->Destroy();
    // The obstacle is gone, yet the agent holds its detour through this step. After a further one
    // of 3 it heads for the goal again.
    world.Step(1.5f);
    EXPECT_LT(Angle(agent->DesiredVelocity(), detour), 1);
    world.Step(3);
    EXPECT_LT(Angle(agent->DesiredVelocity(), kRight), 15);
}

TEST_F(Paths, AMapThatHasChangedGetsANewSurface) {
    const Ref<NavMesh> mesh = world.Part<Navigation>().Mesh();
    const auto isFree = [&] { return mesh->Sample({-20, 0, -50}, 1).has_value(); };
    // Switching the mesh off and on is what makes it look at the scene anew.
    const auto loadAgain = [&] {
        mesh->SetEnabled(false);
        mesh->SetEnabled(true);
    };
    EXPECT_TRUE(isFree());
    const Ref<Object> house = AddBox(world, "Building", {-20, 2, -50}, {20, 4, 16});
    EXPECT_TRUE(isFree()) << "it stays as long as it is on";
    loadAgain();
    EXPECT_FALSE(isFree());
    house->DestroyNow();
    loadAgain();
    EXPECT_TRUE(isFree());
}

TEST(NavMeshTest, AnEmptySceneHasNoSurface) {
    const LogCapture log;
    World world;
    world.Create("NavMesh")->Add<NavMesh>();
    // Asked twice, but the log below must hold one error: a scene without ground is reported once,
    // not at each question.
    EXPECT_FALSE(world.Part<Navigation>().Sample({}, 1000));
    EXPECT_FALSE(world.Part<Navigation>().Sample({}, 1000));
    EXPECT_EQ(log.Lines(LogChannel::Error).size(), 1u);
}
