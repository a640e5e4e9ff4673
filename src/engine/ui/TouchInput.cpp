#include "engine/ui/TouchInput.h"

#include <algorithm>
#include <cmath>

#include "engine/core/EngineLog.h"
#include "engine/core/Text.h"
#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Shortcut.h"
#include "engine/ui/TextInput.h"

namespace Engine {

namespace {

// Numbers that stand for no real finger: the two of the mouse wheel's pinch, and one for each key.
constexpr int kRestingFinger = 100, kPinchingFinger = 101;
constexpr int kFirstKeyFinger = 200;

// The nearest object, from here upwards, with a running component of this kind.
template <class Handler>
Ref<Object> Nearest(Ref<Object> from) {
    for (Object* object = from.Get(); object; object = object->Parent().Get())
        for (const auto& component : object->Components())
            if (component->IsRunning() && dynamic_cast<Handler*>(component.get())) return object;
    return nullptr;
}

template <class Handler, class Call>
void Tell(const Ref<Object>& object, Call call) {
    if (!object) return;
    for (const Ref<Component>& component : object->GetAll<Component>()) {
        auto* handler = dynamic_cast<Handler*>(component.Get());
        if (!handler || !component->IsRunning()) continue;
        try {
            call(*handler);
        } catch (const std::exception& error) {
            EngineLog::Error("Touch on {0} ({1}): {2}", object ? object->Path() : "a destroyed object",
                             component ? TypeName(typeid(*handler)) : "", error.what());
        }
    }
}

// --- Several fingers on one object; `presses` has what each one holds

// Only the last finger to lift lets a control go. But a key still raises the "up" of a button that others
// hold: so Space fires while the mouse rests on the fire button.
void LetGo(const auto& presses, const auto& press) {
    const Ref<Object> object = press.pressed;
    const bool isHeld =
        object && object->Get<Control>() && std::ranges::any_of(presses, [&](const auto& each) {
            return &each.second != &press && each.second.pressed == object;
        });
    if (!isHeld) return Tell<PressHandler>(object, [&](PressHandler& h) { h.OnPointerUp(press.pointer); });
    const Ref<Button> button = object->Get<Button>();
    if (press.pointer.finger >= kFirstKeyFinger && button && button->IsPressed() && button->IsUsable())
        button->up.Raise(*button, press.pointer);
}

// Only the newest finger drags an object. But a stick keeps its first finger, and a pad feels them all.
bool Leads(const std::vector<Touch>& touches, const auto& presses, const auto& press) {
    const Ref<Object> object = press.dragged;
    if (!object || object->Get<Joystick>() || object->Get<TouchPad>()) return true;
    const auto own = std::ranges::find(touches, press.pointer.finger, &Touch::finger);
    return std::none_of(own, touches.end(), [&](const Touch& touch) {
        const auto other = presses.find(touch.finger);
        return other != presses.end() && &other->second != &press && other->second.dragging &&
               other->second.dragged == object;
    });
}

// A stick also takes a finger that came down in its place before the stick appeared, or while another finger
// was on it.
void GiveToStick(World& world, auto& press) {
    const Ref<Object> held = press.pressed;
    const Ref<Canvas> canvas = held ? Canvas::Of(*held) : nullptr; // some panels only switch off their canvas
    if (canvas && canvas->IsRunning() && held->IsActiveInScene()) {
        const Ref<Joystick> stick = held->Get<Joystick>();
        if (held->Get<Control>() || (stick && stick->IsTouched())) return;
    }
    const Ref<Graphic> there = world.Part<Interface>().Hit(press.pointer.pressPosition);
    const Ref<Object> object = Nearest<PressHandler>(there ? there->GetObject() : nullptr);
    const Ref<Joystick> stick = object ? object->Get<Joystick>() : nullptr;
    if (!stick || stick->IsTouched()) return;
    const auto before = press;
    press.pressed = press.dragged = object;
    press.clickable = nullptr;
    press.dragging = true;
    if (before.pressed != object) {
        Tell<PressHandler>(before.pressed, [&](PressHandler& h) { h.OnPointerUp(before.pointer); });
        if (before.dragging)
            Tell<DragHandler>(before.dragged, [&](DragHandler& h) { h.OnDragEnd(before.pointer); });
    }
    Tell<PressHandler>(object, [&](PressHandler& h) { h.OnPointerDown(before.pointer); });
}

} // namespace

TouchInput::TouchInput(World& world) : world(world) {
    world.Hooks().dispatchTouches = [this] { Dispatch(); };
}

const Touch* TouchInput::Find(int finger) const {
    const auto found = std::ranges::find(touches, finger, &Touch::finger);
    return found == touches.end() ? nullptr : &*found;
}

bool TouchInput::WentDown(Key key) const { return std::ranges::find(keys, key) != keys.end(); }

bool TouchInput::WentUp(Key key) const { return std::ranges::find(released, key) != released.end(); }

void TouchInput::SendWheel(float notches, const Vector2& pixel) {
    const Ref<Graphic> below = world.Part<Interface>().Hit(pixel);
    for (Object* object = below ? below->GetObject().Get() : nullptr; object; object = object->Parent().Get())
        if (const Ref<ScrollView> view = object->Get<ScrollView>(); view && view->Roll(notches)) return;
    wheel += notches;
}

void TouchInput::HoldKey(Key key, bool down) {
    if (down ? held.insert(key).second : held.erase(key) > 0) holds.emplace_back(key, down);
}

bool TouchInput::IsPadTouched() const { return pad && IsPointerDown() && pad->Finger() == primary; }

bool TouchInput::IsPadDragged() const { return IsPadTouched() && pad->IsDragged(); }

void TouchInput::Select(Ref<Object> object) {
    if (selected == object) return;
    const Ref<Object> before = std::exchange(selected, std::move(object));
    if (before)
        if (const Ref<TextInput> field = before->Get<TextInput>()) field->FinishEditing();
}

Ref<TextInput> TouchInput::Field() const {
    const Ref<TextInput> field = selected ? selected->Get<TextInput>() : nullptr;
    return field && field->IsRunning() ? field : nullptr;
}

float TouchInput::Axis(std::string_view name) const {
    const auto found = axes.find(name);
    return found == axes.end() ? 0 : found->second;
}

void TouchInput::SetAxis(std::string_view name, float value) {
    if (!name.empty()) axes.insert_or_assign(std::string(name), value);
}

void TouchInput::MoveAxis(std::string_view name, float way) {
    SetAxis(name, Axis(name) + way);
    passing.emplace(name);
}

// --- A frame's events ---

void TouchInput::Dispatch() {
    std::erase_if(touches, [this](const Touch& t) {
        const bool isOver = t.phase == TouchPhase::Ended || t.phase == TouchPhase::Cancelled;
        if (isOver && t.finger == stickIgnoredFinger) stickIgnoredFinger = -1;
        return isOver;
    });
    for (Touch& touch : touches) {
        touch.phase = TouchPhase::Stationary;
        touch.moved = {0, 0};
    }
    for (const std::string& name : std::exchange(passing, {}))
        axes.erase(name);
    keys.clear();
    released.clear();
    pointerWentDown = pointerWentUp = false;

    std::vector<Pending> waiting;
    for (Pending& event : std::exchange(events, {})) {
        if (event.key) {
            keys.push_back(*event.key);
            if (const Ref<TextInput> field = Field()) field->Type(*event.key, event.withShift);
        } else if (!event.text.empty()) {
            if (const Ref<TextInput> field = Field()) field->Type(event.text);
        } else {
            const bool blocked = std::ranges::any_of(waiting, [&](const Pending& other) {
                return !other.key && other.text.empty() && other.touch.finger == event.touch.finger;
            });
            if (blocked || !Take(event.touch)) waiting.push_back(std::move(event));
        }
    }
    events.insert(events.begin(), waiting.begin(), waiting.end());
    for (const auto& [key, down] : std::exchange(holds, {}))
        TakeHold(key, down);
    for (auto& [finger, press] : presses)
        if (finger < kFirstKeyFinger && finger != stickIgnoredFinger) GiveToStick(world, press);
    Pinch();
}

// The key's finger isn't among the touches: cameras would take it for a swipe, or for half a pinch.
void TouchInput::TakeHold(Key key, bool down) {
    const int finger = kFirstKeyFinger + static_cast<int>(key);
    if (!down) {
        released.push_back(key);
        if (auto press = presses.extract(finger)) End(press.mapped(), {.phase = TouchPhase::Ended});
        for (const Ref<Shortcut>& shortcut : std::vector(shortcuts))
            if (shortcut && shortcut->key == key) shortcut->LetGo();
        return;
    }
    if (Field() || (!multiTouch && !presses.empty())) return;
    for (const Ref<Shortcut>& shortcut : std::vector(shortcuts)) {
        const Rectangle* const area =
            shortcut && shortcut->key == key ? Rectangle::Of(*shortcut->GetObject()) : nullptr;
        if (!area) continue;
        const Vector2 middle = area->LocalToScreen(area->Area().Center());
        const Ref<Graphic> topmost = world.Part<Interface>().Hit(middle);
        if (!topmost || !topmost->GetObject()->IsChildOf(*shortcut->GetObject())) continue;
        if (!shortcut->Hold()) Begin({finger, TouchPhase::Began, middle});
        return;
    }
}

// Turns the wheel into two fingers that come down, pinch for as long as the wheel turns, and lift. The first
// one rests, since a camera would take its movement for a swipe; both are to the right of the area where
// thumbs drive.
void TouchInput::Pinch() {
    constexpr float kApart = 0.3f, kNotch = 0.05f; // shares of the screen's width
    const Vector2 screen = world.Part<Interface>().ScreenSize();
    const auto resting = std::ranges::find(touches, kRestingFinger, &Touch::finger);
    if (resting == touches.end()) {
        if (!touches.empty()) wheel = 0;
        if (wheel == 0) return;
        touches.push_back({kRestingFinger, TouchPhase::Began, screen * Vector2(0.45f, 0.6f)});
        touches.push_back({kPinchingFinger, TouchPhase::Began, screen * Vector2(0.45f + kApart, 0.6f)});
        return;
    }
    Touch& pinching = *std::next(resting);
    // Where a finger would run out of room, the pinch ends and a new one takes the rest.
    const float apart = (pinching.position.x - resting->position.x) / screen.x;
    const float notches = std::clamp(wheel, (kNotch - apart) / kNotch, (0.5f - apart) / kNotch);
    wheel -= notches;
    if (std::abs(notches) < 0.01f) {
        resting->phase = pinching.phase = TouchPhase::Ended;
        return;
    }
    pinching.phase = TouchPhase::Moved;
    pinching.moved.x = notches * kNotch * screen.x;
    pinching.position += pinching.moved;
}

// A script that looks once a frame must see both the beginning and the end of a short tap.
bool TouchInput::Take(const TouchEvent& event) {
    const auto known = std::ranges::find(touches, event.finger, &Touch::finger);
    if (event.phase == TouchPhase::Began) {
        if (known != touches.end()) {
            if (known->phase == TouchPhase::Ended || known->phase == TouchPhase::Cancelled) return false;
            return true; // it is down already
        }
        if (!multiTouch && !touches.empty()) return true;
        touches.push_back({event.finger, TouchPhase::Began, event.position, {0, 0}});
        primary = event.finger;
        pointerWentDown = true;
        pointerPosition = event.position;
        Begin(event);
        return true;
    }
    if (known == touches.end()) return true;
    const bool ends = event.phase == TouchPhase::Ended || event.phase == TouchPhase::Cancelled;
    if (ends && known->phase == TouchPhase::Began) return false;

    known->moved += event.position - known->position;
    known->position = event.position;
    if (ends)
        known->phase = event.phase;
    else if (known->phase != TouchPhase::Began && known->moved != Vector2(0))
        known->phase = TouchPhase::Moved;
    if (event.finger == primary) {
        pointerPosition = event.position;
        if (ends) {
            primary = -1;
            pointerWentUp = true;
        }
    }
    const auto press = presses.find(event.finger);
    if (press == presses.end()) return true;
    Move(press->second, event.position);
    if (ends) {
        Press last = std::move(press->second);
        presses.erase(press);
        End(last, event);
    }
    return true;
}

// --- One finger ---

void TouchInput::Begin(const TouchEvent& event) {
    const Ref<Graphic> graphic = world.Part<Interface>().Hit(event.position);
    const Ref<Object> target = graphic ? graphic->GetObject() : nullptr;
    Press press;
    press.pointer = {event.finger, event.position, event.position, {0, 0}, target};
    press.pressed = Nearest<PressHandler>(target);
    press.clickable = Nearest<ClickHandler>(target);
    sinceTap = event.seconds && lastTap && IsNear(event.position, lastTap->position)
                   ? *event.seconds - lastTap->seconds
                   : kLongAgo;
    if (event.seconds) lastTap = {*event.seconds, event.position, nullptr};
    if (IsSecondClick(event, press.clickable)) return;
    press.dragged = Nearest<DragHandler>(target);
    Select(Nearest<Control>(target));
    // Fingers that were on the control when it vanished no longer hold it.
    if (const Ref<Control> control = press.pressed ? press.pressed->Get<Control>() : nullptr;
        control && !control->IsPressed())
        for (auto& [finger, other] : presses)
            if (other.pressed == press.pressed) other.pressed = nullptr;

    // A finger on a button also stops the gliding list around it. A player meant no more than that, so his
    // touch doesn't click the button; that of a script does.
    if (const Ref<ScrollView> list = press.dragged ? press.dragged->Get<ScrollView>() : nullptr) {
        if (event.seconds && list->IsGliding()) press.clickable = nullptr;
        list->StopMovement();
    }

    const Press known = presses[event.finger] = press;
    Tell<PressHandler>(known.pressed, [&](PressHandler& h) { h.OnPointerDown(known.pointer); });
}

void TouchInput::Move(Press& press, const Vector2& position) {
    press.pointer.moved = position - press.pointer.position;
    press.pointer.position = position;
    if (press.pointer.moved == Vector2(0) || !press.dragged) return;
    if (!press.dragging) {
        const float still = world.Part<Interface>().ScreenSize().y / 100;
        bool atOnce = false;
        Tell<DragHandler>(press.dragged, [&](DragHandler& h) { atOnce = atOnce || h.DragsAtOnce(); });
        if (!atOnce && glm::distance(position, press.pointer.pressPosition) < still) return;
        press.dragging = true;
        // A list that begins to move takes the finger away from the button in it.
        if (press.pressed != press.dragged) {
            LetGo(presses, press);
            press.pressed = nullptr;
        }
        if (press.clickable != press.dragged) press.clickable = nullptr;
        if (Leads(touches, presses, press))
            Tell<DragHandler>(press.dragged, [&](DragHandler& h) { h.OnDragBegin(press.pointer); });
    }
    if (Leads(touches, presses, press))
        Tell<DragHandler>(press.dragged, [&](DragHandler& h) { h.OnDrag(press.pointer); });
}

// Whether the points are so near that they may be two taps in one place.
bool TouchInput::IsNear(const Vector2& a, const Vector2& b) const {
    constexpr float kNear = 0.05f; // of the screen's height
    return glm::distance(a, b) < world.Part<Interface>().ScreenSize().y * kNear;
}

// Whether this is the second click of a double click and would hit what the first one has opened, uncovered
// or moved: it isn't meant for that. A neighbour can be clicked while the first button is still in its place
// and no other panel has come up.
bool TouchInput::IsSecondClick(const TouchEvent& event, const Ref<Object>& clickable) const {
    constexpr double kSeconds = 0.4;
    if (!lastClick || !event.seconds || *event.seconds - lastClick->seconds >= kSeconds ||
        !IsNear(event.position, lastClick->position) || clickable == lastClick->clicked)
        return false;
    const Ref<Graphic> there = world.Part<Interface>().Hit(lastClick->position);
    const Ref<Object> first = Nearest<ClickHandler>(there ? there->GetObject() : nullptr);
    return !first || first != lastClick->clicked ||
           (clickable && Canvas::Of(*clickable) != Canvas::Of(*first));
}

void TouchInput::End(Press& press, const TouchEvent& event) {
    const Ref<Graphic> below = world.Part<Interface>().Hit(press.pointer.position);
    const bool clicked = event.phase == TouchPhase::Ended && press.clickable &&
                         press.clickable == Nearest<ClickHandler>(below ? below->GetObject() : nullptr);
    LetGo(presses, press);
    if (clicked && event.seconds) lastClick = {*event.seconds, press.pointer.position, press.clickable};
    if (clicked)
        Tell<ClickHandler>(press.clickable, [&](ClickHandler& h) { h.OnPointerClick(press.pointer); });
    if (!press.dragging || !Leads(touches, presses, press)) return;
    Tell<DragHandler>(press.dragged, [&](DragHandler& h) { h.OnDragEnd(press.pointer); });
    for (const auto& [finger, other] : presses)
        if (other.dragging && other.dragged == press.dragged && Leads(touches, presses, other))
            return Tell<DragHandler>(other.dragged, [&](DragHandler& h) { h.OnDragBegin(other.pointer); });
}

} // namespace Engine
