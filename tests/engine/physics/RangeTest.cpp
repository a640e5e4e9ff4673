/*
 * Loads the range and checks that a tank can climb its ramps and survive its drop, and that the
 * bridge and the wall are where navigation expects them. Rays measure each slope before a fresh
 * tank drives up it. Everything runs in one world, so each tank is removed before the next one
 * comes.
 */
#include "engine/core/EngineLog.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "fixtures/TestTank.h"

using namespace Engine;

namespace {

// The parameter says whether the tank steers, so the tests run once for each kind.
class RangeScene : public testing::TestWithParam<bool> {
protected:
    RangeScene() { LoadRange(world); }

    void Run(float seconds) {
        for (float time = 0; time < seconds; time += kPhysicsStep)
            world.Step(kPhysicsStep);
    }

    LogCapture log;
    World world;
};

} // namespace

INSTANTIATE_TEST_SUITE_P(Tanks, RangeScene, testing::Bool());

TEST_P(RangeScene, HasAllThatATankMustMaster) {
    // Belongs by position to the angles in the next line.
    const char* const ramps[] = {"Six", "Fifteen", "Thirty"};
    const float degrees[] = {6, 15, 30};
    for (int i = 0; i < 3; ++i) {
        const Ref<Object> ramp = world.Find(ramps[i]);
        ASSERT_TRUE(ramp) << ramps[i];
        // Starts 50 above the ramp and reaches as far below it.
        const auto ground = world.Part<Physics>().Ray(ramp->Position() + kUp * 50.0f, -kUp, 100,
                                                      Layers::Mask({"Terrain"}), Triggers::Ignore);
        ASSERT_TRUE(ground);
        EXPECT_NEAR(Angle(ground->normal, kUp), degrees[i], 0.1f);
        // The slope leans towards smaller z, so a tank coming from there with its nose forward
        // drives uphill.
        EXPECT_LT(ground->normal.z, 0);

        const Ref<TestTank> tank = AddTank(world, {.steers = GetParam(), .reduced = true, .traverse = 40},
                                           {ramp->Position().x, 0.1f, ramp->Position().z - 21});
        Run(1);
        EXPECT_NEAR(tank->gear.body->Position().y, 0, 0.15f) << "wheels stand on the ground";
        tank->Input(0, 1);
        Run(5);
        EXPECT_GT(tank->gear.body->Position().y, 0.7f);
        tank->GetObject()->Destroy();
    }
    EXPECT_TRUE(world.Part<Navigation>().Sample({60, 0, 6}, 2)) << "the bridge";
    EXPECT_FALSE(world.Part<Navigation>().Sample({45, 0, -30}, 2)) << "the wall";

    // Starts at height 3, on top of the drop.
    const Ref<TestTank> tank =
        AddTank(world, {.steers = GetParam(), .reduced = true, .traverse = 40}, {90, 3, 60});
    tank->GetObject()->GetInChildren<NavObstacle>()->SetEnabled(false);
    Run(1);
    // Backwards over the edge.
    tank->Input(0, -1);
    Run(8);
    EXPECT_NEAR(tank->gear.body->Position().y, 0, 0.3f) << "off the drop";
    // Still upright, within about 8 degrees.
    EXPECT_GT(tank->GetObject()->Up().y, 0.99f);
    EXPECT_TRUE(log.Lines(LogChannel::Error).empty());
}
