/*
 * Reports a wheel to its body when it is switched on or off, and derives its visible pose from
 * what the last step left in it.
 */
#include "engine/physics/Wheel.h"

#include "engine/physics/BodyState.h"

namespace Engine {

void Wheel::OnEnable() {
    object = GetObject().Get();
    if (const Ref<Body> above = object->GetInParents<Body>()) above->state->wheelsChanged = true;
}

void Wheel::OnDisable() {
    if (body) {
        std::erase(body->state->wheels, this);
        body->state->wheelsChanged = true;
    }
    body = nullptr;
    grounded = false;
    springImpulse = stopImpulse = 0;
}

Vector3 Wheel::WorldPosition() const {
    // Off the ground the wheel hangs at the full length of its spring.
    const float down = grounded ? drop : suspensionDistance;
    return GetObject()->ToWorldPoint(center - kUp * down);
}

Quaternion Wheel::WorldRotation() const {
    return GetObject()->Rotation() * AngleAxis(steerAngle, kUp) * AngleAxis(rolled, kRight);
}

} // namespace Engine
