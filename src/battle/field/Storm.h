#pragma once

#include <optional>

#include "engine/core/Math.h"

// Where the storm is right now. Its circle closes in; outside of it tanks burn.
namespace Client::Battle::Storm {

Engine::Vector3 Center();
std::optional<float> Radius(); // of the circle; none in battles without a storm
// Also at a point that it comes to within so many metres.
bool IsAt(const Engine::Vector3& point, float within = 0);
// The point itself, or the nearest place inside that has some room to the edge.
Engine::Vector3 ShelterNear(const Engine::Vector3& point);

} // namespace Client::Battle::Storm
