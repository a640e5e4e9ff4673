#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace Engine {

class Body;

// A sprung wheel of the nearest Body above. Its centre, when the spring is fully pressed in, is "center" in
// its object's frame; from there it springs down by "suspensionDistance". Lengths grow with the object.
//
// The plain numbers may be written at any time and hold until they are written again. A wheel that is
// switched off gives no force and stands on nothing.
class Wheel : public Component {
public:
    float motorTorque = 0;
    float brakeTorque = 0;
    float steerAngle = 0; // degrees, positive to the right

    Vector3 center{0};
    float radius = 0.45f;
    float suspensionDistance = 0.3f;
    float mass = 20;
    float dampingRate = 0.25f;
    // x is the grip, as a multiple of the load on the wheel. y has no effect.
    Vector2 forwardFriction{1, 0.5f};
    Vector2 sidewaysFriction{1, 0.75f};

    bool IsGrounded() const { return grounded; }
    const Vector3& GroundNormal() const { return normal; } // where it stands or stood last
    // Where the wheel itself is now, sprung, steered and rolled.
    Vector3 WorldPosition() const;
    Quaternion WorldRotation() const;

private:
    friend struct BodyState;
    friend struct WheelStep;
    void OnEnable() override;
    void OnDisable() override;

    Object* object = nullptr; // its own
    Body* body = nullptr;     // the body that it carries, or none
    bool grounded = false;
    Vector3 normal{0, 1, 0};
    float drop = 0;   // of the wheel below its centre, as a share of the suspension distance
    float rolled = 0; // degrees
    float springImpulse = 0, stopImpulse = 0; // of the last step: the solver goes on from there
};

} // namespace Engine
