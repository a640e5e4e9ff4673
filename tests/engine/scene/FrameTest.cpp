#include "engine/core/RandomSource.h"
#include "engine/scene/World.h"
#include "engine/window/Program.h"

namespace Engine {
namespace {

TEST(SmoothFrameTime, IsNotJerkedByOneLongFrame) {
    World world;
    world.Step(0.03f);
    EXPECT_FLOAT_EQ(world.SmoothFrameSeconds(), 0.03f);
    world.Step(0.23f);
    EXPECT_GT(world.SmoothFrameSeconds(), 0.03f);
    EXPECT_LT(world.SmoothFrameSeconds(), 0.1f);
    for (int i = 0; i < 30; ++i)
        world.Step(0.05f);
    EXPECT_NEAR(world.SmoothFrameSeconds(), 0.05f, 1e-3f);
}

// If steps were left out, tanks would crawl while clocks go on at full speed.
TEST(PhysicsSteps, KeepUpWithTheClockAtFewPicturesASecond) {
    struct Counter : Component {
        int steps = 0;
        void OnPhysicsStep() override { ++steps; }
    };
    for (const int pictures : {30, 9, 6, 4}) {
        World world;
        const Ref<Counter> counter = world.Create()->Add<Counter>();
        for (int i = 0; i < 4 * pictures; ++i)
            world.Step(1.0f / static_cast<float>(pictures));
        EXPECT_NEAR(counter->steps, 200, 1) << pictures << " a second";
    }
}

TEST(QuitHook, RunsOnceWhenTheProgramEnds) {
    struct Listener : Component {
        int calls = 0;
        void OnApplicationQuit() override { ++calls; }
    };
    World world;
    const Ref<Listener> listener = world.Create()->Add<Listener>();
    RunProgram(world, {.headless = true, .frames = 1}, "");
    EXPECT_EQ(listener->calls, 1);
}

TEST(RandomPoints, FillDiscAndBallEvenly) {
    SeededRandom random(5);
    constexpr int kCount = 8000;
    int innerDisc = 0, innerBall = 0, inOneEighth = 0, inTopCap = 0;
    for (int i = 0; i < kCount; ++i) {
        const Vector2 flat = random.InDisc();
        const Vector3 point = random.InBall();
        ASSERT_LE(std::max(glm::length(flat), glm::length(point)), 1.0001f);
        innerDisc += glm::length(flat) < 0.5f && flat.y < 0;
        innerBall += glm::length(point) < 0.5f;
        inOneEighth += point.x < 0 && point.y < 0 && point.z < 0;
        inTopCap += point.y > 0.5f;
    }
    for (const int eighth : {innerDisc, innerBall, inOneEighth})
        EXPECT_NEAR(eighth, kCount / 8.0, 100);
    EXPECT_NEAR(inTopCap, kCount * 5 / 32.0, 100);
}

} // namespace
} // namespace Engine
