#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Engine {

class Object;

// A finger on a widget. Positions are pixels from the lower left corner of the screen.
struct Pointer {
    int finger = 0;
    Vector2 position{0};
    Vector2 pressPosition{0};
    Vector2 moved{0};   // since the last event of this finger
    Ref<Object> target; // the object of the graphic that it came down on
};

// A component that answers fingers derives from one or more of these. A finger goes to the nearest object,
// from the touched graphic upwards, that has the wanted kind; there, all its components of this kind hear of
// it.
class PressHandler {
public:
    virtual ~PressHandler() = default;
    virtual void OnPointerDown(const Pointer&) {}
    // Also called when a drag has taken the finger away, or when it lifts elsewhere. Of several fingers on a
    // control only the last one to lift counts.
    virtual void OnPointerUp(const Pointer&) {}
};

class ClickHandler {
public:
    virtual ~ClickHandler() = default;
    // The finger went down and up on this object without dragging anything.
    virtual void OnPointerClick(const Pointer&) {}
};

// A drag begins when the finger has moved a little, or with its first movement if DragsAtOnce says so. Of
// several fingers only the newest one drags, except on sticks and pads.
class DragHandler {
public:
    virtual ~DragHandler() = default;
    virtual bool DragsAtOnce() const { return false; }
    virtual void OnDragBegin(const Pointer&) {}
    virtual void OnDrag(const Pointer&) {}
    virtual void OnDragEnd(const Pointer&) {}
};

} // namespace Engine
