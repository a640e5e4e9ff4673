/*
 * Looks at the view from above, in which rockets are aimed, and checks which point of the ground
 * it shows. The fixture puts an armed tank in the middle of the map, builds the camera's rig and
 * opens the view once, so each test starts with it open. Tests then swipe, tap, pinch or click on
 * the minimap, and Seen works out the ground point in the middle of the screen, relative to the
 * tank's first place. Most expectations compare that point with a target or with the weapon's
 * reach of 200.
 */
#include "battle/cameras/RocketCamera.h"

#include <gtest/gtest.h>

#include "battle/cameras/CameraManager.h"
#include "battle/cameras/Camera_Rotation_CS.h"
#include "battle/cameras/Camera_Zoom_CS.h"
#include "battle/cameras/ProtectCameraFromWallClip.h"
#include "data/config/BaseConfigManager.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/TouchInput.h"
#include "tank/hits/TankLockController.h"
#include "tank/hits/fixture/HitField.h"
#include "tank/hits/fixture/TestFire.h"

namespace {

using namespace Client::CustomCamera;
using namespace Engine;

// The own tank in the middle of the map, with rockets that reach 200.
class RocketView : public HitField {
protected:
    // The members below are ready by now, so the tank already stands and is armed. The ground is 2
    // thick and its centre 1 lower, so its top is level with the tank's place.
    RocketView() {
        AddBox(world, "Terrain", middle - Vector3(0, 1, 0), {2000, 2, 2000});
        fire->MainWeapon->AttackRange = 200;
        world.Together([&] {
            const Ref<Object> root = world.Create("Rig"), holder = world.Create("Shake", root);
            eye = world.Create("Camera", holder);
            eye->Add<Camera>();
            eye->Add<Camera_Zoom_CS>();
            eye->Add<ProtectCameraFromWallClip>()->SetEnabled(false); // it would move the camera
            rig = root->Add<CameraManager>();
            root->Add<Camera_Rotation_CS>();
            root->Add<RocketCamera>()->SetEnabled(false);
            const Ref<Object> canvas = world.Create("canvas");
            canvas->Add<Canvas>();
            const Ref<Object> pad = world.Create("pad", canvas);
            Rectangle::Need(*pad).Stretch();
            // Covers the whole canvas, as the taps of the tests may land anywhere on the screen.
            pad->Add<TouchArea>();
            pad->Add<TouchPad>();
            own->GetObject()->Add<TankLockController>();
        });
        eye->SetPosition(middle + Vector3(0, 5, -12));
        // Aims at the ground 50 ahead before the view opens. That is why it opens above {0, 50},
        // the point that several tests start from.
        eye->SetRotation(LookRotation(middle + Vector3(0, 0, 50) - eye->Position()));
        world.Step();
        rig->OpenRocketAim(true);
        world.Step();
    }

    // The point of the ground in the middle of the screen, from the middle of the map.
    Vector2 Seen() const {
        const Vector3 way = eye->Forward(), from = eye->Position() - middle;
        const Vector3 point = from - way * (from.y / way.y);
        return {point.x, point.z};
    }
    void ExpectSeen(const Vector2& point, float tolerance = 0.5f) const {
        EXPECT_LT(glm::distance(Seen(), point), tolerance) << Seen().x << " " << Seen().y;
    }
    void Swipe(const Vector2& way, int frames) {
        TouchInput& input = world.Part<TouchInput>();
        input.SetAxis("THorizontal", way.x);
        input.SetAxis("TVertical", way.y);
        for (int i = 0; i < frames; ++i)
            world.Step();
        // The axes keep their values, so without this the view would glide on in the frames that
        // follow.
        input.SetAxis("THorizontal", 0);
        input.SetAxis("TVertical", 0);
    }
    // The release is sent but no frame follows, so a caller has to step the world before the tap
    // can have its effect. The place must lie in front of the camera.
    void Tap(const Vector3& place) {
        const Vector3 pixel = eye->Get<Camera>()->WorldToScreen(place);
        world.Part<TouchInput>().Send({0, TouchPhase::Began, {pixel.x, pixel.y}});
        world.Step();
        world.Part<TouchInput>().Send({0, TouchPhase::Ended, {pixel.x, pixel.y}});
    }

