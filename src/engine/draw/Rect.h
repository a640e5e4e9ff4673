#pragma once

#include "engine/core/Math.h"

namespace Engine {

// A flat rectangle with y up: x and y are its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vector2 Corner() const { return {x, y}; }
    Vector2 Size() const { return {width, height}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    bool IsEmpty() const { return !(width > 0 && height > 0); }
    bool Contains(const Vector2& p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Top(); }
    bool operator==(const Rect&) const = default;
};

// Whole pixels of a picture, from its upper left corner.
struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;
};

} // namespace Engine
