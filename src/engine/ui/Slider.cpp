/*
 * Turns a pointer's place along the track into a value between two ends, and moves the fill and
 * the handle to match. Press and drag both go through Follow, which hands its clamped share of the
 * range to SetValue. SetValue redraws before it raises the event, so handlers find the slider in
 * its new state.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

void Slider::SetValue(float newValue) {
    newValue = newValue > lowest ? std::min(newValue, highest) : lowest;
    if (whole) newValue = std::round(newValue);
    if (value == newValue) return;
    value = newValue;
    Show();
    changed.Raise(*this, value);
}

void Slider::SetEnds(float low, float high) {
    lowest = low;
    highest = std::max(low, high);
    SetValue(value);
    // SetValue returns early if the value still fits, though its share may have changed: 5 is half
    // of 0 to 10 but a quarter of 0 to 20.
    Show();
}

void Slider::OnPointerDown(const Pointer& pointer) {
    Control::OnPointerDown(pointer);
    Follow(pointer);
}

void Slider::OnDrag(const Pointer& pointer) { Follow(pointer); }

void Slider::Follow(const Pointer& pointer) {
    if (!IsUsable() || display) return;
    const Rectangle* place = Rectangle::Of(*GetObject());
    // The track is what the handle moves in, which may be narrower than the whole control.
    if (handle)
        if (const Ref<Object> track = handle->GetObject()->Parent()) place = Rectangle::Of(*track);
    if (!place || place->Width() <= 0) return;
    const Rect area = place->Area();
    const float share = (place->ScreenToLocal(pointer.position).x - area.x) / area.width;
    SetValue(lowest + (highest - lowest) * std::clamp(share, 0.0f, 1.0f));
}

void Slider::Show() {
    const float share = highest > lowest ? (value - lowest) / (highest - lowest) : 0;
    if (fill) fill->SetAnchors({0, fill->AnchorMin().y}, {share, fill->AnchorMax().y});
    if (handle) handle->SetAnchors({share, handle->AnchorMin().y}, {share, handle->AnchorMax().y});
}

} // namespace Engine
