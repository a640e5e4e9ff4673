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
    if (on)
        home = base->AnchoredPosition();
    else
        base->SetAnchoredPosition(home);
}

void Joystick::OnPointerDown(const Pointer& pointer) {
    if (finger >= 0 || pointer.finger == GetWorld().Part<TouchInput>().StickIgnoredFinger()) return;
    finger = pointer.finger;
    if (dynamic && base)
        base->GetObject()->SetLocalPosition(
            {Rectangle::Need(*GetObject()).ScreenToLocal(pointer.position), base->LocalPosition().z});
    Follow(pointer);
}

void Joystick::OnDrag(const Pointer& pointer) {
    if (pointer.finger == finger) Follow(pointer);
}

void Joystick::OnPointerUp(const Pointer& pointer) {
    if (pointer.finger != finger) return;
    finger = -1;
    if (dynamic && base) base->SetAnchoredPosition(home);
    Set({0, 0});
}

const Rectangle& Joystick::Base() const { return base ? *base : Rectangle::Need(*GetObject()); }

void Joystick::Follow(const Pointer& pointer) {
    const Rectangle& area = Base();
    const Vector2 way = area.ScreenToLocal(pointer.position) - area.Area().Center();
    const float reach = area.Width() / 2;
    const float length = glm::length(way);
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
        return types ? 0.0f : static_cast<float>(input.IsHeld(more)) - static_cast<float>(input.IsHeld(less));
    };
    Set(Normalized(Vector2(axis(Key::Left, Key::Right), axis(Key::Down, Key::Up))));
}

void Joystick::OnDisable() {
    finger = -1;
    Set({0, 0});
}

void TouchPad::OnPointerDown(const Pointer&) {
    touched = true;
    GetWorld().Part<TouchInput>().pad = this;
}

void TouchPad::OnDrag(const Pointer& pointer) {
    const Ref<Canvas> canvas = Canvas::Of(*GetObject());
    const Vector2 way = pointer.moved / (canvas ? canvas->Scale() : 1);
    TouchInput& input = GetWorld().Part<TouchInput>();
    input.MoveAxis(horizontal, way.x);
    input.MoveAxis(vertical, way.y);
}

void TouchPad::OnDisable() { touched = dragged = false; }

} // namespace Engine
