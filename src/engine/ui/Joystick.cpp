/*
 * Turns touches, and arrow keys for the stick, into named axes of TouchInput. The stick holds on
 * to one finger from press to release, and Follow() and LetGo() both pass their result through
 * Set(), which also moves the thumb. The pad sends movements instead of a position. In both, a
 * finger of -1 means that nobody touches.
 */
#include "engine/ui/Joystick.h"

#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/TouchInput.h"

namespace Engine {

void Joystick::SetDynamic(bool on) {
    if (dynamic == on) return;
    dynamic = on;
    if (!base) return;
    // The resting place is noted on the way into dynamic mode and restored on the way out.
    if (on)
        home = base->AnchoredPosition();
    else
        base->SetAnchoredPosition(home);
}

void Joystick::OnPointerDown(const Pointer& pointer) {
    // A second finger cannot take over a held stick.
    if (finger >= 0 || pointer.finger == GetWorld().Part<TouchInput>().StickIgnoredFinger()) return;
    finger = pointer.finger;
    // The base has to move before Follow() measures the finger's distance from it.
    if (dynamic && base)
        base->GetObject()->SetLocalPosition(
            {Rectangle::Need(*GetObject()).ScreenToLocal(pointer.pressPosition), base->LocalPosition().z});
    Follow(pointer);
}

void Joystick::OnDrag(const Pointer& pointer) {
    if (pointer.finger == finger) Follow(pointer);
}

void Joystick::OnPointerUp(const Pointer& pointer) {
    if (pointer.finger == finger) LetGo();
}

void Joystick::LetGo() {
    // Also reached on disabling, so the base is sent home only if a finger was down.
    if (dynamic && base && finger >= 0) base->SetAnchoredPosition(home);
    finger = -1;
    Set({0, 0});
}

const Rectangle& Joystick::Base() const { return base ? *base : Rectangle::Need(*GetObject()); }

void Joystick::Follow(const Pointer& pointer) {
    const Rectangle& area = Base();
    const Vector2 way = area.ScreenToLocal(pointer.position) - area.Area().Center();
    const float reach = area.Width() / 2;
    const float length = glm::length(way);
    // Inside the reach the push is proportional, beyond it only the direction counts: with a reach
    // of 50, a distance of 30 gives 0.6 and 100 gives 1.
    Set(reach > 0 && length > 0 ? way / std::max(length, reach) : Vector2(0));
}

void Joystick::Set(const Vector2& axes) {
    TouchInput& input = GetWorld().Part<TouchInput>();
    input.SetAxis(horizontal, axes.x);
    input.SetAxis(vertical, axes.y);
    if (thumb) thumb->SetAnchoredPosition(axes * (base ? base->Width() / 2 : 0));
}

void Joystick::OnFrame() {
    if (!keys || finger >= 0) return;
    const TouchInput& input = GetWorld().Part<TouchInput>();
    const bool types = input.Selected() && input.Selected()->Get<TextInput>();
    const auto axis = [&](Key less, Key more) {
        // Opposite keys held together cancel out.
        return types ? 0.0f : static_cast<float>(input.IsHeld(more)) - static_cast<float>(input.IsHeld(less));
    };
    // Keeps diagonals from being stronger: (1, 1) becomes about (0.71, 0.71).
    Set(Normalized(Vector2(axis(Key::Left, Key::Right), axis(Key::Down, Key::Up))));
}

void TouchPad::OnPointerDown(const Pointer& pointer) {
    // Unlike on the stick, a new finger replaces the one before.
    finger = pointer.finger;
    dragged = false;
    GetWorld().Part<TouchInput>().pad = this;
}

void TouchPad::OnPointerUp(const Pointer& pointer) {
    if (pointer.finger == finger) LetGo();
}

void TouchPad::OnDragBegin(const Pointer& pointer) { dragged = dragged || pointer.finger == finger; }

void TouchPad::OnDrag(const Pointer& pointer) {
    const Ref<Canvas> canvas = Canvas::Of(*GetObject());
    // From pixels to canvas units: 30 pixels at a scale of 1.5 are 20.
    const Vector2 way = pointer.moved / (canvas ? canvas->Scale() : 1);
    TouchInput& input = GetWorld().Part<TouchInput>();
    input.MoveAxis(horizontal, way.x);
    input.MoveAxis(vertical, way.y);
}

void TouchPad::LetGo() {
    finger = -1;
    dragged = false;
}

} // namespace Engine
