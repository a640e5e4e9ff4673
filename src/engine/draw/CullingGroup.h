#pragma once

#include <functional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/draw/Camera.h"

namespace Engine {

// Tells which of some spheres a camera sees, and when that changes.
class CullingGroup {
public:
    struct Sphere {
        Vector3 center{0};
        float radius = 1;
    };

    Ref<Camera> camera; // without one, no sphere is visible
    std::vector<Sphere> spheres;
    std::function<void(int index, bool visible)> changed;

    // Looks anew and tells of the changes. Whoever moves the spheres calls it once a frame.
    void Update();
    // Whether the last update found the sphere visible.
    bool IsVisible(int index) const;

private:
    std::vector<bool> visible;
};

} // namespace Engine
