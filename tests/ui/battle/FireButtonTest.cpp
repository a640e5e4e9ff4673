// The buttons under the player's right thumb, on the real guns of all tanks.

#include <gtest/gtest.h>

#include <cmath>

#include "engine/draw/Screen.h"
#include "engine/sound/Sounds.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/BattleFieldTest.h"
#include "fixtures/PlayersTanks.h"
#include "tank/fire/TankBaseFireController.h"

using namespace Engine;
using Client::Tank::Cannon_Fire_CS;
using Client::Tank::LaunchType;

namespace {

// Sets up a one-seat battle with the fire panel on a 1920 by 1080 screen and works one button of
// it by touch. Members are destroyed in reverse order, so the references to the tank and the panel
// are released before the field they belong to.
class Hands {
public:
    explicit Hands(std::int32_t tankId, const char* button = "MainGunFireButton")
        : field({{1, 1, tankId}}),
          button(button) {
        field.AddCamera();
        field.world.Part<Screen>().SetSize(1920, 1080);
        const auto canvas = Template::Read(R"(<canvas name="canvas"/>)", "canvas")->Make(field.world);
        buttons = Instantiate(Template::Load("UI/GameScene/FireControl"), canvas);
        field.Frame();
        tank = field.Place(1, {300, 0, 200});
        field.battle->GameStart = true;
        field.Run(1);
    }

    // Looks the button up anew and sends the touch at its centre in screen coordinates. Callers
    // run a frame afterwards to let it take effect.
    void Touch(TouchPhase phase) {
        const auto& place = Rectangle::Need(*buttons->Descendant(button));
        field.world.Part<TouchInput>().Send({0, phase, place.LocalToScreen(place.Area().Center())});
    }
    // Machine guns are held, all others are tapped four times a second.
    int Fire(float seconds, float frame) {
        // A held gun gets a single Began and no Ended here, so it goes on firing after this
        // returns unless the caller lifts the finger.
        const bool holds = Gun().launchType == LaunchType::ContinuousShot;
        const int before = Shots(), frames = static_cast<int>(std::lround(seconds / frame));
        // At 60 frames a second this is a tap every 15 frames. The minimum of 2 keeps press and
        // release in different frames: with 1 the remainder could never be 1, and the finger would
        // never be lifted.
        const int rhythm = std::max(2, static_cast<int>(std::lround(0.25f / frame)));
        for (int i = 0; i < frames; ++i) {
            if (holds ? i == 0 : i % rhythm == 0) Touch(TouchPhase::Began);
            if (!holds && i % rhythm == 1) Touch(TouchPhase::Ended);
            field.Frame(frame);
        }
        return Shots() - before;
    }
    int Shots() const { return tank->FireCtrl()->CurrentProjectileId; }
    Cannon_Fire_CS& Gun() const { return *tank->FireCtrl()->MainWeapon; }
    float Ring() const { return buttons->Descendant("fireRing")->Get<Image>()->Fill(); }

    BattleField field;
    const char* button;
    Ref<GameTank> tank;
    Ref<Object> buttons;
};

class FireButton : public BattleFieldTest, public testing::WithParamInterface<PlayersTank> {};

} // namespace

INSTANTIATE_TEST_SUITE_P(Tanks, FireButton, testing::ValuesIn(PlayersTanks()),
                         [](const auto& info) { return info.param.key; });

// As many shots as its magazine and its pauses allow, however often pictures are drawn.
TEST_P(FireButton, FiresForTwoMinutes) {
    constexpr float kSeconds = 120;
    for (const float frame : {1 / 60.0f, 1 / 10.0f}) {
        Hands hands(GetParam().id);
        const Cannon_Fire_CS& gun = hands.Gun();
        const auto shells = static_cast<float>(gun.AmmoCapacity);
        // The time one whole magazine takes. With 4 shells, 0.5 s between shots and a reload of 10
        // s it is 3 * 0.5 + 10 = 11.5 s; with timely loading each shell costs a full reload
        // instead.
        const float round = gun.loadingType == LoadingType::TimelyLoading
                                ? shells * gun.Reload_Time
                                : (shells - 1) * gun.FireRate + gun.Reload_Time;
        // The extra round makes room for a magazine that is full at the start. In the example
        // above that is 4 * (120 / 11.5 + 1), about 45.7 shots at most, and at least 0.93 * 4 * 10
        // = 37.2.
        const float most = shells * (kSeconds / round + 1);
        const int shots = hands.Fire(kSeconds, frame);
        EXPECT_LE(shots, most) << frame;
        EXPECT_GE(shots, 0.93f * shells * std::floor(kSeconds / round)) << frame;
    }
}

