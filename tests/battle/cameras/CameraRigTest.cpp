/*
 * Drives the battle camera's rig frame by frame in a small world and measures where the camera
 * stands, how far it turns and how wide it sees. The fixture hangs a camera point on a tank and
 * builds the rig beside it; most tests then call Follow with that point, send touches or
 * notifications, let some frames pass with Run and read the result from the rig, the camera or the
 * point. The rig itself carries the yaw and pitch, while the distance shows in the camera's local
 * position and the height in the point's. Settings come from preferences that belong to the
 * fixture, so they don't reach from one test into another.
 */
#include <gtest/gtest.h>

#include "battle/cameras/CameraManager.h"
#include "battle/cameras/CameraRotationInput.h"
#include "battle/cameras/CameraSwipeController.h"
#include "battle/cameras/Camera_Rotation_CS.h"
#include "battle/cameras/Camera_Zoom_CS.h"
#include "battle/cameras/ProtectCameraFromWallClip.h"
#include "battle/cameras/RocketCamera.h"
#include "engine/core/Preferences.h"
#include "engine/draw/Screen.h"
#include "engine/physics/Body.h"
#include "engine/scene/World.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/TestTank.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/prefs/PreferenceKey.h"

namespace {

using namespace Client::CustomCamera;
using namespace Engine;

// The rig on a camera point that is 12 away and 4 high.
class CameraRig : public testing::Test {
protected:
    // The preferences are installed before the rig's components are created. The camera hangs
    // below a holder, which hangs below the rig, so each of the three has a local position of its
    // own. RocketCamera starts disabled.
    CameraRig() {
        Preferences::Install(&preferences);
        world.Together([this] {
            tank = world.Create("Tank");
            point = world.Create("CameraPoint", tank);
            point->SetLocalPosition({0, 4, 0});
            const Ref<Object> root = world.Create("Rig");
            const Ref<Object> holder = world.Create("Shake", root);
            eye = world.Create("Camera", holder);
            eye->Add<Camera>();
            eye->Add<Camera_Zoom_CS>();
            eye->Add<ProtectCameraFromWallClip>();
            rig = root->Add<CameraManager>();
            root->Add<Camera_Rotation_CS>();
            root->Add<RocketCamera>()->SetEnabled(false);
        });
        world.Step();
    }
    ~CameraRig() override { Preferences::Install(nullptr); }

    // Steps until the sum of the frame times reaches the given seconds, so a part of a frame
    // counts as a whole one.
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 1.0f / kFramesPerSecond)
            world.Step();
    }
    // Touches a place, in shares of the screen, and moves by so many pixels in one frame.
    void Swipe(const Vector2& from, const Vector2& way) {
        // Began, Moved and Ended each get a frame of their own, all by finger 1. The whole way is
        // covered in the single frame of Moved, so its length is also the speed of the swipe.
        TouchInput& input = world.Part<TouchInput>();
        const Vector2 start = from * Vector2(world.Part<Screen>().Width(), world.Part<Screen>().Height());
        input.Send({1, TouchPhase::Began, start});
        world.Step();
        input.Send({1, TouchPhase::Moved, start + way});
        world.Step();
        input.Send({1, TouchPhase::Ended, start + way});
        world.Step();
    }
    // Measured from 0 as the shorter way round: an Euler angle of 350 reads as -10, so small turns
    // to either side can be compared.
    float Yaw() const { return DeltaAngle(0, rig->GetObject()->Euler().y); }
    float Pitch() const { return DeltaAngle(0, rig->GetObject()->Euler().x); }

    // Declared before the world, so it is destroyed after it.
    Preferences preferences;
    World world;
    Ref<Object> tank, point, eye;
    Ref<CameraManager> rig;
};

