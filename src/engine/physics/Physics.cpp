/*
 * Answers where rays and moving balls meet the colliders of a world, and ties the solver and its
 * contacts to the world's frame. A ray or cast first becomes a Way, and one that makes none gets
 * an empty answer. RaySpace then offers the shapes of the asked layers whose boxes are met, and
 * the functions of ShapeTests decide exactly. They give a fraction of the way, from which the
 * distance and the point follow.
 */
#include "engine/physics/Physics.h"

#include <cmath>

#include <BulletCollision/CollisionShapes/btShapeHull.h>

#include "engine/core/EngineLog.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/RaySpace.h"
#include "engine/physics/ShapeTests.h"
#include "engine/physics/Solver.h"

namespace Engine {

namespace {

// The way of a ray. Zero length, and anything not finite, makes none.
struct Way {
    // Callers must ask "exists" before using the ends, which are computed even from refused input.
    // The direction is normalized, so "length" alone sets the reach.
    Way(const Vector3& start, const Vector3& direction, float length)
        : from(ToBullet(start)),
          to(ToBullet(start + Normalized(direction) * length)),
          length(length),
          exists(length > 0 && std::isfinite(length) && IsFinite(start) && IsFinite(direction) &&
                 Normalized(direction) != Vector3(0)) {}

    // Expects a hit measured along this same way, its normal already in world space. Fraction 0.2
    // of length 50 gives distance 10.
    RayHit ToHit(const ShapeHit& hit, ColliderShape& shape) const {
        return {FromBullet(from.lerp(to, hit.fraction)), FromBullet(hit.normal), length * hit.fraction,
                hit.triangle, &shape.owner};
    }

