#pragma once

#include <vector>

#include "engine/draw/Renderer.h"

namespace Engine {

// A band through points that always faces the camera.
class LineRenderer : public Renderer {
public:
    std::vector<Vector3> points;
    bool worldSpace = true; // false: points are in the object's frame
    bool loop = false;      // the last point is joined to the first
    float startWidth = 0.1f, endWidth = 0.1f;
    Color startColor, endColor;

    void Draw(View& view) override;
};

} // namespace Engine
