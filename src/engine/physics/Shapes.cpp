// The kinds of colliders: their fields, and the shapes made of them.

#include <cmath>
#include <stdexcept>

#include <BulletCollision/CollisionShapes/btTriangleInfoMap.h>

#include "engine/core/Format.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/CapsuleCollider.h"
#include "engine/physics/ColliderShape.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/SphereCollider.h"

namespace Engine {

namespace {

// Throws for a length that isn't above 0 or isn't finite.
void RequireLength(const char* name, float length) {
    // Written as a negation so that not-a-number, which fails every comparison, is refused too.
    if (!(length > 0 && std::isfinite(length)))
        throw std::invalid_argument(Format("the {0} is {1}", name, length));
}

} // namespace

// Both are defined here, where btTriangleInfoMap is a complete type, as deleting the edges needs
// it.
TriangleSet::TriangleSet() = default;
TriangleSet::~TriangleSet() = default;

// A convex mesh has both a hull and triangles. The hull wins, as a body takes no shape without a
// solid. Null while neither is made.
btCollisionShape* ColliderShape::Shape() const {
    return solid ? solid.get() : triangles ? triangles->tree.get() : nullptr;
}

void BoxCollider::SetSize(const Vector3& edges) {
    size = edges;
    ShapeChanged();
}

void BoxCollider::MakeShape(ColliderShape& shape, const Vector3& scale) const {
    for (int axis = 0; axis < 3; ++axis)
        RequireLength("size", size[axis]);
    // Bullet takes half the edges, and a mirrored object must not make them negative.
    const Vector3 grown = glm::abs(scale), half = size * grown * 0.5f;
    if (bow <= 0) {
        shape.solid = std::make_unique<btBoxShape>(ToBullet(half));
        return;
    }
    // The cap keeps z at the sides from falling below 0, where front and back would cross.
    const float depth = std::min(bow * grown.z, half.z);
    auto hull = std::make_unique<btConvexHullShape>();
    // Nine slices from side to side give 36 points, with front and back curved like an ellipse.
    // With half.z 1 and depth 0.5, z is 1 in the middle, about 0.75 at share 0.87 and 0.5 at the
    // ends.
    for (const float share : {-1.0f, -0.87f, -0.65f, -0.35f, 0.0f, 0.35f, 0.65f, 0.87f, 1.0f}) {
        const float z = half.z - depth * (1 - std::sqrt(1 - share * share));
        for (const float end : {-z, z})
            for (const float y : {-half.y, half.y})
                hull->addPoint({share * half.x, y, end}, false);
    }
    // The points went in without updating the bounding box, so that it is worked out once here.
    hull->recalcLocalAabb();
    hull->setMargin(0.01f);
    shape.solid = std::move(hull);
}

void SphereCollider::SetRadius(float length) {
    radius = length;
    ShapeChanged();
}

std::vector<Ref<Collider>> SphereCollider::Inside() const {
    Vector3 low, high;
    if (!Bounds(low, high)) return {};
    // The box around a sphere is as wide as its diameter, so the middle and half the width give
    // back the ball in the world, scale included.
    return GetWorld().Part<Physics>().InBall((low + high) / 2.0f, (high.x - low.x) / 2,
                                             Layers::MetBy(GetObject()->Layer()), Triggers::Ignore);
}

void SphereCollider::MakeShape(ColliderShape& shape, const Vector3& scale) const {
    RequireLength("radius", radius);
    const Vector3 grown = glm::abs(scale);
    shape.solid = std::make_unique<btSphereShape>(radius * std::max({grown.x, grown.y, grown.z}));
}

void CapsuleCollider::SetRadius(float length) {
    radius = length;
    ShapeChanged();
}

void CapsuleCollider::SetHeight(float length) {
    height = length;
    ShapeChanged();
}

void CapsuleCollider::MakeShape(ColliderShape& shape, const Vector3& scale) const {
    RequireLength("radius", radius);
    RequireLength("height", height);
    const Vector3 grown = glm::abs(scale);
    const float width = radius * std::max(grown.x, grown.z);
    // The height includes both caps, while Bullet wants the distance between their centres: radius
    // 0.5 and height 2 leave 1. A height below two radii leaves 0, which is a ball.
    const float straight = std::max(0.0f, height * grown.y - 2 * width);
    shape.solid = std::make_unique<btCapsuleShape>(width, straight);
}

void MeshCollider::SetMesh(Ptr<Mesh> triangles, bool isConvex) {
    mesh = std::move(triangles);
    convex = isConvex;
    ShapeChanged();
}

// The checks throw before anything is written to the shape, so a refused mesh leaves it as it was.
void MeshCollider::MakeShape(ColliderShape& shape, const Vector3& scale) const {
    if (!mesh) throw std::invalid_argument("there is no mesh");
    const std::vector<Vector3>& vertices = mesh->vertices;
    const std::vector<int>& triangles = mesh->triangles;
    if (triangles.empty() || triangles.size() % 3 != 0)
        throw std::invalid_argument(Format("the mesh has {0} triangle corners", triangles.size()));
    for (const int corner : triangles)
        if (corner < 0 || corner >= static_cast<int>(vertices.size()))
            throw std::invalid_argument(
                Format("a triangle asks for vertex {0} of {1}", corner, vertices.size()));

    auto set = std::make_unique<TriangleSet>();
    set->vertices.reserve(vertices.size());
    for (const Vector3& vertex : vertices) {
        if (!IsFinite(vertex)) throw std::invalid_argument("the mesh has a vertex that is not finite");
        set->vertices.push_back(ToBullet(vertex * scale));
    }
    set->corners = triangles;
    // An odd number of negative factors turns the triangles inside out, and swapping two corners
    // turns their fronts outward again. Two negative factors amount to half a turn and need no
    // swap.
    const bool mirrored = scale.x * scale.y * scale.z < 0;
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
        int* const corner = &set->corners[i];
        if (mirrored) std::swap(corner[1], corner[2]);
        // The cross product below is twice the area long, so the limit on its square refuses areas
        // up to about 5e-7.
        const btVector3& first = set->vertices[static_cast<std::size_t>(corner[0])];
        const btVector3 one = set->vertices[static_cast<std::size_t>(corner[1])] - first;
        const btVector3 other = set->vertices[static_cast<std::size_t>(corner[2])] - first;
        // The solver can't find the normal of such a triangle and would go on with not-a-number.
        if (!(one.cross(other).length2() > 1e-12f))
            throw std::invalid_argument(Format("triangle {0} of the mesh has no area", i / 3));
    }
    // Bullet copies neither corners nor vertices here, so both vectors must stay unchanged for as
    // long as the tree lives. Moving the pointer to the set leaves them in place.
    set->access = std::make_unique<btTriangleIndexVertexArray>(
        static_cast<int>(triangles.size() / 3), set->corners.data(), static_cast<int>(3 * sizeof(int)),
        static_cast<int>(vertices.size()), &set->vertices[0][0], static_cast<int>(sizeof(btVector3)));
    set->tree = std::make_unique<btBvhTriangleMeshShape>(set->access.get(), true);
    set->tree->setMargin(0);
    if (convex) {
        auto hull = std::make_unique<btConvexHullShape>(
            &set->vertices[0][0], static_cast<int>(vertices.size()), static_cast<int>(sizeof(btVector3)));
        hull->setMargin(0.01f);
        shape.solid = std::move(hull);
    }
    shape.triangles = std::move(set);
}

} // namespace Engine
