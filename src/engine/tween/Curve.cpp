/*
 * Turns a time into a value by cubic Hermite interpolation between keys, and a share of a tween's
 * way into an eased share by closed formulas. Both are pure functions without state.
 */
#include "engine/tween/Curve.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Engine {

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    const float start = keys.front().time, length = keys.back().time - start;
    if (loops && length > 0) {
        time = start + std::fmod(time - start, length);
        // fmod keeps the sign of its first argument: with keys from 1 to 3, time 0 gives 1 - 1 = 0
        // and is lifted to 2.
        if (time < start) time += length;
    }
    if (!(time > start)) return keys.front().value;
    // The first key later than time, so span is above 0 even where keys share a time.
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.end()) return keys.back().value;

    const Key &a = *(next - 1), &b = *next;
    // Tangents are per second but t is a share of the span, hence their factor span.
    const float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.out + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * span * b.in;
}

float Eased(Ease ease, float t) {
    constexpr float kHalfTurn = std::numbers::pi_v<float>;
    const float rest = 1 - t;
    switch (ease) {
    case Ease::Linear: return t;
    case Ease::InQuad: return t * t;
    case Ease::OutQuad: return 1 - rest * rest;
    case Ease::InOutQuad: return t < 0.5f ? 2 * t * t : 1 - 2 * rest * rest;
    case Ease::InSine: return 1 - std::cos(t * kHalfTurn / 2);
    case Ease::OutSine: return std::sin(t * kHalfTurn / 2);
    case Ease::InOutSine: return (1 - std::cos(t * kHalfTurn)) / 2;
    case Ease::OutCubic: return 1 - rest * rest * rest;
    case Ease::OutBack: {
        constexpr float kOver = 1.70158f; // passes the end by a tenth and comes back
        // Peaks at about 1.1 near t = 0.58.
        return 1 - rest * rest * ((kOver + 1) * rest - kOver);
    }
    }
    return t;
}

} // namespace Engine
