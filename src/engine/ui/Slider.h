#pragma once

#include "engine/ui/Control.h"

namespace Engine {

class Rectangle;

// A value between two ends, set by dragging.
class Slider : public Control, public DragHandler {
public:
    Event changed; // float

    float GetValue() const { return value; }
    // Kept between the ends; not-a-number is the lower one. Raises "changed" when the value is a new one.
    void SetValue(float newValue);
    float Lowest() const { return lowest; }
    float Highest() const { return highest; }
    void SetEnds(float low, float high);

    void OnPointerDown(const Pointer& pointer) override;
    bool DragsAtOnce() const override { return true; }
    void OnDrag(const Pointer& pointer) override;

protected:
    void OnCreate() override { Show(); }

private:
    void Follow(const Pointer& pointer);
    void Show();

    float value = 0, lowest = 0, highest = 1;
    bool whole = false;   // whole numbers only
    bool display = false; // only code moves it
    // Children of one track: the fill reaches from its left end to the value, the handle stands there.
    Ref<Rectangle> fill, handle;
};

} // namespace Engine
