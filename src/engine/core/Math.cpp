/*
 * Vector, rotation and easing helpers on top of glm, with angles in degrees at the interface.
 * Directions pass through Normalized, which gives zero for vectors too short to have one, and the
 * rotation builders answer that with no rotation. Angle differences rest on Wrapped, which brings
 * an angle into 0 up to but not including 360.
 */
#include "engine/core/Math.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Engine {

namespace {

float Wrapped(float degrees) {
    const float turned = std::fmod(degrees, 360.0f);
    const float positive = turned < 0 ? turned + 360.0f : turned;
    // A tiny negative angle plus 360 can round to exactly 360, which must count as 0.
    return positive >= 360.0f ? 0.0f : positive;
}

} // namespace

Vector3 Normalized(const Vector3& v) {
    const float length = glm::length(v);
    return length > 1e-5f ? v / length : Vector3(0);
}

Vector2 Normalized(const Vector2& v) {
    const float length = glm::length(v);
    return length > 1e-5f ? v / length : Vector2(0);
}

Quaternion FromEuler(const Vector3& degrees) {
    // The rightmost factor acts first: roll about forward, then pitch about right, then yaw about
    // up. ToEuler relies on this order.
    return AngleAxis(degrees.y, kUp) * AngleAxis(degrees.x, kRight) * AngleAxis(degrees.z, kForward);
}

Vector3 ToEuler(const Quaternion& rotation) {
    const Quaternion q = glm::normalize(rotation);
    // Rounding can push the sine slightly past 1, for which asin would give NaN.
    const float sinPitch = std::clamp(2.0f * (q.w * q.x - q.y * q.z), -1.0f, 1.0f);
    float pitch, yaw, roll;
    if (std::abs(sinPitch) > 0.99999f) {
        // Straight up or down: only the sum of yaw and roll shows, all of it is told as yaw.
        pitch = std::copysign(90.0f, sinPitch);
        yaw = 2.0f * std::atan2(q.y, q.w) * kRadiansToDegrees;
        roll = 0;
    } else {
        pitch = std::asin(sinPitch) * kRadiansToDegrees;
        yaw = std::atan2(2.0f * (q.w * q.y + q.x * q.z), 1.0f - 2.0f * (q.x * q.x + q.y * q.y)) *
              kRadiansToDegrees;
        roll = std::atan2(2.0f * (q.w * q.z + q.x * q.y), 1.0f - 2.0f * (q.x * q.x + q.z * q.z)) *
               kRadiansToDegrees;
    }
    // Negative angles come out wrapped: a pitch of -10 is told as 350.
    return {Wrapped(pitch), Wrapped(yaw), Wrapped(roll)};
}

Quaternion AngleAxis(float degrees, const Vector3& axis) {
    const Vector3 unit = Normalized(axis);
    if (unit == Vector3(0)) return kNoRotation;
    // A quaternion holds half the angle: 90 degrees about up gives w and y of about 0.707.
    const float half = degrees * kDegreesToRadians * 0.5f;
    const Vector3 part = unit * std::sin(half);
    return Quaternion(std::cos(half), part.x, part.y, part.z);
}

