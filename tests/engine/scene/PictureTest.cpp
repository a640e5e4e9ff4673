// How pictures show what physics steps move.

#include <gtest/gtest.h>

#include "engine/physics/Body.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"

using namespace Engine;

namespace {

class MovingPictures : public testing::Test {
protected:
    MovingPictures() {
        world.Hooks().draw = [this] { shown = mount->Position(); };
        body = world.Create("Body")->Add<Body>();
        body->SetGravity(false);
        body->SetDrag(0, 0);
        body->SetVelocity({0, 0, 10});
        mount = world.Create("Mount", body->GetObject());
        mount->SetLocalPosition({2, 0, 0});
    }

    World world;
    Ref<Body> body;
    Ref<Object> mount;
    Vector3 shown{0};
};

} // namespace

TEST_F(MovingPictures, ShowBodiesMoveEvenlyAtEachPace) {
    for (const int pace : {10, 30, 50, 60, 144}) {
        const float seconds = 1.0f / static_cast<float>(pace);
        world.Step(seconds);
        world.Step(seconds);
        for (int i = 0; i < pace; ++i) {
            const Vector3 before = shown;
            world.Step(seconds);
            EXPECT_NEAR(shown.z - before.z, 10 * seconds, 0.002f) << pace << " a second, picture " << i;
        }
        EXPECT_LT(shown.z, body->Position().z + 1e-3f);
        EXPECT_GT(shown.z, body->Position().z - 10 * kPhysicsStep - 1e-3f);
    }
}

// Only pictures show the places between two steps. All else, rays included, finds the bodies where they are.
TEST_F(MovingPictures, LeaveBodiesWhereTheyAre) {
    struct Looker : Component {
        float place = 0, inPicture = 0, front = 0;
        void OnLateFrame() override { place = GetObject()->Position().z; }
        void OnPicture() override {
            inPicture = GetObject()->Position().z;
            const auto hit = GetWorld().Part<Physics>().Ray({0, 0, 10}, -kForward, 20, ~0u, Triggers::Ignore);
            front = hit ? hit->point.z : 0;
        }
    };
    body->GetObject()->Add<BoxCollider>();
    const Ref<Looker> looker = mount->Add<Looker>();
    world.Step(0.03f);
    world.Step(0.02f); // half a step is left over
    EXPECT_NEAR(looker->place, 0.4f, 1e-4f);
    EXPECT_NEAR(looker->inPicture, 0.3f, 1e-4f);
    EXPECT_NEAR(looker->front, 0.9f, 1e-3f);
    EXPECT_EQ(shown.z, looker->inPicture);
    EXPECT_EQ(mount->Position().z, looker->place);
}

// On a quick machine this would be seen in the object's first picture.
TEST_F(MovingPictures, ShowNothingWhereItWasBeforeItsStart) {
    struct Starter : Component {
        void OnStart() override { GetObject()->SetPosition({100, 0, 0}); }
    };
    body->GetObject()->Add<Starter>();
    world.Step(0.03f);
    EXPECT_NEAR(shown.x, 102, 1e-3f);
}

TEST_F(MovingPictures, ShowNoWayToWhereSomethingWasPut) {
    world.Step(0.03f);
    body->SetPosition({100, 0, 0});
    world.Step(0.001f);
    EXPECT_NEAR(shown.x, 102, 1e-3f);
    EXPECT_NEAR(shown.z, 0, 0.2f);
}
