#include "ai/TankAIMoveController.h"

#include <array>
#include <cmath>

#include "battle/session/BattleManager.h"
#include "engine/scene/Object.h"
#include "tank/GameTank.h"
#include "tank/drive/DriveEngineBaseController.h"
#include "tank/drive/TankCollisionController.h"

using Engine::Vector2;
using Engine::Vector3;

namespace Client::Tank {

namespace {

constexpr float arrived = 5;     // from the destination
constexpr float straightOn = 8;  // degrees off the way
constexpr float behind = 0.01f;  // to the side of straight back, where it turns right
constexpr float noSteering = 15; // degrees from straight ahead or back
constexpr float headway = 1;     // that it makes at least in so many seconds, if nothing holds it
constexpr double patience = 1.5;

} // namespace

void TankAIMoveController::OnStart() {
    TankControllerBase::OnStart();
    engine = tank()->Engine();
    agent = GetObject()->GetInChildren<Engine::NavAgent>(true);
    obstacle = GetObject()->GetInChildren<Engine::NavObstacle>(true);
    if (obstacle) obstacle->SetEnabled(false);
    if (!agent) return;
    agent->SetEnabled(true);
    agent->radius = 1.5f * tank()->Length();
    agent->height = 3;
    agent->speed = 0.8f * engine->MaxSpeed();
    agent->Place(tank()->BornPosition);
}

void TankAIMoveController::OnFrame() {
    if (!engine || !agent) return;
    if (BattleManager::Instance->StopAI) return Drive(0, 0);
    if (Astern) return BackOff();
    backsOff = false;
    if (TargetPosition == Vector3(0)) return;
    if (glm::distance(GetObject()->Position(), TargetPosition) < arrived) return Drive(0, 0);
    agent->SetDestination(TargetPosition);
    Follow(agent->DesiredVelocity());
}

// Where something stands behind it, too, it tries the way ahead, and then to turn: first against the way it
// turned before, as it may have jammed itself.
void TankAIMoveController::BackOff() {
    const Vector3 place = GetObject()->Position();
    const double now = GetWorld().Time();
    const float way = glm::distance(place, attemptPlace);
    if (way > farthest + headway) {
        farthest = way;
        farthestTime = now;
    }
    if (backsOff && now - farthestTime < patience) return Drive(horizontal, vertical);
    if (!backsOff) turnBack = horizontal > 0 ? -1.0f : 1.0f;
    attempt = backsOff ? (attempt + 1) % 4 : 0;
    backsOff = true;
    attemptPlace = place;
    farthest = 0;
    farthestTime = now;
    const std::array ways{Vector2(0, -1), Vector2(0, 1), Vector2(turnBack, 0), Vector2(-turnBack, 0)};
    Drive(ways.at(attempt).x, ways.at(attempt).y);
}

void TankAIMoveController::Drive(float steer, float throttle) {
    horizontal = steer;
    vertical = throttle;
    engine->SetValues(horizontal, vertical);
}

// In the plane of the tank: the way is level, the hull need not be.
void TankAIMoveController::Follow(const Vector3& course) {
    Vector3 way = GetObject()->ToLocalDirection(course);
    way.y = 0;
    if (!(glm::length(way) > 1e-4f)) return Drive(0, 0);
    way = Engine::Normalized(way);
    float steer = way.x, throttle = way.z;
    // Where it touches something it can't steer while it drives, and would only turn the slower.
    const auto collisions = tank()->Get<TankCollisionController>();
    const bool steers = IsCirclingTarget && !(collisions && collisions->Touches());
    if (!steers && Engine::Angle(way, Engine::kForward) > straightOn) {
        steer = way.x > -behind ? 1.0f : -1.0f;
        throttle = 0;
    }
    const float fromRight = Engine::Angle(Vector3(steer, 0, throttle), Engine::kRight);
    if (fromRight > 90 - noSteering && fromRight < 90 + noSteering) steer = 0;
    if (steers && throttle < 0 && glm::distance(GetObject()->Position(), TargetPosition) > backDistance) {
        steer = steer >= 0 ? 1 : -1;
        throttle = 0;
    }
    Drive(steer, throttle);
}

} // namespace Client::Tank
