// A battle in a real window, fought by keys and mouse alone: the X server sends what a player's hands would
// do.

#include <cstdlib>
#include <optional>

#include <SDL.h>
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "battle/cameras/CameraManager.h"
#include "battle/fixture/FiringRange.h"
#include "data/config/ConfigManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/ui/TouchInput.h"
#include "engine/window/Window.h"
#include "fixtures/VirtualScreen.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/TankCameraController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankLockController.h"

using namespace Engine;

namespace {

// Puts the firing range's world into an SDL window on a virtual X screen and plays it by xdotool.
// Do sends the input, then Pass alternates between taking the window's events and running frames;
// Hold, Press and Drag are built on these two. The window is optional because it can't be made
// before the constructor has set the environment.
class WindowBattle : public testing::Test {
protected:
    WindowBattle() {
        range.Place(range.own, 150, 200, 0);
        range.Place(range.enemy, 150, 250, 90);
        // The tank's gun has a single shell, so R would have nothing to refill. It gets a magazine of three.
        range.own->TankObject()->MainWeapon()->ModifyProperty(TankPropertyId::AmmoCapacity,
                                                              {ValueType::Override, 3});
        range.own->ApplyTurretAndGunProperties();
        range.own->FireCtrl()->ResetGun();
        // Both variables have to be set before the window is made, since SDL reads them when it
        // starts its video. The commands run by std::system inherit DISPLAY too, so xdotool
        // reaches the same server.
        setenv("DISPLAY", screen.Display().c_str(), 1);
        setenv("SDL_VIDEODRIVER", "x11", 1);
        range.game.World().Part<Screen>().SetSize(640, 360); // quicker
        window.emplace(range.game.World(), "Test");
        Do("mousemove 640 360", 1);
    }
    ~WindowBattle() override {
        // The window closes while the environment still names its server. Left to the member's own
        // destructor, it would go only after this body.
        window.reset();
        unsetenv("DISPLAY");
        unsetenv("SDL_VIDEODRIVER");
    }

    void Pass(float seconds) {
        // At least one frame runs, even for 0 seconds, and events are taken before each frame so
        // that the frame already sees them.
        for (int left = std::max(1, static_cast<int>(seconds * kFramesPerSecond)); left > 0; --left) {
            window->TakeEvents();
            range.game.Frames();
        }
    }
    // Runs a command of xdotool, then lets so many seconds pass.
    void Do(const std::string& deeds, float seconds = 0.1f) {
        // A failed assertion leaves only this function, not the test that called it.
        ASSERT_EQ(std::system(("xdotool " + deeds).c_str()), 0) << deeds;
        SDL_HasClipboardText(); // once the server answers this, the window has the events
        Pass(seconds);
    }
    void Hold(const std::string& key, float seconds) {
        Do("keydown " + key, seconds);
        Do("keyup " + key);
    }
    void Press(const std::string& key, float seconds = 0.5f) {
        // The key is down for 0.1 seconds, and Hold lets another 0.1 pass after the release, so
        // the default comes to about 0.7 seconds in all.
        Hold(key, 0.1f);
        Pass(seconds);
    }
    // Drags from the middle of the screen.
    void Drag(int right, int down) {
        constexpr int kSteps = 5;
        Do("mousemove 640 360 mousedown 1");
        // The pointer moves in five steps of one frame each, as a jump would give the game a
        // single movement. For 200 to the right it goes to 680, 720, 760, 800 and 840. Multiplying
        // before dividing makes the last step land exactly, also for distances that 5 doesn't
        // divide.
        for (int i = 1; i <= kSteps; ++i)
            Do(fmt::format("mousemove {} {}", 640 + right * i / kSteps, 360 + down * i / kSteps), 0);
        Do("mouseup 1", 0.4f);
    }

    Vector3 Place() const { return range.own->GetObject()->Position(); }
    float Yaw() const { return Camera::Main(range.own->GetWorld())->GetObject()->Euler().y; }

    FiringRange range{2003};
    VirtualScreen screen;
    std::optional<Window> window;
};

} // namespace

