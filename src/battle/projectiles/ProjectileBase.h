#pragma once

#include <cstdint>
#include <string>

#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Client::Battle {

// Whatever is shot. Every client flies it; it hands its hits to the armour that it strikes.
class ProjectileBase : public Engine::Component {
public:
    virtual const Engine::Vector3& CurrentVelocity() const { return currentVelocity; }
    virtual void Launch() {}

    float Penetration = 100;
    std::int64_t PlayerId = 0; // who fired
    std::int32_t ProjectileId = 0;
    std::int32_t WeaponId = 0;
    std::int64_t OwnerId = 0; // whose client simulates the shooter
    Corvane::Ironvale::Common::WeaponType WeaponType{};
    float Velocity = 0;
    float ExplosoinRadius = 0;
    float LifeTime = 5;
    Engine::Vector3 TargetPos{0};
    std::string APExplosionFXName, HitNotBreakdownFXName, JumpFXName, HitGroundFXName, HitSnowGroundFXName;
    std::string HitBuildingProtectFXName = "P_protect_bomb";
    std::string HitEnemyBuildingProtectFXName = "P_protect_bomb02";

protected:
    Engine::Vector3 currentVelocity{0};
};

} // namespace Client::Battle

using Client::Battle::ProjectileBase;
