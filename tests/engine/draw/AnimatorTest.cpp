/*
 * Moves a small world forward by hand and compares places, angles and raised marks with values
 * worked out from the steps. The fixture writes an animation file, ties an Animator to an object
 * with a child named Star, and collects the marks in order of arrival. The file must lie in the
 * installed folder before Play is called. The last test needs only the world and lets a PathFlight
 * carry an object along three points.
 */
#include "engine/draw/Animator.h"

#include <fstream>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/draw/PathFlight.h"
#include "engine/scene/World.h"
#include "fixtures/Paths.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

class Animation : public testing::Test {
protected:
    // The earlier folders are stored before the body installs its own, and the destructor puts
    // them back.
    Animation() : before(Folders::Current()) {
        Folders::Install({folder.Path(), folder / "data", folder / "scratch"});
        // Half is written after End though it comes earlier, so marks have to be ordered by time
        // and not by line. The dot stands for the animated object itself. The tenth line holds a
        // word the reader does not know.
        std::ofstream(folder / "burst.anim") << "state Burst 1 # a remark\n"
                                                "0 Star move 0 0 0\n"
                                                "1 Star move 0 10 0\n"
                                                "1 mark End\n"
                                                "0.5 mark Half\n"
                                                "state Turning 1 loop\n"
                                                "0 . turn 0 0 0\n"
                                                "1 . turn 0 90 0\n"
                                                "0 mark Round\n"
                                                "0.5 Star jump 3\n";
        object = world.Create("Flight");
        star = world.Create("Star", object);
        animator = object->Add<Animator>();
        animator->animation = "burst";
        animator->mark.Add([this](const std::string& name) { marks.push_back(name); });
    }
    ~Animation() override { Folders::Install(before); }

    TemporaryFolder folder;
    Folders before;
    LogCapture log;
    World world;
    Ref<Object> object, star;
    Ref<Animator> animator;
    std::vector<std::string> marks;
};

} // namespace

TEST_F(Animation, PlaysAStateOnceAndRaisesItsMarksInOrder) {
    ASSERT_TRUE(animator->Play("Burst"));
    // The fault lies in the other state, and Burst still plays.
    EXPECT_TRUE(log.Contains("burst.anim:10: \"jump\""));
    // A quarter of the way from 0 to 10 is 2.5, and the first mark is only due at 0.5.
    world.Step(0.25f);
    EXPECT_NEAR(star->LocalPosition().y, 2.5f, 1e-4f);
    EXPECT_TRUE(marks.empty());
    // This step leads to 1.25, past the end at 1. The star stops at 10, and both marks passed on
    // the way are raised.
    world.Step(1);
    EXPECT_EQ(star->LocalPosition().y, 10);
    EXPECT_THAT(marks, ElementsAre("Half", "End"));
    EXPECT_FALSE(animator->IsPlaying());
    EXPECT_FALSE(animator->Play("Missing"));

    // Play sets the first pose at once, without waiting for a step.
    animator->Play("Burst");
    EXPECT_EQ(star->LocalPosition().y, 0);
}

TEST_F(Animation, ALoopRaisesItsMarksInEveryRound) {
    animator->Play("Turning");
    // Five steps make 2.5 seconds. Rounds begin at 0, 1 and 2, hence three marks, and half of the
    // third round has turned the object by 45 degrees.
    for (int i = 0; i < 5; ++i)
        world.Step(0.5f);
    EXPECT_THAT(marks, ElementsAre("Round", "Round", "Round"));
    EXPECT_NEAR(object->LocalEuler().y, 45, 1e-3f);
}

TEST_F(Animation, AFlightPassesItsPointsAndCanBePausedAndMoved) {
    const auto flight = world.Create("Camera")->Add<PathFlight>();
    // Both legs are 10 long, so half of the 2 seconds ends at the corner.
    flight->points = {{0, 0, 0}, {0, 0, 10}, {10, 0, 10}};
    flight->seconds = 2;
    flight->Play();
    world.Step(1);
    EXPECT_LT(glm::distance(flight->GetObject()->Position(), Vector3(0, 0, 10)), 1e-3f);
    flight->Pause();
    world.Step(1);
    EXPECT_LT(glm::distance(flight->GetObject()->Position(), Vector3(0, 0, 10)), 1e-3f);
    // Seek moves the object at once even while paused, and it looks along the first leg, towards
    // positive z.
    flight->Seek(0);
    EXPECT_EQ(flight->GetObject()->Position(), Vector3(0));
    EXPECT_GT(flight->GetObject()->Forward().z, 0.9f);
    flight->Play();
    // Far more than the time left: the flight must stop exactly at the last point and not go
    // beyond it.
    world.Step(5);
    EXPECT_FALSE(flight->IsPlaying());
    EXPECT_EQ(flight->GetObject()->Position(), Vector3(10, 0, 10));
}
