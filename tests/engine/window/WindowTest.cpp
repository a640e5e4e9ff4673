#include "engine/window/Window.h"

#include <cstdlib>

#include <SDL.h>

#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/TouchInput.h"

using namespace Engine;

namespace {

// A window on a display that nobody sees.
class WindowEvents : public testing::Test {
protected:
    WindowEvents() {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        world.Part<Screen>().SetSize(640, 360);
        window = std::make_unique<Window>(world, "Test");
        window->TakeEvents(); // those of its opening
    }

    static void Push(Uint32 type, const std::function<void(SDL_Event&)>& fill) {
        SDL_Event event{};
        event.type = type;
        fill(event);
        SDL_PushEvent(&event);
    }
    void Frame() {
        window->TakeEvents();
        world.Step();
    }

    World world;
    TouchInput& input = world.Part<TouchInput>();
    std::unique_ptr<Window> window;
};

void Press(SDL_Event& event) {
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = 160;
    event.button.y = 90;
}

} // namespace

TEST_F(WindowEvents, TheMouseIsTheFirstFinger) {
    Push(SDL_MOUSEMOTION, [](SDL_Event& event) { event.motion.x = 5; });
    Frame();
    EXPECT_TRUE(input.Touches().empty()) << "without a pressed button it touches nothing";
    Push(SDL_MOUSEBUTTONDOWN, Press);
    Frame();
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].finger, 0);
    EXPECT_LT(glm::distance(input.PointerPosition(), Vector2(160, 270)), 1);
    Push(SDL_MOUSEBUTTONUP, Press);
    Frame();
    EXPECT_TRUE(input.PointerWentUp());
}

TEST_F(WindowEvents, FingersKeepTheirNumbers) {
    const auto finger = [](Uint32 type, SDL_FingerID id) {
        Push(type, [&](SDL_Event& event) {
            event.tfinger.fingerId = id;
            event.tfinger.x = event.tfinger.y = 0.5f;
        });
    };
    finger(SDL_FINGERDOWN, 70);
    finger(SDL_FINGERDOWN, 90);
    Frame();
    finger(SDL_FINGERUP, 70);
    Frame();
    finger(SDL_FINGERMOTION, 90);
    finger(SDL_FINGERDOWN, 110);
    Frame();
    ASSERT_TRUE(input.Find(0));
    EXPECT_EQ(input.Find(0)->phase, TouchPhase::Began);
    ASSERT_TRUE(input.Find(1));
    EXPECT_NE(input.Find(1)->phase, TouchPhase::Began);
}

TEST_F(WindowEvents, KeysActOncePressedAndSteerWhileHeld) {
    const auto key = [](Uint32 type, SDL_Keycode code, bool repeated = false) {
        Push(type, [&](SDL_Event& event) {
            event.key.keysym.sym = code;
            event.key.repeat = repeated;
        });
    };
    key(SDL_KEYDOWN, SDLK_ESCAPE);
    key(SDL_KEYDOWN, SDLK_a);
    Frame();
    EXPECT_TRUE(input.WentDown(Key::Back));
    EXPECT_TRUE(input.IsHeld(Key::Left));
    EXPECT_FALSE(input.WentDown(Key::Left));
    key(SDL_KEYDOWN, SDLK_ESCAPE, true);
    key(SDL_KEYUP, SDLK_a);
    Frame();
    EXPECT_FALSE(input.WentDown(Key::Back));
    EXPECT_FALSE(input.IsHeld(Key::Left));
}

TEST_F(WindowEvents, TheScreenFollowsTheWindowUntilItIsClosed) {
    Push(SDL_WINDOWEVENT, [](SDL_Event& event) {
        event.window.event = SDL_WINDOWEVENT_SIZE_CHANGED;
        event.window.data1 = 800;
        event.window.data2 = 450;
    });
    Frame();
    EXPECT_EQ(world.Part<Screen>().Width(), 800);
    EXPECT_TRUE(window->TakeEvents());
    Push(SDL_QUIT, [](SDL_Event&) {});
    EXPECT_FALSE(window->TakeEvents());
}

TEST_F(WindowEvents, TheWheelAndTheRightButtonArrive) {
    const auto right = [](SDL_Event& event) { event.button.button = SDL_BUTTON_RIGHT; };
    Push(SDL_MOUSEWHEEL, [](SDL_Event& event) { event.wheel.y = 1; });
    Push(SDL_MOUSEBUTTONDOWN, right);
    Frame();
    EXPECT_EQ(input.Touches().size(), 2u);
    EXPECT_FALSE(input.WentUp(Key::SecondaryButton));
    Push(SDL_MOUSEBUTTONUP, right);
    Frame();
    EXPECT_TRUE(input.WentUp(Key::SecondaryButton));
    Frame();
    EXPECT_FALSE(input.WentUp(Key::SecondaryButton));
}
