#pragma once

#include "engine/draw/Mesh.h"
#include "engine/physics/Collider.h"

namespace Engine {

// A shape made of triangles. They are solid on the side from which their corners run clockwise; rays pass
// through the other. A hit tells the number of its triangle in the mesh. Later changes of the mesh don't
// count. A moving body needs a convex one: bodies and wheels then meet its hull, rays still its triangles.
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
