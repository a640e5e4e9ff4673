/*
 * Scans all triangles of a mesh, one by one, and keeps the one with the smallest measure. The
 * search runs in the mesh's frame; only the winner's normal is turned into the world.
 */
#include "tank/hits/SurfaceDistanceCalculator.h"

#include <limits>

namespace Client::Tank {

namespace {
constexpr float kInfinity = std::numeric_limits<float>::infinity();
}

SurfaceDistanceCalculator::Result
SurfaceDistanceCalculator::GetClosestTriangleAndPoint(const Engine::Vector3& point) const {
    // Converted once, before the loop, because the vertices are in the mesh's frame.
    const Engine::Vector3 local = transform->ToLocalPoint(point);
    Result best{.distanceSquared = kInfinity};
    for (int i = 0; i < mesh->TriangleCount(); ++i) {
        const Result one = GetTriangleInfoForPoint(local, i);
        // Strictly less, so of equal triangles the one with the lowest index stays.
        if (one.distanceSquared < best.distanceSquared) best = one;
    }
    // Still infinite when there was no triangle, or none with a usable measure.
    if (best.distanceSquared == kInfinity) return {};
    best.normal = transform->ToWorldDirection(best.normal);
    return best;
}

SurfaceDistanceCalculator::Result
SurfaceDistanceCalculator::GetTriangleInfoForPoint(const Engine::Vector3& point, int triangle) const {
    if (triangle >= mesh->TriangleCount()) return {kInfinity, triangle};
    const auto corner = [&](int i) { return mesh->vertices[mesh->triangles[triangle * 3 + i]]; };
    const Engine::Vector3 a = corner(0), toPlane = a - point;
    const Engine::Vector3 normal =
        glm::cross(Engine::Normalized(corner(1) - a), Engine::Normalized(corner(2) - a));
    const Engine::Vector3 way = glm::dot(toPlane, normal) * toPlane;
    const float squared = glm::dot(way, way);
    // NaN becomes infinity, so such a triangle can never win.
    return {std::isnan(squared) ? kInfinity : squared, triangle, normal};
}

} // namespace Client::Tank
