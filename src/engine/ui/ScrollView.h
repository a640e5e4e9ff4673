#pragma once

#include <cmath>

#include "engine/core/Math.h"
#include "engine/ui/Event.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

// Shows a part of a larger content, which a finger moves. The content can be pulled past its ends and comes
// back when it is let go.
class ScrollView : public Component, public DragHandler, public PressHandler {
public:
    Event moved; // Vector2: the normalised position. Raised once a frame, whoever moved the content.

    Ref<Rectangle> Content() const { return content; }
    void SetContent(Ref<Rectangle> value);
    void SetDirections(bool newHorizontal, bool newVertical);
    bool IsHorizontal() const { return horizontal; }
    bool IsVertical() const { return vertical; }

    // x: 0 is the left end, 1 the right one; y: 1 is the top, 0 the bottom. Beyond them while the content is
    // pulled past an end. Content shorter than the view rests at the left and the top.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(const Vector2& value);
    float HorizontalPosition() const { return NormalizedPosition().x; }
    float VerticalPosition() const { return NormalizedPosition().y; }
    void SetHorizontalPosition(float value);
    void SetVerticalPosition(float value);
    void StopMovement() { speed = rolling = {0, 0}; }
    // Whether the content was thrown and is still so fast that nobody can aim at anything on it.
    bool IsGliding() const {
        constexpr float kFast = 500; // units a second
        return !dragging && std::hypot(speed.x, speed.y) > kFast;
    }
    // Scrolls by the notches of a mouse wheel, towards the end when they are negative: up and down, or
    // sideways if there is nothing more above or below. False when all is in sight.
    bool Roll(float notches);

    void OnPointerDown(const Pointer& pointer) override;
    void OnDragBegin(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnd(const Pointer& pointer) override;

protected:
    void OnCopied() override { Rest(); }
    // A hidden view isn't told when its finger lifts.
    void OnDisable() override {
        if (dragging) Rest();
    }
    void OnLateFrame() override;

private:
    void Rest() {
        dragging = false;
        StopMovement();
    }
    // How far the content's left and upper edges lie beyond the view's: 0 at the start, growing as the
    // content moves left and up.
    Vector2 Offset() const;
    void SetOffset(const Vector2& value);
    void JumpTo(const Vector2& offset);
    Vector2 Hidden() const; // what doesn't fit into the view; below 0 when there is room left
    Vector2 BeyondEnds(const Vector2& offset) const;
    Vector2 Mask() const { return {horizontal, vertical}; }

    Ref<Rectangle> content;
    bool horizontal = true, vertical = true;
    bool elastic = true; // else it stops at its ends
    bool inertia = true;

    bool dragging = false;
    Vector2 grabbed{0}, dragStart{0};
    Vector2 speed{0};
    Vector2 rolling{0}; // how far the mouse wheel has yet to scroll
    Vector2 lastOffset{0};
    Vector2 jumped{0}; // how far code has moved the content since the last frame
    bool watched = false;
};

} // namespace Engine
