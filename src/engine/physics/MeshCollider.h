#pragma once

#include "engine/draw/Mesh.h"
#include "engine/physics/Collider.h"

namespace Engine {

// Solid where the corners of a triangle run clockwise; rays pass through its other side. A hit tells the
// number of its triangle in the mesh. Later changes of the mesh don't count. A moving body needs a convex
// one: for other bodies and wheels it is its hull then, for rays still its triangles.
class MeshCollider : public Collider {
public:
    const Ptr<Mesh>& GetMesh() const { return mesh; }
    void SetMesh(Ptr<Mesh> triangles, bool isConvex = false);

private:
    void MakeShape(ColliderShape& shape, const Vector3& scale) const override;

    Ptr<Mesh> mesh;
    bool convex = false;
};

} // namespace Engine
