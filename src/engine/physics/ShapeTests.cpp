/*
 * Decides exactly where a ray or a moving ball first meets a shape, and whether a resting ball
 * overlaps it. RayEnters and BallOverlaps carry the question into the shape's own space and choose
 * a test by its kind, triangles before solids. For RayEnters and BallEnters the fraction in "hit"
 * is the limit on entry, and "hit" is written only when something is met within it. Normals go
 * back to the caller in world space.
 */
#include "engine/physics/ShapeTests.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

namespace Engine {

namespace {

// Cuts the ray with the three pairs of planes: it is inside from the last entry to the first exit.
// With half edges of 1, a start at (-3,0,0) and a way of (10,0,0), x gives 0.2 and 0.4, so the hit
// is at 0.2 with normal (-1,0,0). From within, or with the box behind, the entry is negative and
// nothing is hit.
bool RayEntersBox(const btVector3& half, const btVector3& from, const btVector3& way, ShapeHit& hit) {
    float enter = -1, leave = hit.fraction;
    int side = 0;
    for (int axis = 0; axis < 3; ++axis) {
        // Along this axis the ray never crosses a plane, and dividing by zero could give NaN. It
        // must already lie between the two.
        if (way[axis] == 0) {
            if (std::abs(from[axis]) > half[axis]) return false;
            continue;
        }
        const float toLow = (-half[axis] - from[axis]) / way[axis];
        const float toHigh = (half[axis] - from[axis]) / way[axis];
        if (const float near = std::min(toLow, toHigh); near > enter) {
            enter = near;
            side = axis;
        }
        leave = std::min(leave, std::max(toLow, toHigh));
    }
    if (enter < 0 || enter > leave) return false;
    hit.fraction = enter;
    hit.normal.setZero();
    hit.normal[side] = way[side] > 0 ? -1.0f : 1.0f;
    return true;
}

// Half the edges of a box; none for other shapes. A box with rounded ends, which is the only hull without
// triangles, counts as a whole one.
std::optional<btVector3> HalfOfBox(const btCollisionShape& solid) {
    if (solid.getShapeType() == BOX_SHAPE_PROXYTYPE)
        return static_cast<const btBoxShape&>(solid).getHalfExtentsWithMargin();
    if (solid.getShapeType() != CONVEX_HULL_SHAPE_PROXYTYPE) return std::nullopt;
    btVector3 low, high;
    // The upper corner alone is half the edges only because such a hull lies evenly around its
    // origin.
    solid.getAabb(btTransform::getIdentity(), low, high);
    return high;
}

// Where the way first meets a circle or ball around the origin: the lower root of |from + t way| = radius.
bool Enters(float way2, float fromWay, float from2, float radius, float& fraction) {
    if (way2 == 0) return false;
    const float rest = fromWay * fromWay - way2 * (from2 - radius * radius);
    if (rest < 0) return false;
    // A start at -5 with a way of 10 towards radius 1 gives (50 - 10) / 100 = 0.4, which is the
    // place -1. A start inside makes this root negative, so it counts as no entry.
    const float enter = (-fromWay - std::sqrt(rest)) / way2;
    if (enter < 0 || enter > fraction) return false;
    fraction = enter;
    return true;
}

// A ball is a capsule without a straight part.
bool RayEntersCapsule(float radius, float halfStraight, const btVector3& from, const btVector3& way,
                      ShapeHit& hit) {
    const btVector3 nearest(0, std::clamp(from.y(), -halfStraight, halfStraight), 0);
    // The ends are tested as whole balls, which reach into the straight part. Without this, a ray
    // from the middle along the axis would hit an end from inside: with radius 1 and halfStraight
    // 2, at height 1.
    if ((from - nearest).length2() < radius * radius) return false;

    bool entered = false;
    const btVector3 flatFrom(from.x(), 0, from.z()), flatWay(way.x(), 0, way.z());
    // A copy, because the wall is tested as if it were endless. A hit above or below the straight
    // part must not lower the limit for the ends.
    float fraction = hit.fraction;
    if (Enters(flatWay.length2(), flatFrom.dot(flatWay), flatFrom.length2(), radius, fraction) &&
        std::abs(from.y() + way.y() * fraction) <= halfStraight) {
        hit.fraction = fraction;
        hit.normal = (flatFrom + flatWay * fraction) / radius;
        entered = true;
    }
    // The limit now includes a hit on the wall, so an end wins only if it is met no later. For a
    // ball both ends coincide, and the second changes nothing.
    for (const float end : {-halfStraight, halfStraight}) {
        const btVector3 fromEnd = from - btVector3(0, end, 0);
        if (!Enters(way.length2(), fromEnd.dot(way), fromEnd.length2(), radius, hit.fraction)) continue;
        hit.normal = (fromEnd + way * hit.fraction) / radius;
        entered = true;
    }
    return entered;
}

struct TriangleRay : btTriangleRaycastCallback {
    TriangleRay(const btVector3& from, const btVector3& to, ShapeHit& hit)
        : btTriangleRaycastCallback(from, to, kF_FilterBackfaces),
          hit(hit) {
        // Starting from the caller's limit, and then from each fraction that reportHit returns,
        // Bullet reports only nearer triangles.
        m_hitFraction = hit.fraction;
    }
    btScalar reportHit(const btVector3& normal, btScalar fraction, int, int triangle) override {
        hit = {fraction, normal, triangle};
        entered = true;
        return fraction;
    }
    ShapeHit& hit;
    bool entered = false;
};

// If p lies over the triangle, it is dropped onto the plane; otherwise the nearest point of the
// three edges wins. For corners (0,0,0), (4,0,0), (0,4,0) and p = (2,-3,5), the first edge gives
// along = 8 / 16 and the point (2,0,0).
btVector3 NearestInTriangle(const btVector3& p, const btVector3* corner) {
    const btVector3 ab = corner[1] - corner[0], ac = corner[2] - corner[0], normal = ab.cross(ac);
    bool inside = true;
    for (int i = 0; i < 3; ++i)
        inside &= (corner[(i + 1) % 3] - corner[i]).cross(p - corner[i]).dot(normal) >= 0;
    if (inside) return p - normal * (normal.dot(p - corner[0]) / normal.length2());
    btVector3 best = corner[0];
    for (int i = 0; i < 3; ++i) {
        const btVector3 edge = corner[(i + 1) % 3] - corner[i];
        const float along = std::clamp(edge.dot(p - corner[i]) / edge.length2(), 0.0f, 1.0f);
        const btVector3 candidate = corner[i] + edge * along;
        if (candidate.distance2(p) < best.distance2(p)) best = candidate;
    }
    return best;
}

// Gathers two answers in one walk. "inside" starts out true, so it means something only after a
// walk over all triangles of a convex mesh.
struct TriangleBall : btTriangleCallback {
    TriangleBall(const btVector3& center, float radius) : center(center), radius(radius) {}
    void processTriangle(btVector3* corners, int, int) override {
        overlaps |= NearestInTriangle(center, corners).distance2(center) <= radius * radius;
        inside &= (corners[1] - corners[0]).cross(corners[2] - corners[0]).dot(center - corners[0]) < 0;
    }
    btVector3 center;
    float radius;
    bool overlaps = false;
    bool inside = true; // behind every triangle seen
};

struct FirstTouch : btCollisionWorld::ConvexResultCallback {
    explicit FirstTouch(float fraction) { m_closestHitFraction = fraction; }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool inWorld) override {
        m_closestHitFraction = result.m_hitFraction;
        normal = inWorld
                     ? result.m_hitNormalLocal
                     : result.m_hitCollisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal;
        point = result.m_hitPointLocal;
        triangle = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : -1;
        touched = true;
        return m_closestHitFraction;
    }
    btVector3 normal, point;
    int triangle = -1;
    bool touched = false;
};

} // namespace

