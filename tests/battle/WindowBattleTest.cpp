// A battle in a real window, fought by keys and mouse alone: the X server sends what a player's hands would do.

#include <cstdlib>
#include <optional>

#include <fmt/format.h>

#include "battle/cameras/CameraManager.h"
#include "battle/fixture/FiringRange.h"
#include "engine/draw/Camera.h"
#include "engine/window/Window.h"
#include "fixtures/VirtualScreen.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/TankCameraController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankLockController.h"

using namespace Engine;

namespace {

class WindowBattle : public testing::Test {
protected:
    WindowBattle() {
        range.Place(range.own, 150, 200, 0);
        range.Place(range.enemy, 150, 250, 90);
        setenv("DISPLAY", screen.Display().c_str(), 1);
        setenv("SDL_VIDEODRIVER", "x11", 1);
        window.emplace(range.game.World(), "Test");
        Do("mousemove 640 300", 1);
    }
    ~WindowBattle() override {
        window.reset();
        unsetenv("DISPLAY");
        unsetenv("SDL_VIDEODRIVER");
    }

    void Pass(float seconds) {
        for (int left = std::max(1, static_cast<int>(seconds * kFramesPerSecond)); left > 0; --left) {
            window->TakeEvents();
            range.game.Frames();
        }
    }
    // In the words of xdotool; then so many seconds go by.
    void Do(const std::string& deeds, float seconds = 0.1f) {
        ASSERT_EQ(std::system(("xdotool " + deeds).c_str()), 0) << deeds;
        Pass(seconds);
    }
    void Hold(const std::string& key, float seconds) {
        Do("keydown " + key, seconds);
        Do("keyup " + key);
    }
    void Press(const std::string& key, float seconds = 0.5f) {
        Hold(key, 0.1f);
        Pass(seconds);
    }
    // Across the middle of the screen.
    void Drag(int right, int down) {
        Do("mousemove 640 300 mousedown 1");
        for (int i = 0; i < 10; ++i)
            Do(fmt::format("mousemove_relative -- {} {}", right / 10, down / 10), 0);
        Do("mouseup 1", 0.5f);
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

    // W A S D and the arrows
    const Vector3 ahead = range.own->GetObject()->Forward();
    const auto way = [&, last = Place()]() mutable {
        return glm::dot(Place() - std::exchange(last, Place()), ahead);
    };
    Hold("w", 2);
    EXPECT_GT(way(), 4);
    Hold("Down", 3);
    EXPECT_LT(way(), -2);
    for (const auto& [key, side] : {std::pair("d", 1), {"a", -1}, {"Right", 1}, {"Left", -1}}) {
        const float before = range.own->GetObject()->Euler().y;
        Hold(key, 1.5f);
        EXPECT_GT(side * DeltaAngle(before, range.own->GetObject()->Euler().y), 5) << key;
    }

    // The mouse, until the gun is on the enemy
    const float before = Yaw();
    Drag(200, 0);
    EXPECT_GT(DeltaAngle(before, Yaw()), 5);
    for (int i = 0; i < 40 && !lock->LockTank(); ++i) {
        const Vector3 to = range.enemy->Center() - Camera::Main(game.World())->GetObject()->Position();
        Drag(DeltaAngle(Yaw(), ToEuler(LookRotation(to)).y) > 0 ? 20 : -20, 0);
    }
    ASSERT_TRUE(lock->LockTank());

    Press("q");
    EXPECT_EQ(lock->ManualLockTarget(), range.enemy);
    Pass(5);
    const float whole = range.enemy->Durability();
    Press("space", 2);
    EXPECT_LT(range.enemy->Durability(), whole);
    game.Play("picture Window-fired.png");
    Press("q");
    EXPECT_FALSE(lock->ManualLockTarget());

    Press("Shift_L", 2);
    EXPECT_TRUE(range.own->CameraController()->IsSniper());
    game.Play("picture Window-sniper.png");
    Press("Shift_L", 2);
    EXPECT_FALSE(range.own->CameraController()->IsSniper());

    Press("Tab");
    EXPECT_TRUE(game.Sees("BattleField"));
    Press("Tab");
    EXPECT_FALSE(game.Sees("BattleField"));
}
