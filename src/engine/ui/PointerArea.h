#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Event.h"
#include "engine/ui/Pointer.h"

namespace Engine {

// Raises an event for everything that a finger does on it. The events give the finger as a Pointer.
class PointerArea : public Component, public PressHandler, public ClickHandler, public DragHandler {
public:
    Event down, up, click, dragBegin, drag, dragEnd;

    void OnPointerDown(const Pointer& pointer) override { down.Raise(*this, pointer); }
    void OnPointerUp(const Pointer& pointer) override { up.Raise(*this, pointer); }
    void OnPointerClick(const Pointer& pointer) override { click.Raise(*this, pointer); }
    void OnDragBegin(const Pointer& pointer) override { dragBegin.Raise(*this, pointer); }
    void OnDrag(const Pointer& pointer) override { drag.Raise(*this, pointer); }
    void OnDragEnd(const Pointer& pointer) override { dragEnd.Raise(*this, pointer); }
};

} // namespace Engine
