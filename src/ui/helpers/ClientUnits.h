#pragma once

#include "engine/core/Math.h"

namespace Client {

// From the tables' numbers of the real world to those of the battle's physics, and how curved shots fly; a
// part of ClientUtil.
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

    // Whether a shot passes the scenery, taken as two straight lines over its highest point. The pitch is
    // that of the barrel: raised, it is below 0.
    static bool NoObstacleOnTrajectory(const Engine::Vector3& start, const Engine::Vector3& end, float speed,
                                       float gravity, float pitch);
};

} // namespace Client
