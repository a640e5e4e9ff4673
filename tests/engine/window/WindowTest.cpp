/*
 * Feeds made-up SDL events to a window and checks what the world's input, screen and device say
 * afterwards. The shared fixture opens the window on SDL's offscreen driver, so no display is
 * needed. Push() only queues an event; Frame() has the window take the queued events and then
 * steps the world, so a test sees an effect after the next Frame(). The test of a refused window
 * goes without the fixture, because it needs an environment without any display.
 */
#include "engine/window/Window.h"

#include <cstdlib>

#include <SDL.h>

#include "engine/device/Device.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/DriverName.h"

using namespace Engine;

namespace {

// A window on a display that nobody sees.
class WindowEvents : public testing::Test {
protected:
    WindowEvents() {
        // SDL reads the variable when its video part starts, so it has to be set before the window
        // is made.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        world.Part<Screen>().SetSize(640, 360);
        window = std::make_unique<Window>(world, "Test");
        window->TakeEvents(); // the events of its opening
    }

    static void Push(Uint32 type, const std::function<void(SDL_Event&)>& fill) {
        // Zeroed, so that fields which a test doesn't fill, such as the window's number, are 0 and
        // not chance values.
        SDL_Event event{};
        event.type = type;
        fill(event);
        SDL_PushEvent(&event);
    }
    void Frame() {
        window->TakeEvents();
        world.Step();
    }

    // The world comes first because the input is a part of it and the window is made with it.
    // Destruction runs the other way, so the window goes before its world.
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
    // SDL counts y from the top and the input from the bottom: 90 in a window 360 high becomes 360
    // - 90 = 270.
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
    // SDL's ids are mapped to small numbers: 70 becomes 0 and 90 becomes 1. When 70 is lifted, 0
    // is free again and goes to 110, while 90 stays 1 although it is now the older finger.
    finger(SDL_FINGERDOWN, 70);
    finger(SDL_FINGERDOWN, 90);
    Frame();
    finger(SDL_FINGERUP, 70);
    Frame();
    // The moving finger and the new one arrive in the same frame, so mixed-up numbers would show
    // as a wrong phase below.
    finger(SDL_FINGERMOTION, 90);
    finger(SDL_FINGERDOWN, 110);
    Frame();
    ASSERT_TRUE(input.Find(0));
    EXPECT_EQ(input.Find(0)->phase, TouchPhase::Began);
    ASSERT_TRUE(input.Find(1));
    EXPECT_NE(input.Find(1)->phase, TouchPhase::Began);
}

TEST_F(WindowEvents, KeysActOncePressedAndSteerWhileHeld) {
    const auto key = [](Uint32 type, SDL_Scancode place, bool repeated = false) {
        Push(type, [&](SDL_Event& event) {
            event.key.keysym = {.scancode = place, .sym = SDL_GetKeyFromScancode(place)};
            event.key.repeat = repeated;
        });
    };
    key(SDL_KEYDOWN, SDL_SCANCODE_ESCAPE);
    key(SDL_KEYDOWN, SDL_SCANCODE_A);
    Frame();
    EXPECT_TRUE(input.WentDown(Key::Back));
    EXPECT_TRUE(input.IsHeld(Key::Left));
    // A steers, so it counts as held and not as a single press. Escape is the opposite case and
    // acts in the frame in which it goes down.
    EXPECT_FALSE(input.WentDown(Key::Left));
    // The repeats that a keyboard sends for a held key must not act as new presses.
    key(SDL_KEYDOWN, SDL_SCANCODE_ESCAPE, true);
    key(SDL_KEYUP, SDL_SCANCODE_A);
    Frame();
    EXPECT_FALSE(input.WentDown(Key::Back));
    EXPECT_FALSE(input.IsHeld(Key::Left));
}

TEST_F(WindowEvents, PlayersFindTheKeysOnEveryKeyboard) {
    // Pairs a key's place with the letter that it writes. In the rows without Control the place
    // decides: the key at W steers up even if it writes z. With Control the written letter
    // decides, so a French a marks all, though it lies at the place of Q. A Cyrillic letter
    // matches no shortcut, and there the place decides again.
    const struct {
        const char* what;
        SDL_Keysym key;
        Key expected;
    } keys[] = {
        {"French: the place of W writes a z", {SDL_SCANCODE_W, SDLK_z}, Key::Up},
        {"French: the place of Q writes an a", {SDL_SCANCODE_Q, SDLK_a}, Key::Q},
        {"French: digits need Shift", {SDL_SCANCODE_2, SDLK_UNKNOWN}, Key::Digit2},
        {"Russian: the place of A", {SDL_SCANCODE_A, SDL_Keycode(0x444)}, Key::Left},
        {"French: Control and the letter a", {SDL_SCANCODE_Q, SDLK_a, KMOD_LCTRL}, Key::MarkAll},
        {"Russian: Control and the place of C", {SDL_SCANCODE_C, SDL_Keycode(0x441), KMOD_LCTRL}, Key::Copy},
    };
    for (const auto& [what, key, expected] : keys) {
        // Each key is released as well, or it would still be held when the next row is checked.
        for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
            Push(type, [&](SDL_Event& event) { event.key.keysym = key; });
            Frame();
            // Steering keys report being held and the others a press, so either answer will do.
            if (type == SDL_KEYDOWN) EXPECT_TRUE(input.IsHeld(expected) || input.WentDown(expected)) << what;
        }
    }
}

