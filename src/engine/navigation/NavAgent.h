#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Math.h"
#include "engine/navigation/NavShape.h"

class dtNavMeshQuery;

namespace Engine {

class NavMesh;

// Finds the way over the navigation mesh for whoever drives its object. It moves nothing itself. The mesh
// decides how wide the way must be; the agent's radius only keeps it away from others.
class NavAgent : public NavShape {
public:
    float speed = 3.5f;
    bool avoids = true; // keeps clear of other shapes that are switched on
    float swing = 0;    // degrees to the right that the object still turns once the steering ends

    // Puts the object on the surface near the point. False when there is none within 10.
    bool Place(const Vector3& point);
    // Where no way leads there, the agent heads for the nearest point that can be reached.
    void SetDestination(const Vector3& point);
    // Towards the next corner of the way, in the world. Zero without a way and at its end.
    //
    // Drivers turn until they are less than 8 degrees off and then go straight on. So that they needn't stop
    // and turn again at every step, the direction lies a little beyond the corner until they face it.
    Vector3 DesiredVelocity();
    // The desired velocity if somebody has just asked for it, as a tank that turns on the spot is still on
    // its way; else that of the body.
    Vector3 Course() const override;

private:
    using Polygon = std::uint32_t; // as the mesh numbers them

    void OnDisable() override;
    bool FindWay(dtNavMeshQuery& query, const Vector3& position, Vector3& start);
    Vector3 FindCourse();
    Vector3 AvoidOthers(const dtNavMeshQuery& query, const Vector3& position, const Vector3& wanted);
    bool HasRoom(const dtNavMeshQuery& query, const Vector3& from, const Vector3& to) const;
    Vector3 Steady(const Vector3& wanted);

    bool hasDestination = false;
    Vector3 destination{0};
    Ref<NavMesh> mesh; // to which the way belongs
    std::vector<Polygon> way;
    Vector3 end{0}; // of the way
    Vector3 course{0};
    double courseTime = -1;
    Vector3 detour{0};
    double detourEnd = 0;
    float turning = 0; // to the right or left, 1 or -1
};

} // namespace Engine
