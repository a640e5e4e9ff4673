#pragma once

#include <optional>

#include "engine/core/Math.h"

// Where the storm is right now. Its circle closes in; outside of it tanks burn.
namespace Client::Battle::Storm {

Engine::Vector3 Center();
std::optional<float> Radius(); // of the circle; none in battles without a storm
// Whether the storm has reached the point, or is less than "within" metres away.
bool IsAt(const Engine::Vector3& point, float within = 0);
// The point itself or, when the storm has reached it, the nearest place inside the circle, some metres from
// the edge.
Engine::Vector3 ShelterNear(const Engine::Vector3& point);

} // namespace Client::Battle::Storm
