/*
 * Drives tanks over simple ground in a physics world and measures speed, turning, grip, standing
 * still and landing. The tests of Range run once for each kind of tank in kKinds, and each gets a
 * fresh world with flat ground. A test places a tank, usually lets it settle, sets its input and
 * then steps the world, reading the result from the tank's body. Input stays in force until the
 * next call, so phases follow each other without a reset. The last test puts all kinds on rough
 * ground together.
 */
#include "engine/core/EngineLog.h"
#include "engine/core/RandomSource.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "fixtures/TestTank.h"

using namespace Engine;

namespace {

struct NamedKind {
    const char* name;
    TankKind kind;
};
// GoogleTest finds this by its name in the namespace of NamedKind and prints the name in messages,
// where it would otherwise print raw bytes.
void PrintTo(const NamedKind& named, std::ostream* out) { *out << named.name; }

// The names become part of the test names, so they must be unique and made of letters and digits.
// RoughGround takes the first eight entries by index, so the list must not get shorter than that.
const NamedKind kKinds[] = {
    {"Tracked", {}},
    {"TrackedReduced", {.reduced = true}},
    {"Steered", {.steers = true, .tonnes = 20, .traverse = 50}},
    {"SteeredReduced", {.steers = true, .reduced = true, .tonnes = 20, .traverse = 50}},
    {"TrackedFast", {.traverse = 50}},
    {"TrackedFastReduced", {.reduced = true, .traverse = 50}},
    {"LightReduced", {.reduced = true, .tonnes = 15, .scale = 0.7f}},
    {"HeavyReduced", {.reduced = true, .tonnes = 120}}};

class Range : public testing::TestWithParam<NamedKind> {
protected:
    // The box is 2 high with its middle at -1, so the ground's surface is at height 0. It reaches
    // 300 from the middle to each side.
    Range() { AddBox(world, "Terrain", {0, -1, 0}, {600, 2, 600}); }

    // Physics steps until "done" holds, at most so many seconds. Gives how long it took.
    template <class Done>
    float RunUntil(float most, Done&& done) {
        // "done" is asked before each step, so a condition that already holds gives 0. If it never
        // holds, about "most" comes back, which is why callers pass a "most" well above the limit
        // they check.
        float seconds = 0;
        while (seconds < most && !done()) {
            world.Step(kPhysicsStep);
            seconds += kPhysicsStep;
        }
        return seconds;
    }
    void Run(float seconds) {
        // Half a step less keeps rounding in the sum from adding a step. With steps of 0.02,
        // Run(0.1) goes on until 0.09 is passed: 0.08 after four steps is too little, the fifth
        // ends it.
        RunUntil(seconds - kPhysicsStep / 2, [] { return false; });
    }
    void TearDown() override { EXPECT_TRUE(log.Lines(LogChannel::Error).empty()); }

    // Declared before the world, so it listens before the world is made and until after it is
    // gone.
    LogCapture log;
    World world;
};

std::string KindName(const testing::TestParamInfo<NamedKind>& info) { return info.param.name; }

} // namespace

INSTANTIATE_TEST_SUITE_P(Drive, Range, testing::ValuesIn(kKinds), KindName);

TEST_P(Range, ATankGainsSpeedAsItsTableSaysAndHoldsItsLimit) {
    const TankKind& kind = GetParam().kind;
    const Ref<TestTank> tank = AddTank(world, kind, {0, 0, -200});
    Run(1.5f);
    tank->Input(0, 1);
    // 32 km/h is 8.89 m/s, and 0.7 of that is about 6.22.
    const float target = 32 / 3.6f * 0.7f;
    const float seconds = RunUntil(8, [&] { return tank->Speed() >= target; });
    RecordProperty("seconds", std::to_string(seconds));
    EXPECT_NEAR(seconds, kind.seconds, 0.05f * kind.seconds);
    Run(6);
    // Watches the speed for two seconds, 100 times 0.02, so a speed that swings around the limit
    // fails too.
    for (int i = 0; i < 100; ++i) {
        Run(0.02f);
        ASSERT_NEAR(tank->Speed(), kTankLimit, 0.01f * kTankLimit);
    }

    const Vector3 start = tank->gear.body->Position();
    tank->Input(0, 0);
    const float braking = RunUntil(3, [&] { return tank->Speed() < 0.05f; });
    const float way = glm::distance(start, tank->gear.body->Position());
    RecordProperty("braking", std::to_string(braking));
    RecordProperty("way", std::to_string(way));
    EXPECT_LT(braking, 1.3f);
    EXPECT_LT(way, 7);

    tank->Input(0, -1);
    Run(6);
    EXPECT_NEAR(tank->Speed(), -kTankBackLimit, 0.01f * kTankBackLimit);
    // No input has turned the tank, so forward, braking and backward it must have kept to its
    // line.
    EXPECT_NEAR(tank->gear.body->Position().x, 0, 0.5f);
}

