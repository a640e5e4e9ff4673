#pragma once

#include "engine/physics/Wheel.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// A visible wheel that follows its wheel of the physics.
class TankRoadWheel : public Engine::Component {
public:
    // A wheel that is switched off carries nothing, but goes on turning.
    bool WheelEnabled() const { return wheelEnabled; }
    void WheelEnabled(bool on);
    bool IsGrounded() const { return wheelEnabled && Wheel->IsGrounded(); }
    bool HasWheeSkid() const; // it leaves marks on the ground

    // Called by the drive once a frame. Spin in degrees a second. The player's tank is treated as any other.
    void ApplyLocalPositionToVisulas(float spin, bool isPlayer);

    // For tanks that stand on a few of their wheels. The friction becomes this multiple of the template's.
    void SetWheelSuspensionRigidConnection();
    void SetFrictionMultiple(float multiple);

    Engine::Ref<Engine::Wheel> Wheel;
    bool IsLeft = false;
    bool IsSteerWheel = false;

protected:
    void OnCreate() override;

private:
    void SetWorldPosition();

    Engine::Vector2 originForwardFriction{0}, originSideFriction{0};
    float originDampingRate = 0;
    bool wheelEnabled = true;
};

} // namespace Client::Tank

using Client::Tank::TankRoadWheel;