bool RayEnters(const ColliderShape& shape, const btVector3& from, const btVector3& to, ShapeHit& hit) {
    const btVector3 start = shape.pose.invXform(from), end = shape.pose.invXform(to);
    bool entered = false;
    if (shape.triangles) {
        TriangleRay ray(start, end, hit);
        // Shortening the segment only spares the tree work. The callback keeps the full way, so
        // fractions still refer to all of it.
        shape.triangles->tree->performRaycast(&ray, start, start.lerp(end, hit.fraction));
        entered = ray.entered;
    } else if (const auto half = HalfOfBox(*shape.solid)) {
        entered = RayEntersBox(*half, start, end - start, hit);
    } else if (shape.solid->getShapeType() == SPHERE_SHAPE_PROXYTYPE) {
        const auto& ball = static_cast<const btSphereShape&>(*shape.solid);
        entered = RayEntersCapsule(ball.getRadius(), 0, start, end - start, hit);
    } else {
        // Whatever solid is left must be a capsule along its y axis.
        const auto& capsule = static_cast<const btCapsuleShape&>(*shape.solid);
        entered = RayEntersCapsule(capsule.getRadius(), capsule.getHalfHeight(), start, end - start, hit);
    }
    if (entered) hit.normal = shape.pose.getBasis() * hit.normal;
    return entered;
}