TEST_F(CameraRig, SettlesAtTheDistanceThatThePlayerHasChosen) {
    struct Case {
        const char* slider;
        float distance, height;
    };
    // Distance and height shrink or grow by the same factor: 0.94 without a setting (12 to 11.28
    // and 4 to 3.76), 0.8 at the left end of the slider and 1.5 at its right end.
    for (const auto& [slider, distance, height] :
         {Case{"", 11.28f, 3.76f}, Case{"0", 9.6f, 3.2f}, Case{"1", 18, 6}}) {
        // The case without a setting has to come first, since the later ones store a value that
        // stays.
        if (*slider) preferences.SetText(PreferenceKey::CameraDistanceKey, slider);
        // The rig moves the point itself, so without this the next case would start from the
        // height that the last one left.
        point->SetLocalPosition({0, 4, 0});
        rig->Follow(point, 12);
        Run(3);
        EXPECT_NEAR(eye->LocalPosition().z, -distance, 0.01f) << slider;
        EXPECT_NEAR(point->LocalPosition().y, height, 0.01f) << slider;
    }
}

// Shots follow each other every 0.4 seconds. If each left a small rest of its shake behind, twenty
// of them would add up and the rig wouldn't be back at exactly 0.
TEST_F(CameraRig, StandsWhereItStoodAfterManyShots) {
    rig->Follow(point, 12);
    rig->OnSinperCameraChanged(true);
    const auto stand = [this] { return glm::length(rig->GetObject()->LocalPosition()); };
    float farthest = 0;
    for (int shot = 0; shot < 20; ++shot) {
        rig->ShakeCameraWhenFire(Corvane::Ironvale::Common::WeaponType::DepletedUraniumAmmunition);
        Run(0.1f);
        farthest = std::max(farthest, stand());
        Run(0.3f);
    }
    // Without this, a rig that doesn't shake at all would pass the test.
    EXPECT_GT(farthest, 0.5f);
    Run(1);
    EXPECT_EQ(stand(), 0);
}

TEST_F(CameraRig, ComesCloserWhenAWallOrABaseStandsBehindTheTank) {
    for (const char* layer : {"Building", "BuilderArmorLayer"}) {
        rig->Follow(point, 12);
        Run(1);
        // The box is 1 thick around z = -6, so its near face lies at -5.5. The camera would stand
        // at -11.28 without it and has to come to about that face, but not much closer to the tank
        // than needed.
        const Ref<Object> wall = AddBox(world, layer, {0, 4, -6}, {20, 20, 1});
        Run(1);
        EXPECT_GT(eye->Position().z, -5.6f) << layer;
        EXPECT_LT(eye->Position().z, -4.5f);
        // Removed before the next layer is tried, which would otherwise be hidden by this wall.
        wall->Destroy();
    }
}

// From above the bridge, the camera couldn't see the tank.
TEST_F(CameraRig, StaysBelowABridgeThatTheTankDrivesUnder) {
    rig->Follow(point, 12);
    Run(1);
    const Ref<Object> bridge = AddBox(world, "Bridge", {0, 3.5f, -30}, {60, 0.6f, 12});
    // Gives the camera 0.3 seconds to react, then casts a ray from it to a point 1 above the
    // tank's position. Only the bridge's layer can block the ray.
    const auto sees = [&] {
        Run(0.3f);
        const Vector3 from = eye->Position(), way = tank->Position() + kUp - from;
        return !world.Part<Physics>().Ray(from, way, glm::length(way), Layers::Mask({"Bridge"}),
                                          Triggers::Ignore);
    };
    for (float z = -10; z > -50; z -= 2) { // the bridge comes over the camera first, then over the tank
        // The bridge moves and the tank stands still, which spares moving the tank. It goes from
        // -30 to 8 in steps of 2; being 12 long, it covers the tank at 0 from about -6 on.
        bridge->SetPosition({0, 3.5f, -z - 40});
        EXPECT_TRUE(sees()) << z;
    }
    bridge->SetPosition({0, 3.5f, 200});
    Run(1);
    // Once the bridge is far away, the point has to rise again to its usual 0.94 x 4.
    EXPECT_NEAR(point->LocalPosition().y, 3.76f, 0.01f);
}

