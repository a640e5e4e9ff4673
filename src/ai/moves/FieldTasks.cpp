/*
 * Gives the driver a destination that suits the kind of battle: the enemy's base, a combat zone, a
 * capture circle, the storm's centre or a search point. Where there is something to choose,
 * OnStart chooses it, and OnUpdate renews the place or picks another on arrival. The tasks do not
 * finish by themselves, as their updates return Running.
 */
#include "ai/moves/FieldTasks.h"

#include "ai/Circles.h"
#include "battle/field/CaptureModeManager.h"
#include "battle/field/Storm.h"
#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/core/RandomSource.h"
#include "tank/fire/Ballistics.h"

using Client::Tank::FlatDistance;
using Engine::RandomSource;
using Engine::TreeResult;
using Engine::Vector3;

namespace Storm = Client::Battle::Storm;

namespace Tank::AI::Actions {

namespace {

constexpr int kMostTries = 30;

const BattlePrototype& CurrentBattle() { return *BattleManager::Instance->BattlePrototype; }

Vector3 PlaceOf(const Pb::PbPoint& point) { return {point.x(), point.y(), point.z()}; }

} // namespace

void AITankMoveToBase::OnStart() {
    const auto base = BattleManager::Instance->GetGameEnemyBuilderByAllience(tank()->Alliance());
    if (!base) return;
    centerPoint = base->GetObject()->Position();
    DriveTo(centerPoint);
}

TreeResult AITankMoveToBase::OnUpdate() {
    // Zero means that OnStart found no base, and the tank is not sent to the origin.
    if (centerPoint != Vector3(0)) DriveTo(centerPoint);
    return TreeResult::Running;
}

void AITankMoveToBattleZone::OnStart() {
    if (CurrentBattle().CombatZones.empty()) return;
    const auto own = tank()->GetObject();
    // Just above 180 degrees, the widest angle there can be, so that even a zone straight behind
    // is taken when it is the only one.
    float least = 181;
    for (const CombatZone& zone : CurrentBattle().CombatZones) {
        const Vector3 place = View::Reachable(PlaceOf(zone.Location)).value_or(PlaceOf(zone.Location));
        const float angle = Engine::Angle(own->Forward(), place - own->Position());
        if (angle >= least) continue;
        least = angle;
        targetPos = place;
    }
    driver()->TargetPosition = targetPos;
}

// --- circles

void AITankMoveToCaptureCircle::Choose() {
    const auto& manager = CaptureModeManager::Instance;
    const Vector3 own = tank()->GetObject()->Position();
    Engine::Ref<CapturePoint> nearest;
    float distance = 10'000;
    if (manager)
        for (const auto& [number, point] : manager->GetCapturePoint()) {
            // An empty point gets the best distance so far and therefore fails the next test.
            const float away = point ? FlatDistance(own, point->GetObject()->Position()) : distance;
            if (away >= distance || !Circles::IsOpen(number, tank()->Alliance())) continue;
            nearest = point;
            distance = away;
        }
    for (int i = 0; nearest && i < kMostTries; ++i) {
        const Engine::Vector2 off = RandomSource::Current().InDisc() * manager->GetRadius();
        // Moves the place 2 further from the centre: a length of 8 is stretched by 10 / 8 = 1.25.
        // A length of 0 has no direction, and the test avoids dividing by it.
        const float length = glm::length(off), stretch = length > 0 ? (length + 2) / length : 0;
        const Vector3 place = nearest->GetObject()->Position() + Vector3(off.x, 0, off.y) * stretch;
        if (const auto reachable = View::Reachable(place)) {
            driver()->TargetPosition = *reachable;
            return;
        }
    }
}

TreeResult AITankMoveToCaptureCircle::OnUpdate() {
    // Within 10 of the destination counts as arrival. The nearest circle is looked up again then,
    // so the tank stays in its circle or leaves for another once that one fails IsOpen.
    if (glm::distance(tank()->GetObject()->Position(), driver()->TargetPosition) < 10) Choose();
    return TreeResult::Running;
}

// --- the storm

TreeResult AITankMoveToStormCircle::OnUpdate() {
    DriveTo(Storm::Center());
    return TreeResult::Running;
}

void AITankMoveToSearchPoint::Choose(bool outOfStorm) {
    const auto& places = CurrentBattle().AiSearchLocations;
    if (places.empty()) return;
    for (int i = 0; i < kMostTries; ++i) {
        // The upper bound is exclusive, so the index stays inside the list.
        const auto index = RandomSource::Current().Integer(0, static_cast<std::int64_t>(places.size()));
        const Vector3 place = PlaceOf(places[static_cast<std::size_t>(index)].Location);
        // When the storm has reached all these places, the tank goes towards one as far as it can.
        if (outOfStorm && View::IsLost(place) && i + 1 < kMostTries) continue;
        // A place without a reachable spot is used as it is, and moved out of the storm last.
        targetPos = View::OutOfStorm(View::Reachable(place).value_or(place));
        break;
    }
    driver()->TargetPosition = targetPos;
}

TreeResult AITankMoveToSearchPoint::OnUpdate() {
    if (targetPos == Vector3(0)) return TreeResult::Running;
    // The storm may have changed since the last update, so the place is corrected before the
    // driver is asked about arrival.
    driver()->TargetPosition = targetPos = View::OutOfStorm(targetPos);
    if (driver()->HasArrived()) {
        Engine::EngineLog::Error("search!!!!!!!!!!!!!!!!!!!!");
        Choose(true);
    }
    return TreeResult::Running;
}

} // namespace Tank::AI::Actions
