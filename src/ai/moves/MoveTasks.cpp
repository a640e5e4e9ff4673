#include "ai/moves/MoveTasks.h"

#include <array>
#include <cmath>

#include "engine/core/RandomSource.h"
#include "tank/fire/Ballistics.h"

using Client::Tank::FlatDistance;
using Engine::RandomSource;
using Engine::Ref;
using Engine::TreeResult;
using Engine::Vector3;

namespace Tank::AI::Actions {

void AITankMoveToTarget::OnStart() {
    if (!target.Get() || !driver()) return;
    targetPos = target.Get()->Position();
    for (int i = 0; i < 30; ++i)
        if (const auto place =
                View::Reachable(target.Get()->Position() + RandomSource::Current().InBall() * 30.0f, 1)) {
            targetPos = *place;
            break;
        }
    driver()->TargetPosition = targetPos;
}

// --- chase

void AITankChaseTarget::OnStart() {
    targetOldPosition = Vector3(0);
    isChaseTarget.Set(true);
}

TreeResult AITankChaseTarget::OnUpdate() {
    if (!target.Get() || glm::distance(target.Get()->Position(), targetOldPosition) < interval)
        return TreeResult::Running;
    if (const auto place = View::Reachable(target.Get()->Position(), 10)) {
        driver()->TargetPosition = *place;
        targetOldPosition = *place;
    }
    return TreeResult::Running;
}

// --- circle

TreeResult AITankCircleTarget::OnUpdate() {
    if (!target.Get()) return TreeResult::Failure;
    // The tank steers while it drives, as one that stands is hit. When it got nowhere it turns on the spot,
    // which takes less room.
    const Vector3 place = tank()->GetObject()->Position();
    driver()->IsCirclingTarget = glm::distance(place, lastPlace) > 3;
    lastPlace = place;
    Circle(target.Get()->Position());
    return TreeResult::Running;
}

// Goes round in the direction that the tank heads already. When it heads for the target or away from it, the
// direction stays, or the tank would change its mind each second while it turns.
void AITankCircleTarget::Circle(const Vector3& center) {
    constexpr float kTurnsRound = 0.8f, kTooNear = 10;
    const Ref<Engine::Object> own = tank()->GetObject();
    const Vector3 level(1, 0, 1), away = (own->Position() - center) * level, ahead = own->Forward() * level;
    const float across = glm::cross(Engine::Normalized(away), Engine::Normalized(ahead)).y;
    if (side == 0 || std::abs(across) > kTurnsRound) side = across < 0 ? -1.0f : 1.0f;
    Vector3 place = center;
    for (const float way : {side, -side})
        for (int step = 1; step <= 4; ++step) {
            const Vector3 turned = Engine::FromEuler({0, way * 30 * static_cast<float>(step), 0}) * away;
            place = View::OutOfStorm(center + Engine::Normalized(turned) * radius);
            if (FlatDistance(place, own->Position()) < kTooNear) continue; // the tank would stop there
            if (const auto reachable = View::Reachable(place, 1)) {
                driver()->TargetPosition = *reachable;
                return;
            }
        }
    driver()->TargetPosition = place;
}

void AITankCircleTarget::OnEnd() {
    if (GetObject() && driver()) driver()->IsCirclingTarget = false;
}

// --- patrol

void AITankPatrol::PickCenter() {
    const View::Objects enemies = View(*tank()).Enemies();
    if (enemies.empty()) return;
    const auto last = static_cast<std::int64_t>(enemies.size()) - 1; // the last is never picked, unless alone
    centerPoint = enemies[static_cast<std::size_t>(RandomSource::Current().Integer(0, last))]->BornPosition;
}

TreeResult AITankPatrol::OnUpdate() {
    if (centerPoint == Vector3(0)) PickCenter();
    if (centerPoint != Vector3(0)) DriveTo(centerPoint);
    return TreeResult::Running;
}

// --- the rest

TreeResult AITankRunAway::OnUpdate() {
    if (View::IsLost(tank()->BornPosition)) return TreeResult::Failure; // the tank would burn there
    driver()->TargetPosition = tank()->BornPosition;
    return TreeResult::Running;
}

TreeResult AITankStop::OnUpdate() {
    driver()->TargetPosition = tank()->GetObject()->Position();
    return TreeResult::Running;
}

TreeResult AITankAstern::OnUpdate() {
    driver()->Astern = true;
    return TreeResult::Running;
}

TreeResult AITankGetRandomDirection::OnUpdate() {
    constexpr std::array kWays{Vector3(0, 0, 1), Vector3(0, 0, -1), Vector3(-1, 0, 0), Vector3(1, 0, 0)};
    direction.Set(kWays.at(static_cast<std::size_t>(RandomSource::Current().Integer(0, 4))) * 10.0f);
    return TreeResult::Success;
}

} // namespace Tank::AI::Actions
