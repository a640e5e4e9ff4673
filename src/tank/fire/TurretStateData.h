#pragma once

#include "data/records/Enumerations.h"
#include "engine/core/Math.h"

namespace Client::Tank {

// What the crosshair shows of the player's gun.
struct TurretStateData {
    bool isReady = false;
    bool isLockTarget = false;             // nothing fills it
    Engine::Vector3 aimPosition{0};        // where a shot would land
    Engine::Vector3 lockTargetPosition{0}; // where the shot should land
    float currentAccuracy = 0, accuracy = 0;
    float raidus = 0; // of the cone at the aim point
    float aoeRadius = 0;
    WeaponType weapon{};
};

} // namespace Client::Tank

using Client::Tank::TurretStateData;
