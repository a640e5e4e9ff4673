#include "engine/ui/Control.h"

#include "engine/scene/Object.h"
#include "engine/ui/ClickSound.h"
#include "engine/ui/Graphic.h"

namespace Engine {

void Control::SetUsable(bool on) {
    usable = on;
    Shade();
}

void Control::OnPointerDown(const Pointer&) {
    pressed = true;
    Shade();
}

void Control::OnPointerUp(const Pointer&) {
    pressed = false;
    Shade();
}

void Control::OnEnable() { Shade(); }

// A control that vanishes under a finger is no longer pressed.
void Control::OnDisable() {
    pressed = false;
    Shade();
}

void Control::Shade() {
    if (IsDestroyed()) return; // the picture is destroyed too
    constexpr float kPressed = 0.75f, kUseless = 0.5f;
    const Ref<Object> object = GetObject(); // none while it is being destroyed
    if (const Ref<Graphic> picture = object ? object->Get<Graphic>() : nullptr)
        picture->SetShade(!usable ? kUseless : pressed ? kPressed : 1);
}

void Button::OnPointerDown(const Pointer& pointer) {
    Control::OnPointerDown(pointer);
    if (IsUsable()) down.Raise(*this, pointer);
}

void Button::OnPointerUp(const Pointer& pointer) {
    const bool isHeld = IsPressed(); // false when the button has vanished meanwhile
    Control::OnPointerUp(pointer);
    if (isHeld && IsUsable()) up.Raise(*this, pointer);
}

void Button::OnPointerClick(const Pointer& pointer) {
    if (!IsUsable()) return;
    ClickSound::PlayFor(*this);
    click.Raise(*this, pointer);
}

} // namespace Engine