Quaternion LookRotation(const Vector3& forward, const Vector3& up) {
    const Vector3 z = Normalized(forward);
    if (z == Vector3(0)) return kNoRotation;
    Vector3 x = Normalized(glm::cross(up, z));
    // The cross product vanishes when up is zero or parallel to forward; then the shortest turn is
    // used and up has no say.
    if (x == Vector3(0)) return FromToRotation(kForward, z);
    // The second column is rebuilt from z and x, so the axes are perpendicular even if up was
    // slanted.
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

Quaternion FromToRotation(const Vector3& from, const Vector3& to) {
    const Vector3 a = Normalized(from), b = Normalized(to);
    if (a == Vector3(0) || b == Vector3(0)) return kNoRotation;
    const float cosine = glm::dot(a, b);
    // For opposite directions both 1 + cosine and the cross product go to zero and nothing is left
    // to normalize. Any axis perpendicular to a will do; side is picked so that it isn't parallel
    // to a.
    if (cosine < -0.99999f) {
        const Vector3 side = std::abs(a.x) < 0.9f ? kRight : kUp;
        return AngleAxis(180.0f, glm::cross(a, side));
    }
    const Vector3 axis = glm::cross(a, b);
    // Cosine plus one and the cross product are in the ratio of the half angle's cosine and sine,
    // so normalizing gives the rotation without trigonometry.
    return glm::normalize(Quaternion(1.0f + cosine, axis.x, axis.y, axis.z));
}

float Lerp(float from, float to, float factor) { return from + (to - from) * std::clamp(factor, 0.0f, 1.0f); }

Vector3 Lerp(const Vector3& from, const Vector3& to, float factor) {
    return from + (to - from) * std::clamp(factor, 0.0f, 1.0f);
}

Quaternion Slerp(const Quaternion& from, const Quaternion& to, float factor) {
    return glm::normalize(glm::slerp(from, to, std::clamp(factor, 0.0f, 1.0f)));
}

float MoveTowards(float from, float to, float most) {
    return std::abs(to - from) <= most ? to : from + std::copysign(most, to - from);
}

Vector3 MoveTowards(const Vector3& from, const Vector3& to, float most) {
    const Vector3 way = to - from;
    const float length = glm::length(way);
    // Landing on the goal itself avoids overshoot, and the test for zero length avoids a division
    // by zero.
    return length <= most || length == 0 ? to : from + way / length * most;
}

float DeltaAngle(float from, float to) {
    const float delta = Wrapped(to - from);
    // Takes the short way round: 350 to 10 is 20, and 10 to 350 is 340, told as -20.
    return delta > 180.0f ? delta - 360.0f : delta;
}

float MoveTowardsAngle(float from, float to, float most) {
    const float delta = DeltaAngle(from, to);
    // The result isn't wrapped: from 350 towards 10 by at most 15 gives 365.
    return std::abs(delta) <= most ? to : from + std::copysign(most, delta);
}

float Angle(const Vector3& from, const Vector3& to) {
    const float lengths = glm::length(from) * glm::length(to);
    if (lengths < 1e-15f) return 0;
    return std::acos(std::clamp(glm::dot(from, to) / lengths, -1.0f, 1.0f)) * kRadiansToDegrees;
}

float Angle(const Quaternion& from, const Quaternion& to) {
    // A quaternion and its negative are the same rotation, so the sign of the product is dropped.
    const float cosine = std::min(std::abs(glm::dot(from, to)), 1.0f);
    // Close to 1, acos blows rounding noise up into a visible angle, so such pairs count as equal.
    return cosine > 1.0f - 1e-6f ? 0.0f : 2.0f * std::acos(cosine) * kRadiansToDegrees;
}

float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis) {
    const float angle = Angle(from, to);
    return glm::dot(axis, glm::cross(from, to)) < 0 ? -angle : angle;
}

float SignedAngle(const Vector2& from, const Vector2& to) {
    const float angle = Angle(Vector3(from, 0), Vector3(to, 0));
    // Positive when y lies a quarter turn ahead of x: (1,0) to (0,1) is 90.
    return from.x * to.y - from.y * to.x < 0 ? -angle : angle;
}

// A damped spring; the caller must keep velocity between calls, one for each value.
float SmoothDamp(float from, float to, float& velocity, float smoothTime, float seconds, float maxSpeed) {
    if (seconds <= 0) return from;
    const float time = std::max(smoothTime, 0.0001f);
    const float omega = 2.0f / time;
    const float x = omega * seconds;
    // Approximates exp(-x). From 0 to 10 at rest, with smoothTime 1, seconds 0.5 and an ample
    // maxSpeed, x is 1, decay 0.368, and the result about 2.63 with a velocity of 7.37.
    const float decay = 1.0f / (1.0f + x + 0.48f * x * x + 0.235f * x * x * x);
    const float most = maxSpeed * time;
    // Limiting the distance that pulls is what limits the speed.
    const float change = std::clamp(from - to, -most, most);
    const float step = (velocity + omega * change) * seconds;
    velocity = (velocity - omega * step) * decay;
    float result = from - change + (change + step) * decay;
    // Heading up from 0 to 10, a result of 10.2 makes both sides true and is set to 10; 6 makes
    // them differ and stays.
    if ((to > from) == (result > to)) { // never past the goal
        result = to;
        velocity = 0;
    }
    return result;
}

Vector3 SmoothDamp(const Vector3& from, const Vector3& to, Vector3& velocity, float smoothTime,
                   float seconds) {
    Vector3 result;
    for (int axis = 0; axis < 3; ++axis)
        result[axis] = SmoothDamp(from[axis], to[axis], velocity[axis], smoothTime, seconds);
    return result;
}

int ToInteger(double value) {
    // NaN would pass through clamp, and converting it to int is undefined, as it is for values out
    // of range: 3e9 gives 2147483647. Fractions are cut towards zero.
    if (std::isnan(value)) return 0;
    constexpr double kLow = std::numeric_limits<int>::min(), kHigh = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(value, kLow, kHigh));
}

bool IsFinite(const Vector3& v) { return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z); }

bool IsFinite(const Quaternion& q) {
    return std::isfinite(q.w) && std::isfinite(q.x) && std::isfinite(q.y) && std::isfinite(q.z);
}

} // namespace Engine
