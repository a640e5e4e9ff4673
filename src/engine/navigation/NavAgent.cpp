#include "engine/navigation/NavAgent.h"

#include <algorithm>
#include <array>

#include <DetourNavMeshQuery.h>

#include "engine/navigation/NavMesh.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"

namespace Engine {

namespace {

constexpr int kMostPolygons = 4096;
constexpr float kPassed = 1;    // distance to a corner at which the next one counts
constexpr float kForesight = 5; // seconds that agents look ahead for each other
// Seconds that a chosen detour holds once the driver looks along it: two agents that keep reacting to each
// other get nowhere.
constexpr float kDetour = 1;
constexpr float kBerth = 0.6f;  // agents pass each other no nearer than this share of the larger radius
constexpr float kBeside = 45;   // degrees off the way at which another agent that near counts as passed
constexpr float kSlowTurn = 45; // degrees a second that the slower drivers turn
constexpr float kOffCourse = 8; // degrees from which on a driver turns

const dtQueryFilter kEverywhere;

Vector3 Level(const Vector3& v) { return {v.x, 0, v.z}; }
float Apart(const Vector3& a, const Vector3& b) { return glm::length(Level(a - b)); }

} // namespace

void NavAgent::OnDisable() {
    NavShape::OnDisable();
    way.clear();
    hasDestination = false;
}

bool NavAgent::Place(const Vector3& point) {
    const std::optional<Vector3> place = GetWorld().Part<Navigation>().Sample(point, 10);
    if (place) GetObject()->SetPosition(*place);
    return place.has_value();
}

void NavAgent::SetDestination(const Vector3& point) {
    if (!IsFinite(point)) return;
    if (!hasDestination || Apart(point, destination) > 0.1f) {
        way.clear();
        detourEnd = 0;
    }
    hasDestination = true;
    destination = point;
}

Vector3 NavAgent::Course() const {
    return GetWorld().Time() - courseTime < 0.2 ? course : NavShape::Course();
}

Vector3 NavAgent::DesiredVelocity() {
    course = FindCourse();
    courseTime = GetWorld().Time();
    return Steady(course);
}

Vector3 NavAgent::FindCourse() {
    const Ref<NavMesh> present = GetWorld().Part<Navigation>().Mesh();
    if (present != mesh) way.clear();
    mesh = present;
    dtNavMeshQuery* const query = mesh && IsRunning() ? mesh->Query() : nullptr;
    const Vector3 position = GetObject()->Position();
    Vector3 start;
    if (!query || !hasDestination || !FindWay(*query, position, start)) return Vector3(0);

    Vector3 corners[4];
    int count = 0;
    query->findStraightPath(&start.x, &end.x, way.data(), static_cast<int>(way.size()), &corners[0].x,
                            nullptr, nullptr, &count, 4);
    Vector3 target = start;
    for (int i = 0; i < count && Apart(start, target) < kPassed; ++i)
        target = corners[i];
    const Vector3 ahead = Level(target - start);
    if (glm::length(ahead) < 0.1f) return Vector3(0);
    // An agent beside the surface goes along its edge and back to it.
    const Vector3 along = Normalized(Normalized(ahead) + Level(start - position) * 0.4f);
    return AvoidOthers(*query, position, along * speed);
}

// Brings the way in line with where the agent is now.
bool NavAgent::FindWay(dtNavMeshQuery& query, const Vector3& position, Vector3& start) {
    dtPolyRef here = 0;
    for (const float reach : {4.0f, 20.0f}) {
        const Vector3 box(reach);
        query.findNearestPoly(&position.x, &box.x, &kEverywhere, &here, &start.x);
        if (here) break;
    }
    if (!here) return false;
    const auto step = std::ranges::find(way, here);
    if (step != way.end()) {
        way.erase(way.begin(), step);
        return true;
    }

    const std::optional<Vector3> goal = mesh->Sample(destination, 1000);
    dtPolyRef last = 0;
    if (!goal) return false;
    const Vector3 close(1);
    query.findNearestPoly(&goal->x, &close.x, &kEverywhere, &last, &end.x);
    way.resize(kMostPolygons);
    int count = 0;
    query.findPath(here, last, &start.x, &end.x, &kEverywhere, way.data(), &count, kMostPolygons);
    way.resize(static_cast<std::size_t>(count));
    if (way.empty()) return false;
    if (way.back() != last) { // only as near as one can get
        const Vector3 wanted = end;
        query.closestPointOnPoly(way.back(), &wanted.x, &end.x, nullptr);
    }
    return true;
}

// Leads past the first shape that would come too close, on the side that has room and needs less of a turn.
Vector3 NavAgent::AvoidOthers(const dtNavMeshQuery& query, const Vector3& position, const Vector3& wanted) {
    if (!avoids) return wanted;
    if (GetWorld().Time() < detourEnd) return detour;
    Vector3 chosen = wanted;
    float soonest =
        std::min(kForesight, Apart(position, destination) / std::max(speed, 0.1f)); // or until it arrives
    const Vector3 ahead = Level(GetObject()->Forward());
    const Ref<Body> own = GetObject()->GetInParents<Body>();
    for (const Ref<NavShape>& other : GetWorld().Part<Navigation>().shapes) {
        if (!other || other.Get() == this || (own && other->GetObject()->GetInParents<Body>() == own))
            continue;
        const Vector3 place = other->GetObject()->Position(), gap = Level(place - position);
        const float apart = kBerth * std::max(radius, other->radius);
        if (Apart(place, destination) < apart) continue; // it stands where this agent wants to go
        if (place.y > position.y + height || position.y > place.y + other->height) continue; // under a bridge
        const Vector3 otherCourse = other->Course();
        if (glm::dot(otherCourse, Normalized(wanted)) > 0.3f * speed) continue; // both go the same way
        const Vector3 approach = wanted - otherCourse;
        const float time = glm::dot(gap, approach) / std::max(glm::dot(approach, approach), 0.01f);
        if (time <= 0 || time >= soonest || glm::length(gap - approach * time) >= apart) continue;

        const float bearing = SignedAngle(wanted, gap, kUp);
        if (glm::length(gap) < apart && std::abs(bearing) > kBeside) continue;

        soonest = time;
        chosen = wanted;
        const float turn = std::asin(std::min(1.0f, apart / glm::length(gap))) * kRadiansToDegrees;
        std::array around{AngleAxis(bearing - turn, kUp) * wanted, AngleAxis(bearing + turn, kUp) * wanted};
        if (Angle(ahead, around[1]) < Angle(ahead, around[0])) std::swap(around[0], around[1]);
        for (const float share : {1.0f, 0.5f}) {
            const auto side = std::ranges::find_if(around, [&](const Vector3& each) {
                return Angle(each, wanted) < 100 &&
                       HasRoom(query, position, position + Normalized(each) * apart * share);
            });
            if (side == around.end()) continue;
            chosen = detour = *side;
            detourEnd = GetWorld().Time() + kDetour + Angle(*side, ahead) / kSlowTurn;
            break;
        }
    }
    return chosen;
}

bool NavAgent::HasRoom(const dtNavMeshQuery& query, const Vector3& from, const Vector3& to) const {
    float free = 0;
    Vector3 normal;
    query.raycast(way.front(), &from.x, &to.x, &kEverywhere, &free, &normal.x, nullptr, nullptr, 0);
    return free >= 1;
}

Vector3 NavAgent::Steady(const Vector3& wanted) {
    if (wanted == Vector3(0)) return wanted;
    const Vector3 ahead = AngleAxis(swing, kUp) * Level(GetObject()->Forward());
    const float off = SignedAngle(ahead, wanted, kUp);
    if (std::abs(off) > kOffCourse)
        turning = off > 0 ? 1.0f : -1.0f;
    else if (off * turning < 0.5f)
        turning = 0;
    const float beyond = 1.5f * kOffCourse - std::abs(off);
    return turning == 0 || beyond <= 0 ? wanted : AngleAxis(turning * beyond, kUp) * wanted;
}

} // namespace Engine
