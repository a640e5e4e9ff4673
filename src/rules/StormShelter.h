#pragma once

#include <algorithm>

#include "engine/core/Math.h"

namespace Corvane::Ironvale::Common {

// With less than this radius, in metres, the storm's circle counts as closed: no place is better than
// another.
inline constexpr float kClosedStorm = 10;

// The place itself or, when it is in the storm, the nearest one inside the storm's circle, with room around
// it to set a tank down in.
inline Engine::Vector3 StormShelter(const Engine::Vector3& place, const Engine::Vector3& center,
                                    float radius) {
    constexpr float room = 15; // metres
    const Engine::Vector3 off(place.x - center.x, 0, place.z - center.z);
    const float farthest = std::max(radius - room, radius / 2), distance = glm::length(off);
    if (distance <= farthest || radius < kClosedStorm) return place;
    const Engine::Vector3 nearest = center + off * (farthest / distance);
    return {nearest.x, place.y, nearest.z};
}

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::StormShelter;
