#pragma once

#include <vector>

#include "engine/physics/ColliderShape.h"

// Questions to a single shape. All points are in the world.
namespace Engine {

struct ShapeHit {
    float fraction = 1; // of the way; a test finds only what lies nearer
    btVector3 normal;
    int triangle = -1;
};

// True, and a nearer hit, when the way from one point to the other enters the shape. A way that begins inside
// a solid doesn't enter it, and triangles are entered from their front only.
bool RayEnters(const ColliderShape& shape, const btVector3& from, const btVector3& to, ShapeHit& hit);

// The same for a ball that moves along the way. The point is where it touches.
bool BallEnters(const ColliderShape& shape, float radius, const btVector3& from, const btVector3& to,
                ShapeHit& hit, btVector3& point);

bool BallOverlaps(const ColliderShape& shape, const btVector3& center, float radius);

} // namespace Engine
