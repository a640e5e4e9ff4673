#pragma once

#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

class GameTank;
class Turret_Horizontal_CS;

// What lifts a barrel towards the aim point. Its pitch is below 0 when the barrel points above the horizon.
class CannonBase : public Engine::Component {
public:
    using WeaponKind = Corvane::Ironvale::Common::WeaponType;

    virtual Engine::Quaternion GetFireRotation(); // of the next shot

    const Engine::Vector3& TargetPosition() const { return targetPosition; }
    void TargetPosition(const Engine::Vector3& point) { targetPosition = point; }

    // Set by the fire control from the weapon's record.
    Engine::Vector2 AngleRange{0};     // lowest and highest pitch
    Engine::Vector2 BackAngleRange{0}; // with the turret to the rear
    float Speed_Mag = 5;               // degrees a second
    float Gravity = -9.8f;             // of the weapon's shells
    float MovementShotDispersion = 0, RotationShotDispersion = 0, FireShotDispersion = 0;
    float SightingDispersion = 0; // what broken sights add
    float AimTime = 0;
    float Accuracy = 0; // half the width of the cone at rest, in hundredths of a radian
    WeaponKind WeaponType{};
    bool Is_Ready = false;
    float Bullet_Velocity = 0;

protected:
    static float ClampAngle(float degrees); // to (-180, 180]
    // The pitch limits for where the turret points now.
    const Engine::Vector2& LimitsNow() const;
    // The target, moved by as much as this picture moves the player's camera.
    Engine::Vector3 Shown(const Engine::Vector3& target) const;

    Engine::Vector3 targetPosition{0};
    float angleX = 0;
    Engine::Vector3 currentLocalAngles{0};
    Engine::Ref<Turret_Horizontal_CS> turret;
    Engine::Ref<GameTank> tank;
};

} // namespace Client::Tank

using Client::Tank::CannonBase;
