/*
 * Blends evenly between the two keys around a moment, and holds the first and last colour outside
 * them.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

// A colour for each moment from 0 to 1. Without keys it is white.
struct Gradient {
    struct Key {
        float time;
        Color color;
    };
    // The binary search in At needs this order.
    std::vector<Key> keys; // by time

    Gradient() = default;
    Gradient(std::initializer_list<Key> keys) : keys(keys) {}
    explicit Gradient(const Color& color) : keys{{0, color}} {}

    Color At(float time) const {
        if (keys.empty()) return {};
        // The first key later than time, so the divisor below is above 0 even if keys share a
        // time. Between keys at 0.2 and 0.6, time 0.3 gives share 0.25.
        const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
        if (next == keys.begin()) return keys.front().color;
        if (next == keys.end()) return keys.back().color;
        const Key &from = next[-1], &to = *next;
        const float share = (time - from.time) / (to.time - from.time);
        const auto mix = [&](float a, float b) { return a + (b - a) * share; };
        return {mix(from.color.r, to.color.r), mix(from.color.g, to.color.g), mix(from.color.b, to.color.b),
                mix(from.color.a, to.color.a)};
    }
};

} // namespace Engine