TEST_P(Range, ATankTurnsOnTheSpotAtItsTraverseSpeed) {
    const TankKind& kind = GetParam().kind;
    const Ref<TestTank> tank = AddTank(world, kind, {});
    Run(1.5f);
    // Multiplying by "way" makes the turning positive in both directions, so the same limits serve
    // for both. At a traverse of 50 the tank must reach 47.5 in time and then stay between 49 and
    // 51.
    for (const float way : {1.0f, -1.0f}) {
        tank->Input(way, 0);
        const float starting = RunUntil(2, [&] { return way * tank->Turning() >= 0.95f * kind.traverse; });
        RecordProperty("starting", std::to_string(starting));
        EXPECT_LT(starting, 0.4f);
        Run(1);
        EXPECT_NEAR(way * tank->Turning(), kind.traverse, 0.02f * kind.traverse);
        tank->Input(0, 0);
        const float stopping = RunUntil(2, [&] { return std::abs(tank->Turning()) < 0.5f; });
        RecordProperty("stopping", std::to_string(stopping));
        EXPECT_LT(stopping, 0.2f);
    }
    // Tanks that steer are left out here. For the others the height is multiplied away, so only
    // drift along the ground counts.
    if (!kind.steers) {
        EXPECT_LT(glm::length(tank->gear.body->Position() * Vector3(1, 0, 1)), 0.2f);
    }
}

TEST_P(Range, GrassDoesNotTakeATanksGrip) {
    const auto grass = AddBox(world, "Grass", {150, 0, 0}, {30, 200, 500});
    // As a trigger the box is noticed but doesn't block. It reaches from -250 to 250 along the
    // way, so the second tank is inside it from the start.
    grass->Get<BoxCollider>()->SetTrigger(true);
    const Ref<TestTank> tanks[] = {AddTank(world, GetParam().kind, {0, 0, -200}),
                                   AddTank(world, GetParam().kind, {150, 0, -200})};
    // Five seconds straight on, then one second of turning without a stop in between. Any
    // difference in grip adds up in the velocities compared below, in direction as well as speed.
    for (const Vector2& input : {Vector2(0, 1), Vector2(1, 0)}) {
        for (const Ref<TestTank>& tank : tanks)
            tank->Input(input.x, input.y);
        Run(input.x == 0 ? 5 : 1);
    }
    const Vector3 ways[] = {tanks[0]->gear.body->Velocity(), tanks[1]->gear.body->Velocity()};
    EXPECT_LT(glm::distance(ways[0], ways[1]), 0.5f);
}

TEST_P(Range, ATankStandsStillOnSlopes) {
    struct Case {
        float degrees;
        Ref<TestTank> tank;
        Vector3 start{0};
    };
    Case cases[] = {{6, nullptr}, {15, nullptr}, {30, nullptr}};
    float x = -40;
    for (Case& one : cases) {
        AddRamp(world, {x, 0, 0}, one.degrees, 40);
        const float angle = one.degrees * kDegreesToRadians;
        // Halfway up the 40 long ramp and tilted with it: at 30 degrees that is a height of 10.05
        // and 17.3 along the ground. The 0.05 keeps it from starting inside the ramp.
        one.tank = AddTank(world, GetParam().kind, {x, 20 * std::sin(angle) + 0.05f, 20 * std::cos(angle)},
                           {-one.degrees, 0, 0});
        x += 40;
    }
    // The start is taken only after the tank has settled. The 30 seconds that follow then show
    // even a slow creep.
    Run(2);
    for (Case& one : cases)
        one.start = one.tank->gear.body->Position();
    Run(30);
    for (const Case& one : cases)
        EXPECT_LT(glm::distance(one.start, one.tank->gear.body->Position()), 0.005f) << one.degrees;
}

TEST_P(Range, AWallStopsATankWithoutThrowingIt) {
    AddBox(world, "Building", {0, 5, 60}, {40, 10, 2});
    const Ref<TestTank> tank = AddTank(world, GetParam().kind, {});
    Run(1.5f);
    const float height = tank->gear.body->Position().y;
    tank->Input(0, 1);
    float lift = 0, back = 0;
    for (int i = 0; i < 600; ++i) {
        Run(0.02f);
        lift = std::max(lift, tank->gear.body->Position().y - height);
        // Only rolling back near the wall counts, whose face is at 59.
        if (tank->gear.body->Position().z > 50) back = std::max(back, -tank->Speed());
    }
    RecordProperty("lift", std::to_string(lift));
    RecordProperty("rebound", std::to_string(back));
    // A tank that never reached the wall would show neither lift nor rebound and pass the other
    // checks.
    EXPECT_GT(tank->gear.body->Position().z, 50);
    EXPECT_LT(lift, 0.3f);
    EXPECT_LT(back, 0.5f);
}

