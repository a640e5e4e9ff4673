#include "tank/fire/CannonBase.h"

#include <cmath>

#include "engine/scene/Object.h"
#include "tank/fire/Turret_Horizontal_CS.h"

using namespace Engine;

namespace Client::Tank {

Quaternion CannonBase::GetFireRotation() { return GetObject()->Rotation(); }

float CannonBase::ClampAngle(float degrees) { return DeltaAngle(0, degrees); }

const Vector2& CannonBase::LimitsNow() const {
    const float yaw = ClampAngle(turret->GetObject()->LocalEuler().y);
    return std::abs(yaw) >= 180 - turret->BackRangeAngle / 2 ? BackAngleRange : AngleRange;
}

} // namespace Client::Tank