    btVector3 from, to;
    float length;
    bool exists;
};

// Adds the triangles of a shape that has none of its own.
void AddHull(const btConvexShape& solid, const btTransform& pose, std::vector<Vector3>& corners) {
    btShapeHull hull(&solid);
    hull.buildHull(solid.getMargin());
    for (int i = 0; i < hull.numIndices(); i += 3) {
        btVector3 corner[3];
        for (int j = 0; j < 3; ++j)
            corner[j] = hull.getVertexPointer()[hull.getIndexPointer()[i + j]];
        // Turns each triangle so that the cross product of its edges points away from the origin,
        // which must lie inside the solid. Corners (1,0,0), (0,0,1), (0,1,0) give (-1,-1,-1),
        // whose product with the first is -1, so the last two are swapped.
        if ((corner[1] - corner[0]).cross(corner[2] - corner[0]).dot(corner[0]) < 0)
            std::swap(corner[1], corner[2]);
        for (const btVector3& one : corner)
            corners.push_back(FromBullet(pose * one));
    }
}

bool Counts(const ColliderShape& shape, Triggers triggers) {
    return triggers == Triggers::Include || !shape.owner.IsTrigger();
}

} // namespace

Physics::Physics(World& world)
    : rays(std::make_unique<RaySpace>()),
      contacts(std::make_unique<Contacts>()),
      solver(std::make_unique<Solver>(gravity)) {
    // Contacts are compared right after every step, while the solver still holds what that step
    // found. Listeners hear of it only when the other hook runs.
    world.Hooks().solvePhysics = [this](float seconds) {
        solver->Step(seconds);
        contacts->Compare(solver->Found());
    };
    world.Hooks().contactCallbacks = [this] { contacts->Tell(); };
}

// Defined here because the header only declares RaySpace, Contacts and Solver, and unique_ptr
// needs the whole types to delete them.
Physics::~Physics() = default;

void Physics::SetGravity(const Vector3& acceleration) {
    if (!IsFinite(acceleration)) return EngineLog::Error("gravity that is not finite is refused");
    gravity = acceleration;
    solver->SetGravity(acceleration);
}

std::optional<RayHit> Physics::Ray(const Vector3& from, const Vector3& direction, float length,
                                   LayerMask layers, Triggers triggers) {
    const Way way(from, direction, length);
    if (!way.exists) return std::nullopt;
    // Limit and result at once: RayEnters accepts nothing farther than the fraction it holds.
    // After a hit at 0.3 a shape at 0.5 is turned down, and the lowered fraction spares the walk
    // the boxes that begin beyond it.
    ShapeHit nearest;
    ColliderShape* found = nullptr;
    rays->AlongWay(way.from, way.to, 0, layers, [&](ColliderShape& shape, float& fraction) {
        if (!Counts(shape, triggers) || !RayEnters(shape, way.from, way.to, nearest)) return;
        found = &shape;
        fraction = nearest.fraction;
    });
    if (!found) return std::nullopt;
    return way.ToHit(nearest, *found);
}

std::vector<RayHit> Physics::RayAll(const Vector3& from, const Vector3& direction, float length,
                                    LayerMask layers, Triggers triggers) {
    std::vector<RayHit> hits;
    const Way way(from, direction, length);
    if (!way.exists) return hits;
    rays->AlongWay(way.from, way.to, 0, layers, [&](ColliderShape& shape, float&) {
        ShapeHit hit;
        if (Counts(shape, triggers) && RayEnters(shape, way.from, way.to, hit))
            hits.push_back(way.ToHit(hit, shape));
    });
    return hits;
}

std::optional<RayHit> Physics::RayOn(const Collider& collider, const Vector3& from, const Vector3& direction,
                                     float length) {
    const Way way(from, direction, length);
    ShapeHit hit;
    // UpdateShape changes the collider, hence the cast. No walk through RaySpace refreshes the
    // shape here, so this must come before the shape is read.
    Collider& target = const_cast<Collider&>(collider);
    if (!way.exists || !collider.physics || !target.UpdateShape()) return std::nullopt;
    if (!RayEnters(*collider.shape, way.from, way.to, hit)) return std::nullopt;
    return way.ToHit(hit, *collider.shape);
}

std::vector<RayHit> Physics::BallCastAll(const Vector3& from, float radius, const Vector3& direction,
                                         float length, LayerMask layers, Triggers triggers) {
    std::vector<RayHit> hits;
    const Way way(from, direction, length);
    if (!way.exists || !(radius > 0 && std::isfinite(radius))) return hits;
    rays->AlongWay(way.from, way.to, radius, layers, [&](ColliderShape& shape, float&) {
        ShapeHit hit;
        btVector3 point;
        if (!Counts(shape, triggers) || !BallEnters(shape, radius, way.from, way.to, hit, point)) return;
        hits.push_back(way.ToHit(hit, shape));
        // ToHit gives the place of the ball's centre, so the touched point replaces it. The
        // distance stays that of the centre: a ball of radius 1 sent straight at a wall 10 away
        // reports about 9.
        hits.back().point = FromBullet(point);
    });
    return hits;
}

std::optional<RayHit> Physics::BallCast(const Vector3& from, float radius, const Vector3& direction,
                                        float length, LayerMask layers, Triggers triggers) {
    const std::vector<RayHit> hits = BallCastAll(from, radius, direction, length, layers, triggers);
    const auto nearest = std::ranges::min_element(hits, {}, &RayHit::distance);
    return nearest == hits.end() ? std::nullopt : std::optional(*nearest);
}

std::vector<Ref<Collider>> Physics::InBall(const Vector3& center, float radius, LayerMask layers,
                                           Triggers triggers) {
    std::vector<Ref<Collider>> found;
    if (!IsFinite(center) || !(radius >= 0 && std::isfinite(radius))) return found;
    const btVector3 middle = ToBullet(center), reach(radius, radius, radius);
    rays->InBox(middle - reach, middle + reach, layers, [&](ColliderShape& shape) {
        if (Counts(shape, triggers) && BallOverlaps(shape, middle, radius)) found.emplace_back(&shape.owner);
    });
    return found;
}

std::vector<Vector3> Physics::SceneryTriangles(LayerMask layers) {
    std::vector<Vector3> corners;
    const btVector3 reach(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT);
    rays->InBox(-reach, reach, layers, [&](const ColliderShape& shape) {
        if (shape.owner.IsTrigger() || shape.owner.GetBody()) return;
        // A convex mesh has both triangles and a solid; it gives its own triangles, not a hull's.
        if (!shape.triangles)
            return AddHull(static_cast<const btConvexShape&>(*shape.solid), shape.pose, corners);
        for (const int corner : shape.triangles->corners)
            corners.push_back(
                FromBullet(shape.pose * shape.triangles->vertices[static_cast<std::size_t>(corner)]));
    });
    return corners;
}

} // namespace Engine
