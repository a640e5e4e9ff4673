#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/scene/World.h"
#include "engine/ui/Pointer.h"

namespace Engine {

class Graphic;
class Shortcut;
class TextInput;
class TouchPad;

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

// What a window, a phone or a test reports of a finger. A mouse is finger 0.
struct TouchEvent {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position{0}; // pixels from the lower left corner of the screen
    // The time of a touch by hand. Scripts leave it out, as they never click twice by mistake.
    std::optional<double> seconds = std::nullopt;
};

// A finger on the screen in this frame. One that ended is still listed in the frame of its end.
struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position{0};
    Vector2 moved{0}; // since the last frame
};

// clang-format off
enum class Key {
    Back, Enter, Backspace, Delete, Left, Right, Up, Down, Home, End, SecondaryButton,
    // Keys that the left hand reaches from W, A, S and D, which steer as the arrows do.
    Space, Tab, Shift, Control, Q, E, R, T, F, G, Z, X, C, V, Digit1, Digit2, Digit3, Digit4,
    // Control with A, C, X and V, for texts.
    MarkAll, Copy, Cut, Paste
};
// clang-format on

// Fingers, keys and what they do to the widgets. Events wait for the touch stage of the next frame, so that
// scripts see the same touches during a whole frame.
class TouchInput : public WorldPart {
public:
    explicit TouchInput(World& world);

    // --- for windows and tests ---
    void Send(const TouchEvent& event) { events.push_back({event, {}, {}}); }
    void SendKey(Key key, bool withShift = false) { events.push_back({{}, key, {}, withShift}); }
    void HoldKey(Key key, bool down); // steers, and presses the control whose Shortcut the key is
    // Scrolls what lies under the mouse. Where there is nothing to scroll, the wheel becomes a pinch of two
    // fingers that no widget feels: a turn towards the player moves them together, a turn away from him
    // apart.
    void SendWheel(float notches, const Vector2& pixel);
    void SendText(std::string_view typed) { events.push_back({{}, {}, std::string(typed)}); }

    // --- for scripts ---
    const std::vector<Touch>& Touches() const { return touches; }
    const Touch* Find(int finger) const;
    // The pointer is the mouse, or the finger that came down last, until it lifts: another one may rest on a
    // stick.
    bool IsPointerDown() const { return primary >= 0; }
    bool PointerWentDown() const { return pointerWentDown; } // in this frame
    bool PointerWentUp() const { return pointerWentUp; }
    const Vector2& PointerPosition() const { return pointerPosition; }
    bool WentDown(Key key) const; // in this frame
    bool WentUp(Key key) const;
    bool IsHeld(Key key) const { return held.contains(key); }
    // Off: further fingers are ignored while one is down.
    void SetMultiTouch(bool on) { multiTouch = on; }

    // The time between the last two taps; very long unless both were by hand and in the same place. After a
    // short one the player can't have read what has just come up below his finger.
    double SecondsBetweenTaps() const { return sinceTap; }

    // Whether the pointer is on a touch pad.
    bool IsPadTouched() const;
    bool IsPadDragged() const;
    // No stick takes this finger until it lifts, as it turns the camera; -1 for none.
    void SetStickIgnoredFinger(int finger) { stickIgnoredFinger = finger; }
    int StickIgnoredFinger() const { return stickIgnoredFinger; }

    // The control that was pressed last; none after a press elsewhere.
    Ref<Object> Selected() const { return selected; }
    // The selected control if it is a text field in sight, which takes what is typed.
    Ref<TextInput> Field() const;
    void Select(Ref<Object> object);

    // A stick's axis lies between -1 and 1, and is exactly 0 while nobody moves it. Unknown names read 0.
    float Axis(std::string_view name) const;
    void SetAxis(std::string_view name, float value);
    // Adds to an axis that goes back to 0 before the touches of the next frame.
    void MoveAxis(std::string_view name, float way);

private:
    friend class Shortcut;
    friend class TouchPad;
    struct Pending {
        TouchEvent touch;
        std::optional<Key> key;
        std::string text;
        bool withShift = false;
    };
    // A finger with the objects that it acts on.
    struct Press {
        Pointer pointer;
        Ref<Object> pressed, clickable, dragged;
        bool dragging = false;
    };
    struct Click {
        double seconds;
        Vector2 position{0};
        Ref<Object> clicked;
    };

    static constexpr double kLongAgo = 1000;

    void Dispatch();
    // False when the event has to wait for the next frame.
    bool Take(const TouchEvent& event);
    void TakeHold(Key key, bool down);
    void Pinch();
    void Begin(const TouchEvent& event);
    void Move(Press& press, const Vector2& position);
    void End(Press& press, const TouchEvent& event);
    bool IsNear(const Vector2& a, const Vector2& b) const;
    bool IsSecondClick(const TouchEvent& event, const Ref<Object>& clickable) const;

    World& world;
    std::vector<Pending> events;
    std::vector<Touch> touches;
    std::map<int, Press> presses;
    std::optional<Click> lastClick, lastTap; // by hand, not by a script
    double sinceTap = kLongAgo;
    std::vector<std::pair<Key, bool>> holds; // keys that went down or up and wait for the next frame
    std::vector<Key> keys, released;
    std::vector<Ref<Shortcut>> shortcuts;
    float wheel = 0; // notches that have yet to become a pinch
    Ref<TouchPad> pad;
    int stickIgnoredFinger = -1;
    std::set<Key> held;
    std::map<std::string, float, std::less<>> axes;
    std::set<std::string, std::less<>> passing; // axes that go back to 0
    Ref<Object> selected;
    int primary = -1;
    bool pointerWentDown = false, pointerWentUp = false;
    Vector2 pointerPosition{0};
    bool multiTouch = true;
};

} // namespace Engine
