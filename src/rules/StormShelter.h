#pragma once

#include <algorithm>

#include "engine/core/Math.h"

namespace Corvane::Ironvale::Common {

// Where somebody comes back whose partner stands at the place: there, or when that is in the storm at the
// nearest place inside its circle, with room around it to be set down in.
inline Engine::Vector3 StormShelter(const Engine::Vector3& place, const Engine::Vector3& center,
                                    float radius) {
    constexpr float room = 15; // metres
    const Engine::Vector3 off(place.x - center.x, 0, place.z - center.z);
    const float farthest = std::max(radius - room, radius / 2), distance = glm::length(off);
    if (distance <= farthest) return place;
    const Engine::Vector3 nearest = center + off * (farthest / distance);
    return {nearest.x, place.y, nearest.z};
}

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::StormShelter;
