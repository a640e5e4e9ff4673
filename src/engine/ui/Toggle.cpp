/*
 * Flips a flag at each click while the control is usable, shows the object for the new state, and
 * then raises the event.
 */
#include "engine/ui/Toggle.h"

#include "engine/scene/Object.h"
#include "engine/ui/ClickSound.h"

namespace Engine {

void Toggle::SetOn(bool value) {
    if (on == value) return;
    on = value;
    Show();
    changed.Raise(*this, on);
}

void Toggle::OnPointerClick(const Pointer&) {
    if (!IsUsable()) return;
    ClickSound::PlayFor(*this);
    SetOn(!on);
}

void Toggle::Show() {
    if (mark) mark->SetActive(on);
    if (offMark) offMark->SetActive(!on);
}

} // namespace Engine
