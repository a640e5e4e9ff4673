#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

// A stick for the thumb. Its axes are read from TouchInput by their names.
class Joystick : public Component, public PressHandler, public DragHandler {
public:
    // Dynamic: the stick appears where the finger lands in this object's rectangle.
    void SetDynamic(bool on);
    bool IsDynamic() const { return dynamic; }
    // Arrow keys move it too, unless somebody types.
    void SetKeySimulation(bool on) { keys = on; }
    bool IsTouched() const { return finger >= 0; }

    // The area in which the thumb moves: half its width is a full push.
    const Rectangle& Base() const;

    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    bool DragsAtOnce() const override { return true; }
    void OnDrag(const Pointer& pointer) override;

protected:
    void OnCopied() override { finger = -1; }
    void OnFrame() override;
    void OnDisable() override { LetGo(); }

private:
    void Follow(const Pointer& pointer);
    void LetGo();
    void Set(const Vector2& axes);

    std::string horizontal = "JHorizontal", vertical = "JVertical";
    Ref<Rectangle> base, thumb; // the thumb is a child of the base
    bool dynamic = false;
    bool keys = false;
    int finger = -1;
    Vector2 home{0};
};

// An area to swipe on. Its axes tell how far the finger has moved in this frame, in canvas units.
class TouchPad : public Component, public PressHandler, public DragHandler {
public:
    bool IsTouched() const { return finger >= 0; }
    int Finger() const { return finger; } // the one that came down last, or -1
    bool IsDragged() const { return dragged; }

    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void OnDragBegin(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;

protected:
    void OnCopied() override { LetGo(); }
    void OnDisable() override { LetGo(); }

private:
    void LetGo();

    std::string horizontal = "THorizontal", vertical = "TVertical";
    int finger = -1;
    bool dragged = false; // by that finger
};

} // namespace Engine
