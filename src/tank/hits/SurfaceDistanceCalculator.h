#pragma once

#include <cmath>

#include "engine/draw/MeshRenderer.h"
#include "engine/scene/Object.h"

namespace Client::Tank {

// Finds the triangle of a mesh that is nearest to a point.
class SurfaceDistanceCalculator {
public:
    struct Result {
        float distanceSquared = 0;
        int triangle = 0;
        Engine::Vector3 normal{0};

        float distance() const { return std::sqrt(distanceSquared); }
    };

    // Keeps the mesh that the renderer has now.
    explicit SurfaceDistanceCalculator(const Engine::MeshRenderer& holder)
        : mesh(holder.mesh),
          transform(holder.GetObject()) {}

    // Point and normal are in the world; zeros for an empty mesh.
    Result GetClosestTriangleAndPoint(const Engine::Vector3& point) const;
    // Point and normal are in the mesh's frame. The distance is only a measure to compare triangles by.
    Result GetTriangleInfoForPoint(const Engine::Vector3& point, int triangle) const;

private:
    Ptr<Engine::Mesh> mesh;
    Engine::Ref<Engine::Object> transform;
};

} // namespace Client::Tank
