#pragma once

#include "engine/core/Math.h"
#include "engine/physics/Body.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"

namespace Client::Tank {

class GameTank;

// Turns a turret towards the aim point, and knows at which angle a shell has to leave the gun to get there.
// In menus it only keeps the turret in line with the hull.
class Turret_Horizontal_CS : public Engine::Component {
public:
    // Has to be called again when the turret was put back by hand.
    void Initialize();

    const Engine::Vector3& TargetPosition() const { return targetPosition; }
    void TargetPosition(const Engine::Vector3& point) { targetPosition = point; }

    // The tangent of the angle at which the current weapon hits the target, or else UnReachableAngleTan.
    float CalculateLaunchAngleTan(const Engine::Vector3& target, const Engine::Vector3& launch) const;
    Engine::Vector3 CalculateLaunchDirection(const Engine::Vector3& target,
                                             const Engine::Vector3& launch) const; // of any length
    // Degrees from the hull's forward axis, positive to the right. Also sets launch angle and turning speed.
    float CalculateTargetAngle(const Engine::Vector3& target, const Engine::Vector3& launch);
    float CalculateHorizontalTargetAngle();

    float LaunchAngleTan() const { return launchAngleTan; }
    float TargetAngle() const { return turretTargetAngle; }
    const Engine::Ref<Engine::Body>& Rigid() const { return rigid; }
    Engine::Quaternion WorldRotation() const; // that the turret turns to

    static float UnReachableAngleTan; // 45 degrees: the farthest shot

    float Speed_Mag = 10; // degrees a second
    float Turn_Rate = 0;  // how much of that the last step used, -1 to 1
    float Bullet_Velocity = 250;
    float Gravity = -9.8f;     // of the current weapon's shells
    float OPEN_FIRE_ANGLE = 1; // degrees off the target at which it counts as ready
    float BackRangeAngle = 60; // of the sector at the back where the gun has limits of its own
    bool IsBreakdown = false, IsAmmobayBreakdown = false;
    bool Is_Ready = true;

protected:
    void OnStart() override { Initialize(); }
    void OnPhysicsStep() override { TurretTracking(); }
    int StageOrder() const override { return Engine::StageOrders::kTurret; }

private:
    void TurretTracking();
    bool IsHeld() const; // it can't turn now

    Engine::Vector3 targetPosition{0};
    Engine::Ref<GameTank> tank;
    Engine::Ref<Engine::Body> rigid;
    float turnSpeed = 10;
    float angleY = 0; // from the hull
    float launchAngleTan = 0;
    float turretTargetAngle = 0;
};

} // namespace Client::Tank

using Client::Tank::Turret_Horizontal_CS;