// No button release is pushed here, so only the window event can end the touch. Without that, a
// finger would stay down for good when the release goes to another window.
TEST_F(WindowEvents, AnotherWindowOrSizeEndsWhatTheMouseHeld) {
    for (const auto what : {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_SIZE_CHANGED}) {
        Push(SDL_MOUSEBUTTONDOWN, Press);
        Frame();
        EXPECT_EQ(input.Touches().size(), 1u);
        Push(SDL_WINDOWEVENT, [&](SDL_Event& event) { event.window.event = what; });
        Frame();
        // The first frame still lists the touch as it ends; by the second it has to be gone.
        Frame();
        EXPECT_TRUE(input.Touches().empty()) << what;
    }
}

TEST_F(WindowEvents, TheScreenMayGoDarkUnlessItIsKeptOn) {
    // SDL turns the screen saver off by default, so this shows that opening the window has allowed
    // it again.
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    Device device;
    device.KeepScreenOn(true);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    device.KeepScreenOn(false);
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
}

// The quality of the first start follows from it.
TEST_F(WindowEvents, AGraphicsCardHasMemory) {
    EXPECT_EQ(Device().GraphicsMegabytes(), 0) << "it draws in software";
    // The old window closes first and the name is set before the new one opens, so the new window
    // starts out with the card.
    window.reset();
    const DriverName card("A graphics card");
    window = std::make_unique<Window>(world, "Test");
    EXPECT_GT(Device().GraphicsMegabytes(), 0);
    window.reset();
    EXPECT_EQ(Device().GraphicsMegabytes(), 0) << "no window, no card";
}

TEST(Window, IsRefusedWhereNobodyWouldSeeIt) {
    const char* const variables[] = {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"};
    std::map<std::string, std::string> before;
    for (const char* const variable : variables) {
        // Only variables that were set are remembered. The rest stay unset at the end, since an
        // empty value isn't the same as none.
        if (const char* const value = std::getenv(variable)) before[variable] = value;
        unsetenv(variable);
    }
    World world;
    EXPECT_THAT([&] { const Window window(world, "Test"); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("there is no display")));
    for (const auto& [variable, value] : before)
        setenv(variable.c_str(), value.c_str(), 1);
}

TEST_F(WindowEvents, TheScreenFollowsTheWindowUntilItIsClosed) {
    // The new size reaches the Screen by way of an SDL event, so it counts only after the next
    // frame.
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 800, 450);
    Frame();
    EXPECT_EQ(world.Part<Screen>().Width(), 800);
    EXPECT_TRUE(window->TakeEvents());
    Push(SDL_QUIT, [](SDL_Event&) {});
    // TakeEvents() returns false once it has met the request to quit, and true until then.
    EXPECT_FALSE(window->TakeEvents());
}

TEST_F(WindowEvents, TheWheelAndTheRightButtonArrive) {
    const auto right = [](SDL_Event& event) { event.button.button = SDL_BUTTON_RIGHT; };
    Push(SDL_MOUSEWHEEL, [](SDL_Event& event) { event.wheel.y = 1; });
    Push(SDL_MOUSEBUTTONDOWN, right);
    Frame();
    // The wheel and the pressed right button make two touches in the same frame.
    EXPECT_EQ(input.Touches().size(), 2u);
    EXPECT_FALSE(input.WentUp(Key::SecondaryButton));
    Push(SDL_MOUSEBUTTONUP, right);
    Frame();
    EXPECT_TRUE(input.WentUp(Key::SecondaryButton));
    // A release is reported for one frame only, so a further frame has to clear it.
    Frame();
    EXPECT_FALSE(input.WentUp(Key::SecondaryButton));
}
