#pragma once

#include <vector>

#include "engine/physics/Collider.h"

namespace Engine {

// Triangles, three numbers of "vertices" each. A side is solid where its corners run clockwise; rays pass
// through the other one. A hit tells the number of its triangle in this order. A moving body needs a convex
// mesh: for other bodies and wheels it is its hull then, for rays still its triangles.
class MeshCollider : public Collider {
public:
    const std::vector<Vector3>& Vertices() const { return vertices; }
    const std::vector<int>& Triangles() const { return triangles; }
    bool IsConvex() const { return convex; }
    void SetMesh(std::vector<Vector3> points, std::vector<int> corners, bool isConvex = false);

private:
    void MakeShape(ColliderShape& shape, const Vector3& scale) const override;

    std::vector<Vector3> vertices;
    std::vector<int> triangles;
    bool convex = false;
};

} // namespace Engine