// First the invisible end of the battlefield stands behind the tank, then also a low wall, which would hide
// the tank from the camera.
TEST_F(CameraRig, StaysBehindAWallThatCantBeSeenButNotBehindALowOneThatHidesTheTank) {
    rig->Follow(point, 12);
    // Stands between the tank and the camera's usual place and is far too high to look over, yet
    // the camera has to keep its full distance.
    AddBox(world, "Boundary", {0, 0, -3}, {20, 200, 1});
    Run(2);
    EXPECT_NEAR(eye->Position().z, -11.28f, 0.01f);
    AddBox(world, "Building", {0, 1.7f, -5}, {20, 3.4f, 1});
    Run(2);
    const Vector3 from = eye->Position(), way = tank->Position() + kUp * 2.4f - from;
    EXPECT_FALSE(world.Part<Physics>().Ray(from, way, glm::length(way), Layers::kGround, Triggers::Ignore));
    // A camera straight above the tank would also see over the wall. The limit on the angle rules
    // that out, as the tank would then drop out of the view.
    EXPECT_LT(Angle(way, kForward), 25) << "below the picture";
}

TEST_F(CameraRig, TurnsBySwipes) {
    rig->Follow(point, 12);
    // Ten pixels to the side and three up: the smaller part is dropped, so the pitch stays at
    // exactly 0.
    Swipe({0.5f, 0.5f}, {10, 3});
    Run(0.5f);
    // 1.8 degrees in the frame of the movement; what coasts out adds 15 % of it, and 15 % of that.
    EXPECT_NEAR(Yaw(), 1.8f * (1 + 0.15f / 0.85f), 0.05f);
    EXPECT_EQ(Pitch(), 0);

    const float before = Yaw();
    Swipe({0.5f, 0.5f}, {-10, 10}); // a diagonal one changes the pitch alone
    Run(0.5f);
    EXPECT_NEAR(Yaw(), before, 0.01f);
    EXPECT_LT(Pitch(), -0.5f);
}

// At a low frame rate, a quick flick begins and ends within one frame.
TEST_F(CameraRig, TurnsByAFlickThatIsOverWithinAPicture) {
    rig->Follow(point, 12);
    TouchInput& input = world.Part<TouchInput>();
    const Vector2 start(world.Part<Screen>().Width() / 2, world.Part<Screen>().Height() / 2), way(10, 0);
    // Without a picture between them, all three phases reach the same frame, and a rig that just
    // compares the finger's place from frame to frame would miss the movement. Both ways have to
    // turn as far as the swipe in TurnsBySwipes: 1.8 degrees and what coasts out, about 2.1.
    const auto flick = [&](bool pictureBetween) {
        const float before = Yaw();
        input.Send({1, TouchPhase::Began, start});
        if (pictureBetween) world.Step();
        input.Send({1, TouchPhase::Moved, start + way});
        input.Send({1, TouchPhase::Ended, start + way});
        Run(0.5f);
        return Yaw() - before;
    };
    EXPECT_NEAR(flick(false), 2.1f, 0.1f);
    EXPECT_NEAR(flick(true), 2.1f, 0.1f);
}

TEST_F(CameraRig, TurnsSlowlyAtTheLeftEndOfItsSlider) {
    // Here 100 pixels turn the rig by less than 5 degrees, where 10 pixels give about 2.1 without
    // a setting. The lower bound makes sure that the left end still turns at all.
    preferences.SetText(PreferenceKey::SlidSensitivity, "0");
    rig->Follow(point, 12);
    Swipe({0.5f, 0.5f}, {100, 0});
    Run(0.5f);
    EXPECT_GT(Yaw(), 1);
    EXPECT_LT(Yaw(), 5);
}

