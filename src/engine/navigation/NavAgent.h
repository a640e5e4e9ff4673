#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Math.h"
#include "engine/navigation/NavShape.h"

class dtNavMeshQuery;

namespace Engine {

class NavMesh;

// How much thought an agent gives to others in its way.
enum class Avoidance { None, Low, Medium, Good, High };

// Finds the way over the navigation mesh for whoever drives its object. It moves nothing itself. How wide the
// way must be is the mesh's affair; the agent's radius is only the distance that it keeps from other agents.
class NavAgent : public NavShape {
public:
    float speed = 3.5f;
    Avoidance avoidance = Avoidance::Good;

    // Puts the object on the surface near the point. False when there is none within 10.
    bool Place(const Vector3& point);
    // Where no way leads there, the agent heads for the nearest point that can be reached.
    void SetDestination(const Vector3& point);
    // Towards the next corner of the way, in the world. Zero without a way and at its end.
    Vector3 DesiredVelocity();

private:
    using Polygon = std::uint32_t; // as the mesh numbers them

    void OnDisable() override;
    bool FindWay(dtNavMeshQuery& query, const Vector3& position, Vector3& start);
    Vector3 AvoidOthers(const Vector3& position, const Vector3& wanted) const;

    bool hasDestination = false;
    Vector3 destination{0};
    Ref<NavMesh> mesh; // to which the way belongs
    std::vector<Polygon> way;
    Vector3 end{0}; // of the way
};

} // namespace Engine
