/*
 * Scrolls a content rectangle by an offset that is measured anew from where the content stands, so
 * moves made by other code are noticed. A drag sets the offset directly, whereas the wheel and a
 * throw only leave a distance or a speed behind, which OnLateFrame turns into movement frame by
 * frame. OnLateFrame also measures the finger's speed, brings the content back from beyond its
 * ends and raises the event.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/World.h"

namespace Engine {

void ScrollView::SetContent(Ref<Rectangle> value) {
    content = std::move(value);
    // The next frame then takes the new content's offset as its starting point, so the exchange
    // itself doesn't pass for a movement.
    watched = false;
}

void ScrollView::SetDirections(bool newHorizontal, bool newVertical) {
    horizontal = newHorizontal;
    vertical = newVertical;
}

// --- Where the content stands ---

Vector2 ScrollView::Offset() const {
    const Rect view = Rectangle::Need(*GetObject()).Area(), inner = content->Area();
    const Vector2 place(content->LocalPosition());
    // Compares the content's local position with the view's area directly, so the content's parent
    // must share the view's coordinates. A content top at 150 and a view top at 100 give y = 50.
    return {view.x - (place.x + inner.x), place.y + inner.Top() - view.Top()};
}

void ScrollView::SetOffset(const Vector2& value) {
    const Vector2 change = value - Offset();
    if (change != Vector2(0))
        content->SetAnchoredPosition(content->AnchoredPosition() + Vector2(-change.x, change.y));
}

Vector2 ScrollView::Hidden() const { return content->Size() - Rectangle::Need(*GetObject()).Size(); }

Vector2 ScrollView::NormalizedPosition() const {
    if (!content) return {0, 1};
    // Content 500 high in a view 200 high hides 300; an offset of 75 is a share of 0.25 and thus a
    // vertical position of 0.75.
    const Vector2 offset = Offset(), hidden = Hidden(), view = Rectangle::Need(*GetObject()).Size();
    Vector2 share(0);
    for (int axis = 0; axis < 2; ++axis) {
        // Content that is too short to be scrolled can still be pulled.
        const float range = hidden[axis] > 0.01f ? hidden[axis] : std::max(view[axis], 1.0f);
        share[axis] = offset[axis] / range;
    }
    return {share.x, 1 - share.y};
}

void ScrollView::SetNormalizedPosition(const Vector2& value) {
    SetHorizontalPosition(value.x);
    SetVerticalPosition(value.y);
}

void ScrollView::SetHorizontalPosition(float value) {
    if (!content) return;
    // For content that fits into the view the range is 0, so every value leads to the start.
    JumpTo({value * std::max(Hidden().x, 0.0f), Offset().y});
    speed.x = 0;
}

void ScrollView::SetVerticalPosition(float value) {
    if (!content) return;
    JumpTo({Offset().x, (1 - value) * std::max(Hidden().y, 0.0f)});
    speed.y = 0;
}

// A finger that holds the content goes on from the new place. The jump doesn't count as a throw.
void ScrollView::JumpTo(const Vector2& offset) {
    const Vector2 before = Offset();
    SetOffset(offset);
    const Vector2 way = Offset() - before;
    dragStart += way;
    jumped += way;
}

// How far the offset lies outside: negative before the start, positive behind the end, 0 between them.
Vector2 ScrollView::BeyondEnds(const Vector2& offset) const {
    // With 300 hidden, an offset of 320 gives 20 and one of -10 gives -10. A direction that is
    // switched off gives 0, so it is never pulled back.
    return (offset - glm::clamp(offset, Vector2(0), glm::max(Hidden(), Vector2(0)))) * Mask();
}

// --- Fingers and wheels ---

void ScrollView::OnPointerDown(const Pointer&) { StopMovement(); }

bool ScrollView::Roll(float notches) {
    constexpr float kNotch = 200;
    if (!content) return false;
    const Vector2 hidden = Hidden() * Mask();
    const int axis = hidden.y > 1 ? 1 : 0;
    if (hidden[axis] <= 1) return false;
    speed = {0, 0};
    // Adds to what is still to be rolled, so quick notches sum up: -2 notches add 400 towards the
    // end. OnLateFrame does the moving.
    rolling[axis] -= notches * kNotch;
    return true;
}

void ScrollView::OnDragBegin(const Pointer& pointer) {
    if (!content) return;
    dragging = true;
    // Kept in the view's coordinates, as the content's own would move along with the finger.
    grabbed = Rectangle::Need(*GetObject()).ScreenToLocal(pointer.position);
    dragStart = Offset();
    StopMovement();
}

void ScrollView::OnDrag(const Pointer& pointer) {
    if (!dragging || !content) return;
    const Rectangle& place = Rectangle::Need(*GetObject());
    const Vector2 way = place.ScreenToLocal(pointer.position) - grabbed;
    // Reckoned from the start of the drag, not from the last event, so the resistance below isn't
    // applied to an offset that already contains it.
    Vector2 offset = dragStart + Vector2(-way.x, way.y) * Mask();
    const Vector2 beyond = BeyondEnds(offset);
    offset -= beyond;
    if (elastic) // the farther, the harder it is to pull
        for (int axis = 0; axis < 2; ++axis) {
            const float view = std::max(place.Size()[axis], 1.0f);
            const float pull = std::abs(beyond[axis]);
            // In a view of 200, a pull of 100 past the end shows as 200 * 100 / 500 = 40. However
            // far the finger goes, it stays below the view's size.
            offset[axis] += std::copysign(view * pull / (pull + 2 * view), beyond[axis]);
        }
    SetOffset(offset);
}

// The speed measured during the drag is kept, and OnLateFrame carries on with it.
void ScrollView::OnDragEnd(const Pointer&) { dragging = false; }

// --- Every frame ---

void ScrollView::OnLateFrame() {
    if (!content) return;
    const float seconds = std::max(GetWorld().FrameSeconds(), 1e-4f);
    Vector2 offset = Offset();
    if (!watched) lastOffset = offset;
    if (dragging) {
        // Moves made by code are taken out: 60 units in 0.02 seconds, 40 of them jumped, count as
        // 1000 a second. Only a fifth of that enters the speed in such a frame, and a finger that
        // rests lets the speed fade.
        speed = glm::mix(speed, (offset - lastOffset - jumped) / seconds, std::min(1.0f, seconds * 10));
    } else if (rolling != Vector2(0)) {
        constexpr float kSwiftness = 15;
        // In a frame of 0.02 seconds, 0.3 of the remaining way is covered: 120 of 400. The last
        // bit under one unit goes in one step, or the rolling would never reach zero.
        const Vector2 way =
            glm::length(rolling) < 1 ? rolling : rolling * std::min(1.0f, seconds * kSwiftness);
        rolling -= way;
        offset += way;
        const Vector2 beyond = BeyondEnds(offset);
        if (beyond != Vector2(0)) rolling = {0, 0};
        offset -= beyond;
        SetOffset(offset);
    } else {
        const Vector2 beyond = BeyondEnds(offset);
        for (int axis = 0; axis < 2; ++axis) {
            if (std::abs(beyond[axis]) > 0.5f) {
                offset[axis] =
                    SmoothDamp(offset[axis], offset[axis] - beyond[axis], speed[axis], 0.1f, seconds);
            } else if (beyond[axis] != 0) {
                // The last half unit is taken at once, so that the way back comes to an end.
                offset[axis] -= beyond[axis];
                speed[axis] = 0;
            } else if (inertia && std::abs(speed[axis]) > 1) {
                constexpr float kSlowing = 0.135f; // what is left of the speed after a second
                // The power makes the slowing independent of the frame rate: after half a second
                // about 0.37 of the speed is left, however many frames that took.
                speed[axis] *= std::pow(kSlowing, seconds);
                offset[axis] += speed[axis] * seconds;
                if (!elastic) offset[axis] -= BeyondEnds(offset)[axis];
            } else {
                speed[axis] = 0;
            }
        }
        if (offset != Offset()) SetOffset(offset);
    }
    const bool changed = glm::distance(offset, lastOffset) > 0.01f;
    // The state is brought up to date before the event is raised: if a handler scrolls the view,
    // its jump stays recorded for the next frame.
    lastOffset = offset;
    jumped = {0, 0};
    watched = true;
    if (changed) moved.Raise(*this, NormalizedPosition());
}

} // namespace Engine
