#include "ai/TankAIMoveController.h"

#include <cmath>

#include "battle/session/BattleManager.h"
#include "engine/scene/Object.h"
#include "tank/GameTank.h"
#include "tank/drive/DriveEngineBaseController.h"

using Engine::Vector3;

namespace Client::Tank {

namespace {

constexpr float arrived = 5;     // from the destination
constexpr float straightOn = 8;  // degrees off the way
constexpr float behind = 0.01f;  // to the side of straight back, where it turns right
constexpr float noSteering = 15; // degrees from straight ahead or back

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
    if (Astern) return Drive(0, -1);
    if (TargetPosition == Vector3(0)) return;
    if (glm::distance(GetObject()->Position(), TargetPosition) < arrived) return Drive(0, 0);
    agent->SetDestination(TargetPosition);
    Follow(agent->DesiredVelocity());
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
    if (!IsCirclingTarget && Engine::Angle(way, Engine::kForward) > straightOn) {
        steer = way.x > -behind ? 1.0f : -1.0f;
        throttle = 0;
    }
    const float fromRight = Engine::Angle(Vector3(steer, 0, throttle), Engine::kRight);
    if (fromRight > 90 - noSteering && fromRight < 90 + noSteering) steer = 0;
    if (IsCirclingTarget && throttle < 0 &&
        glm::distance(GetObject()->Position(), TargetPosition) > backDistance) {
        steer = steer >= 0 ? 1 : -1;
        throttle = 0;
    }
    Drive(steer, throttle);
}

} // namespace Client::Tank
