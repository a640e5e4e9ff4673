#pragma once

// Conversions between our vectors and those of the solver, for the sources of this folder only.

#include <btBulletDynamicsCommon.h>

#include "engine/core/Math.h"

namespace Engine {

inline btVector3 ToBullet(const Vector3& v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(const Quaternion& q) { return {q.x, q.y, q.z, q.w}; }
inline Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quaternion FromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

} // namespace Engine