// A camera on its own turns by the touch pad, and neither looks up nor straight down.
TEST_F(CameraRig, TurnsASwipedCameraWithinItsPitch) {
    const Ref<Object> camera = world.Create("Swiped");
    camera->Add<CameraSwipeController>();
    camera->SetEuler({15, 90, 0});
    TouchInput& input = world.Part<TouchInput>();
    input.SetAxis("THorizontal", 10);
    world.Step();
    EXPECT_NEAR(camera->Euler().y, 92, 1e-3); // two thirds of 10 x 0.3 in a frame
    // An axis keeps its value until it is set again, so the yaw would go on turning.
    input.SetAxis("THorizontal", 0);
    // A second at full deflection is far more than the way to either limit, so the pitch has to
    // rest exactly on 1 and then on 30.
    for (const auto& [axis, limit] : {std::pair{100.0f, 1.0f}, {-100.0f, 30.0f}}) {
        input.SetAxis("TVertical", axis);
        Run(1);
        EXPECT_NEAR(camera->Euler().x, limit, 1e-3);
    }
}

TEST_F(CameraRig, LeavesTheLeftThirdToAStickThatFollows) {
    preferences.SetInt(PreferenceKey::DynamicEasyTouch, 1);
    rig->Follow(point, 12);
    // Posted after the preference is stored, to announce the change to a rig that exists already.
    NotificationCenter::DefaultCenter().PostNotification("DynamicJoystickChanged");
    Swipe({0.2f, 0.5f}, {100, 0});
    Run(0.5f);
    EXPECT_EQ(Yaw(), 0);
    Swipe({0.4f, 0.5f}, {100, 0});
    Run(0.5f);
    EXPECT_GT(Yaw(), 10);
}

TEST_F(CameraRig, LooksAtAPointWithinHalfASecond) {
    rig->Follow(point, 12);
    // The point lies straight to the right, so the yaw has to end at 90. It is checked once on the
    // way, after 0.2 seconds, and once after 0.7, when the turn must be over.
    rig->LookAtTargetOnce(point->Position() + Vector3(100, 0, 0), false);
    Run(0.2f);
    EXPECT_TRUE(rig->CameraIsAutoRoating());
    EXPECT_GT(Yaw(), 10);
    Run(0.5f);
    EXPECT_FALSE(rig->CameraIsAutoRoating());
    EXPECT_NEAR(Yaw(), 90, 0.1f);
}

TEST_F(CameraRig, TurnsFinelyInTheSightForWhoIsFarAway) {
    const auto turn = [this] {
        const float before = Yaw();
        Swipe({0.6f, 0.5f}, {100, 0});
        Run(1);
        return Yaw() - before;
    };
    rig->Follow(point, 12);
    const Ref<Object> enemy = world.Create("Enemy");
    enemy->SetPosition({0, 4, 400});
    // Locked before the first measurement, so the two turns differ in the sight alone. With it,
    // the same swipe has to turn a twelfth as far.
    NotificationCenter::DefaultCenter().PostNotification("LockTargetChanged", enemy);
    const float whole = turn();
    NotificationCenter::DefaultCenter().PostNotification("OnSinperModeChanged", true);
    EXPECT_NEAR(turn(), whole / 12, whole / 100);
}

// Both the tank and the target are shown between two physics steps.
TEST_F(CameraRig, HoldsALockedTargetStillInThePicture) {
    // Without gravity and drag the speed stays constant, so any unsteadiness in the picture comes
    // from how the places are shown and followed.
    const auto drive = [](const Ref<Object>& object, const Vector3& speed) {
        const Ref<Body> body = object->Add<Body>();
        body->SetGravity(false);
        body->SetDrag(0, 0);
        body->SetVelocity(speed);
    };
    const Ref<Object> enemy = world.Create("Enemy");
    enemy->SetPosition({0, 4, 50});
    // The two drive apart sideways at 15 a second, so the rig has to keep turning to hold the
    // target.
    drive(enemy, {11, 0, 0});
    drive(tank, {-4, 0, 0});
    rig->Follow(point, 12);
    rig->SetLookAtTarget(enemy);
    float place = 0, farthest = 0;
    // Compares the target's place with that of the picture before, at the moment of drawing. A
    // steady offset from the middle is allowed; a jump between two pictures isn't.
    world.Hooks().draw = [&] {
        const float now = eye->Get<Camera>()->WorldToScreen(enemy->Position()).x;
        farthest = std::max(farthest, std::abs(now - place));
        place = now;
    };
    Run(1);
    // Drops what was measured while the rig was still turning to the target, including the first
    // picture, which was compared with 0.
    farthest = 0;
    Run(2);
    EXPECT_LT(farthest, 0.5f); // pixels
}

