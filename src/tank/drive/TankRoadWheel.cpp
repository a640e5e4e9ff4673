#include "tank/drive/TankRoadWheel.h"

#include "engine/scene/World.h"
#include "tank/drive/TankWheelSkid.h"

namespace Client::Tank {

using Engine::Vector3;

namespace {
constexpr float kRigid = 0.08f; // almost no spring travel
}

void TankRoadWheel::OnCreate() {
    originForwardFriction = Wheel->forwardFriction;
    originSideFriction = Wheel->sidewaysFriction;
    originDampingRate = Wheel->dampingRate;
}

void TankRoadWheel::WheelEnabled(bool on) {
    wheelEnabled = on;
    Wheel->GetObject()->SetActive(on);
}

bool TankRoadWheel::HasWheeSkid() const { return Wheel->Get<TankWheelSkid>() != nullptr; }

void TankRoadWheel::ApplyLocalPositionToVisulas(float spin, bool) {
    if (wheelEnabled) SetWorldPosition();
    if (spin == 0) return;
    Engine::Object& shown = *GetObject();
    if (wheelEnabled && IsSteerWheel && Wheel->steerAngle != 0)
        shown.SetRotation(Wheel->WorldRotation());
    else
        shown.SetLocalRotation(shown.LocalRotation() *
                               Engine::AngleAxis(spin * GetWorld().FrameSeconds(), Engine::kRight));
}

// Puts the wheel on the ground, where the physics has just found it.
void TankRoadWheel::SetWorldPosition() { GetObject()->SetPosition(Wheel->WorldPosition()); }

void TankRoadWheel::SetWheelSuspensionRigidConnection() {
    // At rest a spring is half pressed in, so half of the lost travel keeps the tank at its height.
    const float lost = Wheel->suspensionDistance - kRigid;
    Wheel->suspensionDistance = kRigid;
    Engine::Object& mount = *Wheel->GetObject();
    mount.SetLocalPosition(mount.LocalPosition() - Vector3(0, lost / 2, 0));
}

void TankRoadWheel::SetFrictionMultiple(float multiple) {
    Wheel->forwardFriction = originForwardFriction * multiple;
    Wheel->sidewaysFriction = originSideFriction * multiple;
    Wheel->dampingRate = originDampingRate * multiple;
}

} // namespace Client::Tank
