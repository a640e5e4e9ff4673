#pragma once

#include "engine/core/Math.h"

namespace Engine {

// How a camera looks at the world, free of the scene: what Camera computes its points and pictures with.
struct Lens {
    Vector3 position{0};
    Quaternion rotation = kNoRotation;
    bool orthographic = false;
    float fieldOfView = 60; // vertical, in degrees
    float halfHeight = 5;   // of an orthographic view
    float near = 0.3f, far = 1000;
    Vector2 corner{0}, size{1}; // the part of the screen it fills, in pixels from the lower left corner

    float Focus() const; // pixels that a unit covers; with perspective, at distance 1
    // In pixels from the lower left corner of the screen; z is the depth along the view, negative behind it.
    Vector3 ToScreen(const Vector3& world) const;
    Vector3 ToWorld(const Vector3& screen) const;
    // The way from the picture's middle to the point, 1 at its edges. What lies behind is far beyond them, on
    // its own side.
    Vector2 WayTo(const Vector3& world) const;
    // Whether any part of a sphere may be in the picture, its centre given as the camera sees it: x right, y
    // up, z forward.
    bool Holds(const Vector3& center, float radius) const;
};

} // namespace Engine