TEST_P(FireButton, HasASmallOneThatDoesTheSame) {
    // Each call plays in a field of its own, which is gone before the next one is built, so both
    // counts start from the same state.
    const auto shots = [](const char* button) { return Hands(GetParam().id, button).Fire(5, 1 / 60.0f); };
    EXPECT_EQ(shots("second"), shots("MainGunFireButton"));
}

TEST_P(FireButton, IsHeardByWhatItDoes) {
    Hands hands(GetParam().id);
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        hands.Touch(phase);
        hands.field.Frame();
    }
    const auto& sounds = hands.field.world.Part<Sounds>();
    EXPECT_FALSE(sounds.Playing().empty());
    EXPECT_FALSE(sounds.IsPlaying("UI_Button"));
}

TEST_P(FireButton, FiresByItsKeyWhileTheMouseRestsOnIt) {
    Hands hands(GetParam().id);
    TouchInput& input = hands.field.world.Part<TouchInput>();
    hands.Touch(TouchPhase::Began);
    hands.field.Run(1);
    // The touch may already have fired, so the count to compare with is taken only once the gun is
    // ready again.
    while (!hands.Gun().CanFire())
        hands.field.Frame();
    int shots = hands.Shots();
    // Tells whether shots were added since the last call, and moves the mark up to the present
    // count.
    const auto fires = [&] { return hands.Shots() > std::exchange(shots, hands.Shots()); };
    for (const bool down : {true, false}) {
        input.HoldKey(Key::Space, down);
        hands.field.Run(0.1f);
    }
    hands.field.Run(0.3f);
    EXPECT_TRUE(fires());
    hands.field.Run(1);
    if (hands.Gun().launchType == LaunchType::ContinuousShot) EXPECT_TRUE(fires()) << "it is still held";
}

// Whatever shortens a reload, the ring is full when the gun is ready, and not before.
TEST_P(FireButton, IsFullWhenTheGunIsReady) {
    Hands hands(GetParam().id);
    Cannon_Fire_CS& gun = hands.Gun();
    // Shoots in half seconds until a reload has begun. The Ended after it stops a held gun, which
    // would otherwise keep shooting during the measurement.
    while (gun.RestReloadTime() == 0)
        hands.Fire(0.5f, 1 / 60.0f);
    hands.Touch(TouchPhase::Ended);
    // With 12 s to go, 4 s pass and ReduceReloadTime is given a quarter of the remaining 8, which
    // is 2.
    hands.field.Run(gun.RestReloadTime() / 3);
    gun.ReduceReloadTime(gun.RestReloadTime() / 4);
    for (int i = 0; i < 15 * kFramesPerSecond && hands.Ring() < 1; ++i) {
        // Being able to fire is not enough to fail here: a gun may have some shells ready while
        // the rest of its magazine is still loading.
        EXPECT_FALSE(gun.CanFire() && gun.Ammunition() == gun.AmmoCapacity) << hands.Ring();
        hands.field.Frame();
    }
    hands.field.Run(0.05f);
    EXPECT_TRUE(gun.CanFire()) << gun.RestReloadTime();
}

// The pauses of a quick burst are too short to be shown by the ring.
TEST_P(FireButton, FillsItsRingCalmly) {
    constexpr int kSeconds = 2;
    Hands hands(GetParam().id);
    hands.Touch(TouchPhase::Began);
    int begins = 0;
    for (int i = 0; i < kSeconds * kFramesPerSecond; ++i) {
        const float before = hands.Ring();
        hands.field.Frame();
        // Each frame in which the ring drops counts as one new beginning; six are allowed in the
        // two seconds.
        begins += hands.Ring() < before;
    }
    EXPECT_LE(begins, kSeconds * 3);
}

// The tank is destroyed with an empty magazine.
TEST_P(FireButton, IsFullAfterARespawn) {
    Hands hands(GetParam().id);
    while (hands.Gun().RestReloadTime() == 0)
        hands.Fire(0.5f, 1 / 60.0f);
    hands.Touch(TouchPhase::Ended);
    // The reload is still running when the tank dies, so without a reset at the respawn the gun
    // and the ring would both carry on with it.
    hands.tank->TankObject()->SetHealth(0, 0);
    hands.tank->Dead(0);
    hands.tank->TankObject()->Restore();
    hands.field.Place(1, {300, 0, 200});
    hands.field.Run(0.05f);
    EXPECT_TRUE(hands.Gun().CanFire());
    EXPECT_EQ(hands.Ring(), 1);
}
