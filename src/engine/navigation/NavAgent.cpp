#include "engine/navigation/NavAgent.h"

#include <DetourNavMeshQuery.h>
#include <DetourObstacleAvoidance.h>

#include "engine/navigation/NavMesh.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"

namespace Engine {

namespace {

constexpr int kMostPolygons = 1024;
constexpr float kPassed = 1;       // from a corner on, the next one counts
constexpr float kForesight = 2.5f; // seconds in which agents look for each other
constexpr int kMostOthers = 8;

const dtQueryFilter kEverywhere;

float Apart(const Vector3& a, const Vector3& b) { return glm::length(Vector2(a.x - b.x, a.z - b.z)); }

Vector3 VelocityOf(const Object& object) {
    const Ref<Body> body = object.GetInParents<Body>();
    return body ? body->Velocity() * Vector3(1, 0, 1) : Vector3(0);
}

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
    if (!hasDestination || Apart(point, destination) > 0.1f) way.clear();
    hasDestination = true;
    destination = point;
}

Vector3 NavAgent::DesiredVelocity() {
    const Ref<NavMesh> present = GetWorld().Part<Navigation>().Mesh();
    if (present != mesh) way.clear();
    mesh = present;
    dtNavMeshQuery* const query = mesh && IsRunning() ? mesh->Query() : nullptr;
    const Vector3 position = GetObject()->Position();
    Vector3 start;
    if (!query || !hasDestination || !FindWay(*query, position, start)) return Vector3(0);

    Vector3 target = start;
    if (Apart(position, start) < kPassed) { // else it is beside the surface and has to get back first
        Vector3 corners[4];
        int count = 0;
        query->findStraightPath(&start.x, &end.x, way.data(), static_cast<int>(way.size()), &corners[0].x,
                                nullptr, nullptr, &count, 4);
        for (int i = 0; i < count; ++i) {
            target = corners[i];
            if (Apart(position, target) >= kPassed) break;
        }
    }
    const Vector3 gap = target - position;
    if (glm::length(gap) < 0.1f) return Vector3(0);
    return AvoidOthers(position, Normalized(gap) * speed);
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

Vector3 NavAgent::AvoidOthers(const Vector3& position, const Vector3& wanted) const {
    if (avoidance == Avoidance::None) return wanted;
    struct Search {
        Search() { query.init(kMostOthers, 0); }
        dtObstacleAvoidanceQuery query;
    };
    static thread_local Search search;
    search.query.reset();
    const Ref<Object> root = GetObject()->Root();
    for (const Ref<NavShape>& other : GetWorld().Part<Navigation>().shapes) {
        if (!other || other->GetObject()->Root() == root) continue;
        const Vector3 place = other->GetObject()->Position();
        const Vector3 velocity = VelocityOf(*other->GetObject());
        if (Apart(place, position) > radius + other->radius + (speed + glm::length(velocity)) * kForesight)
            continue;
        if (place.y > position.y + height || position.y > place.y + other->height) continue; // under a bridge
        search.query.addCircle(&place.x, other->radius, &velocity.x, &velocity.x);
    }
    if (search.query.getObstacleCircleCount() == 0) return wanted;
    const auto rings = static_cast<unsigned char>(static_cast<int>(avoidance) >= 3 ? 2 : 1);
    const auto depth = static_cast<unsigned char>(static_cast<int>(avoidance) + 1);
    const dtObstacleAvoidanceParams params{0.4f, 2, 0.75f, 0.75f, 2.5f, kForesight, 33, 7, rings, depth};
    const Vector3 level = wanted * Vector3(1, 0, 1), present = VelocityOf(*GetObject());
    Vector3 chosen(0);
    search.query.sampleVelocityAdaptive(&position.x, radius, speed, &present.x, &level.x, &chosen.x, &params);
    return chosen;
}

} // namespace Engine