TEST_P(Range, ADroppedTankSettles) {
    const Ref<TestTank> tank = AddTank(world, GetParam().kind, {0, 3, 0});
    tank->Input(1, 0); // must not hold it in the air
    // Under a gravity of 9.81 a free fall of 3 takes 0.78 seconds, so the limit of 1 leaves little
    // room for anything that slows the fall.
    const float falling = RunUntil(3, [&] { return tank->gear.GroundedWheels() > 0; });
    EXPECT_LT(falling, 1);
    tank->Input(0, 0);
    Run(1.5f);
    const Vector3 place = tank->gear.body->Position();
    for (int i = 0; i < 50; ++i) {
        Run(0.02f);
        ASSERT_LT(glm::length(tank->gear.body->Velocity()), 0.05f);
    }
    EXPECT_LT(glm::distance(place, tank->gear.body->Position()), 0.01f);
}

TEST_P(Range, ATankClimbsThirtyDegrees) {
    AddRamp(world, {0, 0, 20}, 30, 60);
    const Ref<TestTank> tank = AddTank(world, GetParam().kind, {});
    Run(1);
    tank->Input(0, 1);
    // The ramp rises to 30, so at 15 the tank is still climbing, and the speed checked below is
    // its speed on the slope.
    RunUntil(20, [&] { return tank->gear.body->Position().y > 15; });
    EXPECT_GT(tank->gear.body->Position().y, 15);
    EXPECT_NEAR(tank->Speed(), 0.45f * kTankLimit, 0.05f * kTankLimit);
}

TEST(RoughGround, NeitherThrowsNorTipsTanksOver) {
    const LogCapture log;
    World world;
    constexpr int kSide = 40;
    // A grid of 41 by 41 points, 5 apart, from -100 to 100 each way.
    std::vector<Vector3> points;
    std::vector<int> corners;
    for (int z = 0; z <= kSide; ++z)
        for (int x = 0; x <= kSide; ++x)
            points.emplace_back((x - kSide / 2) * 5, std::sin(x * 0.5f) + 0.7f * std::cos(z * 0.8f),
                                (z - kSide / 2) * 5);
    for (int z = 0; z < kSide; ++z)
        for (int x = 0; x < kSide; ++x) {
            // "a" and "b" are neighbours across two rows. Each square gives two triangles, the
            // first being 0, 41, 42 and 0, 42, 1. This order of corners makes them face up.
            const int a = z * (kSide + 1) + x, b = a + kSide + 1;
            corners.insert(corners.end(), {a, b, b + 1, a, b + 1, a + 1});
        }
    const Ref<Object> ground = world.Create("ground");
    ground->SetLayer(Layers::Number("Terrain"));
    ground->Add<MeshCollider>()->SetMesh(MakeMesh(points, corners));
    for (int i = 0; i < 36; ++i) // some to climb, some to run into
        AddBox(world, "Rock", {(i % 6 - 2.5f) * 30, i % 3 ? 0 : 1, (i / 6 - 2.5f) * 30}, {3, 3, 3},
               {0, i * 20.0f, 0});

    // Walls at 95 keep the tanks from driving off the ground, which ends at 100.
    for (const float way : {-1.0f, 1.0f}) {
        AddBox(world, "Boundary", {way * 95, 0, 0}, {4, 40, 200});
        AddBox(world, "Boundary", {0, 0, way * 95}, {200, 40, 4});
    }

    // A fixed seed, so that a failure at some step can be repeated.
    SeededRandom random(7);
    std::vector<Ref<TestTank>> tanks;
    for (int i = 0; i < 8; ++i)
        tanks.push_back(AddTank(world, kKinds[i].kind, {(i % 4 - 1) * 30, 2, i / 4 * 30}));
    for (int step = 0; step < 3000; ++step) {
        for (const Ref<TestTank>& tank : tanks)
            if (step % 200 == 0) tank->Input(random.Float(-1, 1), random.Float(-1, 1));
        world.Step(kPhysicsStep);
        for (const Ref<TestTank>& tank : tanks) {
            // An upward part of 0.7 means a tilt of about 45 degrees.
            ASSERT_GT(tank->GetObject()->Up().y, 0.7f) << step;
            // The tanks are set down from above, so their first 100 steps may be livelier.
            if (step > 100) {
                ASSERT_LT(tank->gear.body->Velocity().y, 5) << step;
            }
        }
    }
}
