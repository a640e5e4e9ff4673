/*
 * Scales table values by fixed factors and, for speeds, by a configured share that both directions
 * of the conversion read, so they stay inverse to each other. The gravities of curved shots are
 * multiples of the physics world's own and follow it when it changes. NoObstacleOnTrajectory takes
 * such a gravity to find the peak of a shot and then casts two rays.
 */
#include "ui/helpers/ClientUnits.h"

#include <cmath>

#include "data/config/BaseConfigManager.h"
#include "engine/physics/Physics.h"

using Engine::Vector3;

namespace Client {

namespace {

// How fast tanks drive in the game, as a share of what the tables say.
float SpeedShare() {
    // The option is a percentage: 70 gives 0.7. It must not be 0, as GetWorldVelocityByGame
    // divides by it.
    return static_cast<float>(BaseConfigManager::Instance()->GetOption("speedlimit_factor", 70)) / 100;
}

float Gravity() { return Engine::Physics::Current().Gravity().y; }

bool IsFree(const Vector3& from, const Vector3& to) {
    return !Engine::Physics::Current().Ray(from, to - from, glm::distance(from, to), Engine::Layers::kSight,
                                           Engine::Triggers::Ignore);
}

} // namespace

float ClientUnits::BallisticMissileLaunchAngle = 30;

float ClientUnits::GetGameMassByWorld(float tonnes) { return tonnes * 1000 / 5; }

// At a share of 0.7, 36 km/h is 10 m/s and becomes 7.
float ClientUnits::GetGameVelocityByWorld(float kilometresPerHour) {
    return kilometresPerHour * 1000 / 3600 * SpeedShare();
}

float ClientUnits::GetWorldVelocityByGame(float speed) { return speed / 1000 * 3600 / SpeedShare(); }

float ClientUnits::GetGamePowerByHorsePower(float horsePower) { return horsePower * 735; }

float ClientUnits::MortarGravity() { return 16 * Gravity(); }
float ClientUnits::RocketGravity() { return 4 * Gravity(); }
float ClientUnits::GunShotMissileGravity() { return 0.5f * Gravity(); }
float ClientUnits::BallisticMissileGravity() { return 8 * Gravity(); }

bool ClientUnits::NoObstacleOnTrajectory(const Vector3& start, const Vector3& end, float speed, float gravity,
                                         float pitch) {
    const float angle = -pitch * Engine::kDegreesToRadians;
    const float forward = std::cos(angle) * speed, up = std::sin(angle) * speed;
    const Vector3 halfWay = Vector3(end.x - start.x, 0, end.z - start.z) * 0.5f;
    // The peak is taken to lie halfway. At speed 20, pitch -30 and gravity -10, a half distance of
    // 17.32 takes 1 s, and the peak is 10 - 5 = 5 above the start.
    const float seconds = glm::length(halfWay) / forward;
    Vector3 apex = start + halfWay;
    apex.y = start.y + (up * seconds + seconds * (gravity * 0.5f * seconds));
    return IsFree(start, apex) && IsFree(apex, end);
}

} // namespace Client
