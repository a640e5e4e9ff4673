/*
 * Shows the game's crosshair on a canvas and reads back its place, its 36 dots and the circles on
 * the ground. The fixture holds one set of turret data, which Aim changes and posts frame by
 * frame; the crosshair learns about reloading, breakdowns, the sight and the view from above by
 * notifications too. Dots and Colors turn the ring into something a test can compare. Since the
 * crosshair moves over several frames, Aim runs 60 of them unless told otherwise.
 */
#include "battle/cameras/Crosshair.h"

#include <gtest/gtest.h>

#include "battle/objects/GameBaseObject.h"
#include "engine/draw/Screen.h"
#include "fixtures/InterfaceStage.h"
#include "tank/fire/Cannon_Fire_CS.h"

namespace {

using namespace Engine;
using Client::Tank::Cannon_Fire_CS;

// Sets the reload's length and start directly, so a test can have a gun that is loading without a
// shot.
class LoadingGun : public Cannon_Fire_CS {
public:
    void Load(float seconds) {
        Reload_Time = seconds;
        startReloadTime = Now();
    }
};

// The crosshair of the game on its canvas; the camera looks along z, with a tenth of a radian as 100 units.
class CrosshairTest : public testing::Test {
protected:
    CrosshairTest() {
        const Ref<Object> eye = stage.world.Create("camera");
        eye->SetTag("MainCamera");
        const Ref<Camera> camera = eye->Add<Camera>();
        const float half = static_cast<float>(stage.world.Part<Screen>().Height()) / 2;
        // Chosen so that one pixel is a thousandth of the distance, whatever the screen's height:
        // a point 10 to the side and 100 away lies 100 from the middle.
        camera->fieldOfView = 2 * std::atan(half / 1000) * kRadiansToDegrees;
        ring = stage.Open("UI/GameScene/Crosshair");
        stage.Step();
        data->currentAccuracy = 5;
        Aim({0, 0, 100});
    }

    template <class... Args>
    static void Post(const char* event, Args... args) {
        NotificationCenter::DefaultCenter().PostNotification(event, args...);
    }
    // Posts the data anew before every frame, as the place is followed over time. The circles on
    // the ground need just one frame.
    void Aim(const Vector3& point, int frames = 60) {
        data->aimPosition = point;
        for (int i = 0; i < frames; ++i) {
            Post("RefreshCrosshairPosition", data);
            stage.Step();
        }
    }
    Vector2 Place() const { return ring->Get<Rectangle>()->AnchoredPosition(); }
    // Keeps the order of the children, which is the order round the ring. Inactive dots are left
    // out.
    std::vector<Ref<Image>> Dots() const {
        std::vector<Ref<Image>> dots;
        for (const auto& child : ring->Children())
            if (child->Name() == "dot" && child->IsActive()) dots.push_back(child->Get<Image>());
        return dots;
    }
    // The colours of the dots, each run with its length: "yellow 19 red 17 ".
    std::string Colors() const {
        std::string text;
        int length = 0;
        const std::vector<Ref<Image>> dots = Dots();
        for (std::size_t i = 0; i < dots.size(); ++i) {
            ++length;
            // A run goes on while the next dot has the same colour; at its end, exchange hands out
            // the length and sets it back to 0. A colour that is none of the three shows as a bare
            // number.
            if (i + 1 < dots.size() && dots[i + 1]->GetColor() == dots[i]->GetColor()) continue;
            for (const char* name : {"red", "green", "yellow"})
                if (dots[i]->GetColor() == Crosshair::GetColor(name)) text += name;
            text += " " + std::to_string(std::exchange(length, 0)) + " ";
        }
        return text;
    }