TEST_F(CameraRig, ZoomsInStepsByTheDistanceOfTheLockedTarget) {
    const auto view = [this] { return eye->Get<Camera>()->fieldOfView; };
    eye->Get<Camera>()->fieldOfView = 50;
    rig->Follow(point, 12);
    // With no target and a distance of 0 the first step applies: a quarter of the view, 50 / 4 =
    // 12.5. An enemy 400 away gets a tenth, 5.
    rig->ZoomCamera(true, 0);
    Run(0.6f);
    EXPECT_NEAR(view(), 12.5f, 0.01f);

    const Ref<Object> enemy = world.Create("Enemy");
    enemy->SetPosition({0, 4, 400});
    // The sight is already open here, so the lock alone has to start the next zoom.
    NotificationCenter::DefaultCenter().PostNotification("LockTargetChanged", enemy);
    Run(1.2f);
    EXPECT_GT(view(), 5.0f); // the zoom takes 1.3 seconds
    Run(0.3f);
    EXPECT_NEAR(view(), 5, 0.01f);

    rig->ZoomCamera(false, 0);
    Run(1.1f);
    EXPECT_NEAR(view(), 50, 0.01f);

    rig->ZoomCamera(true, 400); // an enemy was locked before, 400 away
    Run(1.4f);
    EXPECT_NEAR(view(), 5, 0.01f);
    rig->ZoomCamera(false, 0);
    // Unlocked while the sight is closed. The distance of 400 from before must not be used when it
    // opens again.
    NotificationCenter::DefaultCenter().PostNotification("LockTargetChanged", Ref<Object>());
    rig->ZoomCamera(true, 0); // no enemy is locked
    Run(1.4f);
    EXPECT_NEAR(view(), 12.5f, 0.01f);
}

TEST_F(CameraRig, ZoomsBackForWhoTurnsAwayWhileTheSightOpens) {
    // Takes a Ref, so that the nullptr below is also posted as an empty Ref<Object>, the type that
    // goes with this event.
    const auto look = [](const Ref<Object>& target) {
        NotificationCenter::DefaultCenter().PostNotification("LockTargetChanged", target);
    };
    const auto view = [this] { return eye->Get<Camera>()->fieldOfView; };
    rig->Follow(point, 12);
    const Ref<Object> enemy = world.Create("Enemy");
    enemy->SetPosition({0, 4, 400});
    look(enemy);
    rig->ZoomCamera(true, 400);
    // The zoom to 5 takes longer than this, so the target is lost in the middle of it. The view
    // then has to turn round to 12.5 and not finish the old way.
    Run(0.5f);
    look(nullptr);
    Run(3);
    EXPECT_NEAR(view(), 12.5f, 0.01f);
    look(enemy);
    Run(1.5f);
    EXPECT_NEAR(view(), 5, 0.01f);
}

TEST_F(CameraRig, TellsOnceThatTheViewFromAboveOpens) {
    int told = 0;
    const NotificationSubject me(this);
    NotificationCenter::DefaultCenter().AddObserver(me, "OpenRocketAim",
                                                    NotificationHandler0([&] { ++told; }));
    rig->Follow(point, 12);
    // Closing a view that isn't open tells nothing, and neither does opening it a second time
    // below.
    rig->OpenRocketAim(false);
    EXPECT_EQ(told, 0);
    rig->OpenRocketAim(true);
    rig->OpenRocketAim(true);
    EXPECT_EQ(told, 1);
    // The view from above has to leave the tank, so the rig hangs on no parent any more.
    EXPECT_FALSE(rig->GetObject()->Parent());
    // The handler refers to a local variable and the center is shared, so it has to be taken out
    // before the test ends.
    NotificationCenter::DefaultCenter().RemoveObserver(me);
}

} // namespace