bool BallEnters(const ColliderShape& shape, float radius, const btVector3& from, const btVector3& to,
                ShapeHit& hit, btVector3& point) {
    if (BallOverlaps(shape, from, radius)) return false;
    const btSphereShape ball(radius);
    // The query wants an object for the shape; FirstTouch reads its pose to turn normals that
    // aren't in world space.
    btCollisionObject object;
    object.setWorldTransform(shape.pose);
    FirstTouch touch(hit.fraction);
    const btQuaternion upright = btQuaternion::getIdentity();
    btCollisionWorld::objectQuerySingle(&ball, btTransform(upright, from), btTransform(upright, to), &object,
                                        shape.Shape(), shape.pose, touch, 0);
    if (!touch.touched) return false;
    hit = {touch.m_closestHitFraction, touch.normal, touch.triangle};
    point = touch.point;
    return true;
}

bool BallOverlaps(const ColliderShape& shape, const btVector3& center, float radius) {
    const btVector3 local = shape.pose.invXform(center);
    if (shape.triangles) {
        const btVector3 reach(radius, radius, radius);
        TriangleBall ball(local, radius);
        shape.triangles->tree->processAllTriangles(&ball, local - reach, local + reach);
        // A mesh without a solid has no inside, so only nearness to its triangles counts.
        if (ball.overlaps || !shape.solid) return ball.overlaps;
        // Deep inside a convex mesh no triangle is near: ask all of them.
        TriangleBall all(local, radius);
        btVector3 low, high;
        shape.solid->getAabb(btTransform::getIdentity(), low, high);
        shape.triangles->tree->processAllTriangles(&all, low, high);
        return all.inside;
    }
    btVector3 nearest;
    if (const auto half = HalfOfBox(*shape.solid)) {
        // Clamping gives the nearest point of the box, or the centre itself when it is inside. For
        // half edges of 1, a centre at (3,0,0) and radius 2, that is (1,0,0): 4 <= 4, so touching
        // counts.
        nearest = local;
        nearest.setMax(-*half);
        nearest.setMin(*half);
        return nearest.distance2(local) <= radius * radius;
    }
    float thickness, halfStraight = 0;
    if (shape.solid->getShapeType() == SPHERE_SHAPE_PROXYTYPE) {
        thickness = static_cast<const btSphereShape&>(*shape.solid).getRadius();
    } else {
        const auto& capsule = static_cast<const btCapsuleShape&>(*shape.solid);
        thickness = capsule.getRadius();
        halfStraight = capsule.getHalfHeight();
    }
    nearest.setValue(0, std::clamp(local.y(), -halfStraight, halfStraight), 0);
    return nearest.distance(local) <= radius + thickness;
}

} // namespace Engine
