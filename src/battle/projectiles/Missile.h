#pragma once

#include <cstdint>

#include "battle/projectiles/Bullet_Control_CS.h"
#include "engine/physics/Body.h"

namespace Client::Battle {

// Follows its target. The physics moves it; it only turns its nose.
class Missile : public Bullet_Control_CS {
public:
    Engine::Vector3 CurrentVelocity() const override;
    void Launch() override;
    void Despawn() override;
    void MakeProjectileStill() override;
    void WaitForDespawn(float seconds) override;

    float TurnSpeed = 45; // degrees a second
    std::int64_t TargetPlayerId = 1;
    float DiveDistance = 0; // an anti-tank missile climbs until its target is so near,
    float ClimbTime = 0;    // or for so many seconds
    bool IsAntiTankMissile = false;

protected:
    void OnPhysicsStep() override;
    void OnDestroy() override;

private:
    void TrackTarget();
    Engine::Vector3 GetTargetPosition() const;
    float GetTargetHorizontalDistance() const;
    bool IsTimeToTrack() const;

    static constexpr float lockPositionFactor = 0.2f; // of the target's height, below its centre
    double launchAt = 0;                              // engine time
    bool isTracking = false;
    Engine::Ref<Engine::Body> rigid;
};

} // namespace Client::Battle

using Client::Battle::Missile;
