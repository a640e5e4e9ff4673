/*
 * Gives barrels their common angle rules: the rotation of a shot, the pitch limits for the
 * turret's present yaw, and the target as the camera shows it.
 */
#include "tank/fire/CannonBase.h"

#include <cmath>

#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"
#include "tank/fire/Turret_Horizontal_CS.h"

using namespace Engine;

namespace Client::Tank {

Quaternion CannonBase::GetFireRotation() { return GetObject()->Rotation(); }

float CannonBase::ClampAngle(float degrees) { return DeltaAngle(0, degrees); }

const Vector2& CannonBase::LimitsNow() const {
    const float yaw = ClampAngle(turret->GetObject()->LocalEuler().y);
    // With a BackRangeAngle of 60 the rear begins at 150: a yaw of 200 becomes -160 and selects
    // BackAngleRange.
    return std::abs(yaw) >= 180 - turret->BackRangeAngle / 2 ? BackAngleRange : AngleRange;
}

Vector3 CannonBase::Shown(const Vector3& target) const {
    const Ref<Camera> camera = Camera::Main(GetWorld());
    if (!camera) return target;
    const Object& eye = *camera->GetObject();
    return target + eye.Position() - eye.WorldPose().position;
}

} // namespace Client::Tank
