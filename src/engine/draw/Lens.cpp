#include "engine/draw/Lens.h"

#include <algorithm>
#include <cmath>

namespace Engine {

float Lens::Focus() const {
    return size.y / (2 * (orthographic ? halfHeight : std::tan(fieldOfView * kDegreesToRadians / 2)));
}

Vector3 Lens::ToScreen(const Vector3& world) const {
    const Vector3 seen = glm::inverse(rotation) * (world - position);
    const float distance = std::abs(seen.z) < 1e-6f ? 1e-6f : seen.z;
    const float scale = orthographic ? Focus() : Focus() / distance;
    return {corner.x + size.x / 2 + seen.x * scale, corner.y + size.y / 2 + seen.y * scale, seen.z};
}

Vector2 Lens::WayTo(const Vector3& world) const {
    const Vector3 seen = ToScreen(world);
    const Vector2 way = (Vector2(seen) - corner) / (size / 2.0f) - 1.0f;
    if (seen.z > 0) return way;
    constexpr float kBeyond = 100;
    const float reach = std::max(std::abs(way.x), std::abs(way.y));
    // What lies behind the camera is seen upside down and mirrored, so its way is turned round.
    return reach > 0 ? way * (-kBeyond / reach) : Vector2(0, -kBeyond);
}

Vector3 Lens::ToWorld(const Vector3& screen) const {
    const float scale = orthographic ? 1 / Focus() : screen.z / Focus();
    const Vector3 seen((screen.x - corner.x - size.x / 2) * scale, (screen.y - corner.y - size.y / 2) * scale,
                       screen.z);
    return position + rotation * seen;
}

bool Lens::Holds(const Vector3& c, float radius) const {
    if (!(c.z + radius >= near) || !(c.z - radius <= far)) return false;
    // Half the view's width and height, at distance 1 if it grows with the distance.
    const Vector2 slope = size / (2 * Focus());
    if (orthographic) return std::abs(c.x) < slope.x + radius && std::abs(c.y) < slope.y + radius;
    // The distance from the side planes of the view.
    return std::abs(c.x) - c.z * slope.x < radius * std::sqrt(1 + slope.x * slope.x) &&
           std::abs(c.y) - c.z * slope.y < radius * std::sqrt(1 + slope.y * slope.y);
}

} // namespace Engine