    // The order of these members counts: the scene gives the middle, the tank is placed there, and
    // then it is armed.
    Ptr<BattleScenePrototype> scene =
        BaseConfigManager::Instance()->GetScene(battle->BattlePrototype->SceneId);
    Vector3 middle{scene->FullRangeX / 2, scene->Center.y(), scene->FullRangeZ / 2};
    Ref<ShownTank> own = AddTank(1, 1, middle);
    Ref<TestFire> fire = TestFire::Arm(own);
    Ref<Object> eye;
    Ref<CameraManager> rig;
};

TEST_F(RocketView, OpensAboveTheAimPointAndStaysInReach) {
    ExpectSeen({0, 50});
    // 10 on the axis for 10 frames moves the view by 13. The next swipe would lead hundreds beyond
    // the reach.
    Swipe({10, 0}, 10);
    ExpectSeen({13, 50});
    Swipe({-100, 0}, 60);
    // The reach is a circle: at z = 50, a limit on x alone would let the view get about 206 away.
    EXPECT_NEAR(glm::length(Seen()), 200, 0.5f) << "the reach is the same to all sides";
}

// The player may look at a far hill, for example. Closing the view from above turns the camera, so it is set
// anew each time.
TEST_F(RocketView, OpensTowardsWhatLiesBeyondItsReach) {
    for (float yaw = 0; yaw < 360; yaw += 25) {
        rig->OpenRocketAim(false);
        // Switched off anew in each round, as it would move the camera from the place it gets
        // here.
        eye->Get<ProtectCameraFromWallClip>()->SetEnabled(false);
        eye->SetPosition(middle + Vector3(0, 5, 0));
        // A level look from 5 above flat ground meets it nowhere, so there is no aim point to open
        // on. The view has to keep the direction and go far out, but may stop short of the full
        // 200.
        eye->SetEuler({0, yaw, 0});
        world.Step();
        rig->OpenRocketAim(true);
        world.Step();
        const Vector2 seen = Seen();
        EXPECT_NEAR(DeltaAngle(yaw, std::atan2(seen.x, seen.y) * kRadiansToDegrees), 0, 1) << yaw;
        EXPECT_GT(glm::length(seen), 160) << yaw;
    }
}

TEST_F(RocketView, OpensOnALockedEnemyAndFollowsHim) {
    const Ref<ShownTank> enemy = AddTank(2, 2, middle + Vector3(0, 0, 50), 2);
    enemy->Spoted(true);
    world.Step();
    // Nothing below would mean much without the lock, so the test stops here if it is missing.
    ASSERT_EQ(own->Get<TankLockController>()->LockTank(), enemy);
    const Ref<RocketCamera> view = rig->Get<RocketCamera>();
    // Switched off and on again, so that the view opens anew, now with a locked enemy; the fixture
    // opened it before there was one.
    view->SetEnabled(false);
    rig->GetObject()->SetPosition(middle); // over the own tank, as before the view opens
    view->SetEnabled(true);
    Run(0.3f);
    ExpectSeen({0, 50}, 4);
    enemy->GetObject()->SetPosition(middle + Vector3(5, 0, 50));
    Run(0.3f);
    // The enemy moved by 5 and the tolerance is 4, so a view that stayed above his old place
    // fails.
    ExpectSeen({5, 50}, 4);
}

TEST_F(RocketView, GlidesToATappedEnemyButNotToHimAfterATapOnTheMinimap) {
    const Ref<ShownTank> enemy = AddTank(2, 2, middle + Vector3(20, 0, 60), 2);
    // The enemy stands there but isn't spotted, so the tap must not move the view or give him
    // away.
    Tap(enemy->Center()); // not seen yet
    Run(0.5f);
    ExpectSeen({0, 50});
    enemy->Spoted(true);
    Tap(enemy->Center());
    Run(0.5f);
    ExpectSeen({20, 60});

    // The middle of the minimap is the middle of the map. The enemy who was tapped before must not
    // draw the view back to him.
    NotificationCenter::DefaultCenter().PostNotification("OnMiniMapClicked", Vector2(0));
    Run(0.5f);
    ExpectSeen({0, 0});

    // The view stops at the weapon's reach and never shows what lies beyond it.
    const auto farthest = [&] {
        float seen = 0;
        for (int i = 0; i < 15; ++i) {
            world.Step();
            seen = std::max(seen, glm::length(Seen()));
        }
        return seen;
    };
    NotificationCenter::DefaultCenter().PostNotification("OnMiniMapClicked", Vector2(-0.45f, 0));
    EXPECT_NEAR(farthest(), 200, 0.5f);
    // 20 beyond the reach, but close enough to the middle of the picture to be tapped. The view
    // may go towards him up to 200.
    enemy->GetObject()->SetPosition(middle + Vector3(-220, 0, 0));
    Tap(enemy->Center());
    EXPECT_NEAR(farthest(), 200, 0.5f);
}

TEST_F(RocketView, PinchesMoveTheCameraUpAndDown) {
    const auto width = static_cast<float>(world.Part<Screen>().Width());
    TouchInput& input = world.Part<TouchInput>();
    // Both fingers are sent before each step, so they move in the same frame. They lie evenly
    // around the middle of the screen, with their distance given as a share of its width.
    const auto pinch = [&](float from, float to) {
        for (const auto& [phase, apart] :
             {std::pair(TouchPhase::Began, from), std::pair(TouchPhase::Moved, to),
              std::pair(TouchPhase::Ended, to)}) {
            input.Send({1, phase, {width * (0.5f - apart / 2), 300}});
            input.Send({2, phase, {width * (0.5f + apart / 2), 300}});
            world.Step();
        }
        world.Step();
    };
    const auto height = [&] { return eye->LocalPosition().y; };
    EXPECT_FLOAT_EQ(height(), 100);
    pinch(0.6f, 0.4f);
    // Closing the fingers by 0.2 of the width raises the camera by 20. Spreading them by 0.8 would
    // then lower it by 80, from 120 to 40, but it stops at 50.
    EXPECT_NEAR(height(), 120, 0.1f);
    pinch(0.1f, 0.9f);
    EXPECT_FLOAT_EQ(height(), 50);
}

} // namespace