TEST_F(WindowBattle, EveryKeyAndTheMouseDoWhatTheReadmeSays) {
    WholeClient& game = range.game;
    const auto fire = range.own->FireCtrl();
    const auto lock = range.own->Get<Client::Tank::TankLockController>();

    // W A S D and the arrows, as he sees it
    const Ref<Object> eye = Camera::Main(game.World())->GetObject();
    // The directions are kept from before the first drive, so turning on the way doesn't change
    // what counts as ahead. The dot product below measures just the part of the movement along the
    // expected direction.
    const Vector3 ahead = eye->Forward(), right = eye->Right();
    for (const auto& [key, way] : {std::pair("w", ahead),
                                   {"Down", -ahead},
                                   {"d", right},
                                   {"Left", -right},
                                   {"Up", ahead},
                                   {"s", -ahead}}) {
        const Vector3 before = Place();
        Hold(key, 3);
        EXPECT_GT(glm::dot(Place() - before, way), 1.5f) << key;
    }
    const auto& input = game.World().Part<TouchInput>();
    // W and the up arrow both stand for Key::Up, which has to stay held until the last of them is
    // released.
    Do("keydown w keydown Up keyup Up");
    EXPECT_TRUE(input.IsHeld(Key::Up)) << "he let go of one of them";
    Do("keyup w");
    EXPECT_FALSE(input.IsHeld(Key::Up));

    // The mouse, until the gun is on the enemy
    const float before = Yaw();
    Drag(200, 0);
    EXPECT_GT(DeltaAngle(before, Yaw()), 5);
    const auto isOnEnemy = [&] {
        return lock->LockTank() && lock->LockTank()->PlayerId() == range.enemy->PlayerId();
    };
    constexpr float kAcross = 7, kUpright = 12; // pixels for a degree
    // Each round measures the angles anew and corrects them, for at most 20 rounds. A turn of 90
    // degrees would need 630 pixels; it is cut to 250, about 36 degrees, and the next rounds do
    // the rest. A positive tilt drags downwards.
    for (int i = 0; i < 20 && !isOnEnemy(); ++i) {
        const Vector3 wanted = ToEuler(LookRotation(range.enemy->Center() - eye->Position())),
                      now = eye->Euler();
        const float turn = DeltaAngle(now.y, wanted.y), tilt = DeltaAngle(now.x, wanted.x);
        Drag(static_cast<int>(std::clamp(kAcross * turn, -250.0f, 250.0f)), 0);
        Drag(0, static_cast<int>(kUpright * tilt));
    }
    ASSERT_TRUE(isOnEnemy());

    Press("q");
    const auto locked = lock->ManualLockTarget();
    EXPECT_TRUE(locked);
    Pass(5);
    // The durability is read after the five seconds, right before the shot, so nothing that
    // happens during the wait can pass for a hit.
    const float whole = range.enemy->Durability();
    Press("space", 2);
    EXPECT_LT(range.enemy->Durability(), whole);
    game.Play("picture Window-fired.png");
    Press("q");
    EXPECT_NE(lock->ManualLockTarget(), locked);

    Press("Shift_L", 2);
    EXPECT_TRUE(range.own->CameraController()->IsSniper());
    game.Play("picture Window-sniper.png");
    Press("Shift_L", 2);
    EXPECT_FALSE(range.own->CameraController()->IsSniper());

    Do("keydown Tab");
    EXPECT_TRUE(game.Sees("score"));
    Do("keyup Tab");
    EXPECT_FALSE(game.Sees("score"));

    // The shot above left the magazine of three incomplete, so R has something to refill. The 12
    // seconds after the check leave time for the reload before the skills are tried.
    Press("r", 0.2f);
    EXPECT_FALSE(fire->MainWeapon->Is_Loaded);
    Pass(12);

    std::vector<std::int32_t> released;
    NotificationCenter::DefaultCenter().AddObserver(
        this, "RefreshSkillIcon", NotificatonHandlerN([&](NotificationArgs& args) {
            released.push_back(args.at(0).As<Ptr<Pb::ReleasedSkill>>()->skill_id());
        }));
    for (const char* const key : {"1", "2", "3", "3"}) // the third one chooses a shell first
        Press(key, 1);
    EXPECT_THAT(released, testing::ElementsAre(200301, 200302, 200303));
    // The handler holds a reference to the local list, so it has to be gone before the test
    // returns.
    NotificationCenter::DefaultCenter().RemoveObserver(this);
}
