#pragma once

#include "engine/core/Math.h"

namespace Client {

// Converts the tables' numbers of the real world to those of the battle's physics, and tells how curved shots
// fly; a part of ClientUtil.
class ClientUnits {
public:
    static float GetGameMassByWorld(float tonnes);
    static float GetGameVelocityByWorld(float kilometresPerHour);
    static float GetWorldVelocityByGame(float speed);
    static float GetGamePowerByHorsePower(float horsePower);

    // Downwards, so below 0.
    static float MortarGravity();
    static float RocketGravity();
    static float GunShotMissileGravity();
    static float BallisticMissileGravity();
    static float BallisticMissileLaunchAngle; // degrees

    // Whether a shot flies clear of the scenery. Its path is taken as two straight lines over the highest
    // point. The pitch is the barrel's: below 0 when it is raised.
    static bool NoObstacleOnTrajectory(const Engine::Vector3& start, const Engine::Vector3& end, float speed,
                                       float gravity, float pitch);
};

} // namespace Client