    InterfaceStage stage;
    Ref<Object> ring;
    Ptr<TurretStateData> data = MakePtr<TurretStateData>();
};

TEST_F(CrosshairTest, TheRingIsAsWideAsTheShotsScatter) {
    // Dot 0 is at the top, so its y is the radius. With 36 dots there are 10 degrees between two,
    // so dot 9 is a quarter further and has the radius as its x.
    const auto radius = [&] { return Dots().at(0)->GetRectangle().AnchoredPosition().y; };
    ASSERT_EQ(Dots().size(), 36);
    EXPECT_NEAR(radius(), 150, 1); // without the sight it is drawn three times as wide
    EXPECT_NEAR(Dots().at(9)->GetRectangle().AnchoredPosition().x, 150, 1);
    Post("OnSinperModeChanged", true);
    Aim({0, 0, 100});
    EXPECT_NEAR(radius(), 50, 1);
}

TEST_F(CrosshairTest, ItRestsInTheMiddleUntilTheGunLagsBehind) {
    // 14 to the side at 100 is 140 on the canvas, which the crosshair ignores; 16 gives 160, which
    // it follows.
    Aim({14, 0, 100});
    EXPECT_EQ(Place(), Vector2(0));
    Aim({16, 0, 100});
    EXPECT_NEAR(Place().x, 160, 1);
    // A point behind the camera must not come out in the middle, as if the gun were aimed well, so
    // the crosshair has to go far off to the side.
    Aim({0, 0, -100});
    EXPECT_LT(Place().x, -5000);
    Post("ManualLockTargetChanged", Ref<Client::Battle::GameBaseObject>());
    Aim({0, 0, -100});
    EXPECT_LT(Place().x, -5000);
}

TEST_F(CrosshairTest, TheRingFillsWhileTheGunIsLoaded) {
    EXPECT_EQ(Colors(), "green 36 ");
    Post("OnTurretStartReload", 4.0f);
    EXPECT_EQ(Colors(), "yellow 1 red 35 ");
    stage.Step(60);
    // Half of the 4 seconds is over: 18 of the 36 dots, and the one that is lit from the start.
    EXPECT_EQ(Colors(), "yellow 19 red 17 ");
    Post("OnTurretReloaded");
    stage.Step(30);
    EXPECT_EQ(Colors(), "green 36 ");
    // A share of no time can't be calculated; the ring has to be full at once.
    Post("OnTurretStartShortReload", 0.0f); // no time at all
    EXPECT_EQ(Colors(), "yellow 36 ");

    Post("OnGunBreakdown", true);
    // A breakdown goes before loading: the ring stays red. No gun was given by RefreshMainWeapon
    // here, so after the repair the ring is green.
    Post("OnTurretStartReload", 4.0f);
    stage.Step(30);
    EXPECT_EQ(Colors(), "red 36 ");
    Post("OnGunBreakdown", false);
    EXPECT_EQ(Colors(), "green 36 ");
}

TEST_F(CrosshairTest, AGunThatIsRepairedMayStillBeLoading) {
    const auto gun = stage.world.Create("gun")->Add<LoadingGun>();
    gun->SetEnabled(false);
    gun->Load(4);
    // This time the crosshair knows the gun, so after the repair it can take up the loading where
    // it stands by now, 2 of 4 seconds, and not from its start.
    Post("RefreshMainWeapon", Ref<Cannon_Fire_CS>(gun));
    Post("OnGunBreakdown", true);
    stage.Step(60);
    Post("RefreshMainWeapon", Ref<Cannon_Fire_CS>(gun)); // a buff has changed it
    EXPECT_EQ(Colors(), "red 36 ");
    Post("OnGunBreakdown", false);
    EXPECT_EQ(Colors(), "yellow 19 red 17 ");
    stage.Step(70);
    EXPECT_EQ(Colors(), "yellow 36 ");
}

TEST_F(CrosshairTest, AreaWeaponsGetACircleOnTheGround) {
    // Gives 0 when there is no such object, so a missing circle and one of no size count the same.
    const auto circle = [&](const char* name) {
        const Ref<Object> found = stage.world.Find(name);
        return found ? found->LocalScale().x : 0;
    };
    data->aoeRadius = 10;
    data->weapon = WeaponType::Mortar;
    // The scale is the diameter, twice the radius of 10. The two circles of the view from above
    // are scaled by a hundredth of that, 0.2.
    Aim({0, 0, 100}, 1);
    EXPECT_FLOAT_EQ(circle("/GeneralAimCircle"), 20);
    data->weapon = WeaponType::Rocket;
    Aim({0, 0, 100}, 1);
    EXPECT_FLOAT_EQ(circle("/GeneralAimCircle"), 0);
    Post("OpenRocketAim", true);
    EXPECT_FALSE(ring->IsActive());
    Aim({0, 0, 100}, 1);
    EXPECT_FLOAT_EQ(circle("/RocketCircle"), 0.2f);
    // Changed while the view from above is open: the rocket's circle has to go when the missile's
    // comes.
    data->weapon = WeaponType::BallisticMissile;
    Aim({0, 0, 100}, 1);
    EXPECT_FLOAT_EQ(circle("/RocketCircle"), 0);
    EXPECT_FLOAT_EQ(circle("/BallisticMissileAimCircle"), 0.2f);
    Post("OpenRocketAim", false);
    Aim({0, 0, 100}, 1);
    EXPECT_FLOAT_EQ(circle("/BallisticMissileAimCircle"), 0);
}

} // namespace
