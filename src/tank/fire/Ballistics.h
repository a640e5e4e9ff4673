#pragma once

#include "engine/core/Math.h"

namespace Client::Tank {

// How far apart two places are on the map.
inline float FlatDistance(const Engine::Vector3& from, const Engine::Vector3& to) {
    return glm::length(Engine::Vector2(to.x - from.x, to.z - from.z));
}

// The tangent of the angle above the horizon at which a shell has to leave to meet the target: the flatter
// way, or the steeper one. "otherwise" when there is none, as for a target right above or below.
float LaunchAngle(const Engine::Vector3& launch, const Engine::Vector3& target, float speed, float gravity,
                  bool steep, float otherwise);

} // namespace Client::Tank
