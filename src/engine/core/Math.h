#pragma once

// Space as the whole client sees it: x right, y up, z forward, left-handed, angles in degrees. A turn of +90
// about y takes forward to right; a negative turn about x lifts the nose.

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;

inline constexpr float kDegreesToRadians = 0.017453292f;
inline constexpr float kRadiansToDegrees = 57.29578f;
inline constexpr Vector3 kRight{1, 0, 0};
inline constexpr Vector3 kUp{0, 1, 0};
inline constexpr Vector3 kForward{0, 0, 1};
inline constexpr Quaternion kNoRotation{1, 0, 0, 0}; // w, x, y, z

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};

// A zero vector stays zero.
Vector3 Normalized(const Vector3& v);
Vector2 Normalized(const Vector2& v);

// The turn about z, then x, then y.
Quaternion FromEuler(const Vector3& degrees);
// Each angle in [0, 360).
Vector3 ToEuler(const Quaternion& rotation);

Quaternion AngleAxis(float degrees, const Vector3& axis);
// Forward along the direction, up as near as possible to the given one. No rotation for a zero direction.
Quaternion LookRotation(const Vector3& forward, const Vector3& up = kUp);
Quaternion FromToRotation(const Vector3& from, const Vector3& to);

// The factor is clamped to 0..1.
float Lerp(float from, float to, float factor);
Vector3 Lerp(const Vector3& from, const Vector3& to, float factor);
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float factor);

float MoveTowards(float from, float to, float most);
Vector3 MoveTowards(const Vector3& from, const Vector3& to, float most);
// By the shorter arc.
float MoveTowardsAngle(float from, float to, float most);
// In (-180, 180].
float DeltaAngle(float from, float to);

// Between 0 and 180; 0 when either vector is zero.
float Angle(const Vector3& from, const Vector3& to);
float Angle(const Quaternion& from, const Quaternion& to);
// Positive clockwise as seen against the axis: forward to right about up is +90.
float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis);
// Counter-clockwise positive.
float SignedAngle(const Vector2& from, const Vector2& to);

// Critically damped approach; the velocity is kept by the caller between calls.
float SmoothDamp(float from, float to, float& velocity, float smoothTime, float seconds,
                 float maxSpeed = 1e30f);
Vector3 SmoothDamp(const Vector3& from, const Vector3& to, Vector3& velocity, float smoothTime,
                   float seconds);

// Fraction dropped; 0 for not-a-number, the nearest end for a number out of range.
int ToInteger(double value);

bool IsFinite(const Vector3& v);
bool IsFinite(const Quaternion& q);

} // namespace Engine
