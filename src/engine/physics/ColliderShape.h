#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/physics/Bullet.h"
#include "engine/physics/Collider.h"

class btBvhTriangleMeshShape;
class btStridingMeshInterface;
struct btDbvtNode;
struct btTriangleInfoMap;

namespace Engine {

// The triangles of a mesh collider, world scale included.
struct TriangleSet {
    TriangleSet();
    ~TriangleSet();
    std::vector<btVector3> vertices;
    std::vector<int> corners;
    std::unique_ptr<btStridingMeshInterface> access;
    std::unique_ptr<btTriangleInfoMap> edges; // for meshes that bodies slide over
    std::unique_ptr<btBvhTriangleMeshShape> tree;
};

// What rays and solver know of one collider.
struct ColliderShape {
    explicit ColliderShape(Collider& owner) : owner(owner) {}

    Collider& owner;
    Object* object = nullptr; // the owner's, also while it is being destroyed
    std::uint64_t number = 0; // in the order in which colliders were switched on

    // Set by MakeShape. A mesh that isn't convex has no shape besides its triangles.
    std::unique_ptr<btCollisionShape> solid;
    std::unique_ptr<TriangleSet> triangles;
    Vector3 scale{1};     // for which they were made
    bool outdated = true; // the fields have changed since
    bool lost = false;    // its object's pose isn't finite

    btTransform pose = btTransform::getIdentity();

    // The place in the space of rays.
    btDbvtNode* leaf = nullptr;
    int leafLayer = -1;
    int staleLayer = -1; // the layer whose "stale" holds it, and its place there
    std::size_t stalePlace = 0;

    // The part in the solver: scenery and triggers are obstacles there, the rest belongs to a body.
    std::unique_ptr<btCollisionObject> obstacle;
    Body* body = nullptr;
    bool solverStale = false;
    std::size_t solverPlace = 0;

    bool IsMade() const { return solid || triangles; }
    btCollisionShape* Shape() const;
};

} // namespace Engine
