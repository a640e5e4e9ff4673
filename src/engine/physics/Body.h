#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace Engine {

class Physics;
struct BodyState;

// The movements that a body can be kept from: along the world's axes, and turns about its own.
enum class Axes : std::uint8_t {
    None = 0,
    PositionX = 1,
    PositionY = 2,
    PositionZ = 4,
    Position = 7,
    RotationX = 8,
    RotationY = 16,
    RotationZ = 32,
    Rotation = 56,
    All = 63
};
constexpr Axes operator|(Axes a, Axes b) {
    return static_cast<Axes>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr bool operator&(Axes a, Axes b) { return (static_cast<int>(a) & static_cast<int>(b)) != 0; }

// Limits for every body, in radians and units per second.
inline constexpr float kMostTurnSpeed = 7;
inline constexpr float kMostSpeed = 1000;

// Moves its object by forces. The colliders on the object and below it are its shape, but for those below
// another Body. It stands where its object stands: moving either moves both at once.
//
// Values that aren't finite are refused with an error line and change nothing.
class Body : public Component {
public:
    Body();
    ~Body() override;

    Vector3 Position() const { return GetObject()->Position(); }
    Quaternion Rotation() const { return GetObject()->Rotation(); }
    void SetPosition(const Vector3& point);
    void SetRotation(const Quaternion& turn);

    // The speed of the centre of mass, in the world, and of the turn, in radians per second.
    Vector3 Velocity() const;
    Vector3 AngularVelocity() const;
    void SetVelocity(const Vector3& speed);
    void SetAngularVelocity(const Vector3& speed);

    // Forces act during the next step, impulses at once. Both are given in the world's axes, the torque in
    // the body's own.
    void AddForce(const Vector3& force, const Vector3& at);
    void AddImpulse(const Vector3& impulse, const Vector3& at);
    void AddTorque(const Vector3& torque);

    // A kinematic body feels no force and rides along with the object above its own, as turrets and guns do.
    bool IsKinematic() const { return kinematic; }
    void SetKinematic(bool on);
    bool HasGravity() const { return gravity; }
    void SetGravity(bool on);

    float Mass() const { return mass; }
    void SetMass(float weight);
    // In the object's frame.
    const Vector3& CenterOfMass() const { return centerOfMass; }
    void SetCenterOfMass(const Vector3& point);
    // Share of the speed that is lost in a second, 0 to 1.
    void SetDrag(float linear, float angular);
    // About the body's own up axis, for bodies on wheels.
    float MaxTurnSpeed() const { return maxTurnSpeed; }
    void SetMaxTurnSpeed(float speed);

    // Keeps the body from these movements; what several owners hold adds up. Axes::None lets go of what this
    // owner held.
    void Hold(std::string_view owner, Axes axes);
    Axes Held() const { return held; }

private:
    friend class Contacts;
    friend class Solver;
    friend class Wheel;
    friend struct BodyState;
    friend struct WheelStep;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    bool Accepts(const char* what, bool sound) const;
    BodyState& Ready() const;

    float mass = 1;
    float drag = 0;
    float angularDrag = 0.05f;
    float friction = 0.5f;
    Vector3 centerOfMass{0};
    bool kinematic = false;
    bool gravity = true;

    float maxTurnSpeed = kMostTurnSpeed;
    std::vector<std::pair<std::string, Axes>> holds;
    Axes held = Axes::None;
    std::unique_ptr<BodyState> state;
    Physics* physics = nullptr; // none while the body is switched off
};

} // namespace Engine
