#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/physics/Body.h"
#include "engine/physics/Wheel.h"

// How a tank's drive input becomes torques and forces. The drive engine's component keeps the state and calls
// these functions; they know nothing of battles.
namespace Client::Tank {

// What is driven. The wheels of a side are sorted from back to front and pair up by index.
struct DriveGear {
    Engine::Ref<Engine::Body> body;
    std::vector<Engine::Ref<Engine::Wheel>> leftWheels, rightWheels, steerWheels;
    float boxLength = 0;  // of the box that collides
    float turnLength = 0; // of the hull, with the tank's scale

    int EnabledWheels() const;
    int GroundedWheels() const;
    // The slope of the ground under the wheels along the tank, in degrees, positive when it looks downhill.
    float GroundPitch() const;
};

// Speeds are units a second, turns radians a second.
struct DriveState {
    float maxSpeed = 0; // on the present slope, with the present engine damage
    float maxAngularSpeed = 0;
    float maxBackSpeed = 0;
    float originalMaxSpeed = 0;
    float originalMaxBackSpeed = 0;
    float enginePower = 0;
    float originalPower = 0;

    float maxForce = 0;
    float perWheelMotor = 0;
    float perWheelBrakeMotor = 0;
    float dragFactor = 0;
    float backDragFactor = 0;
    float turnTorque = 0;
    float currentTurnTorque = 0;
    float accelaration = 0;
    Engine::Vector2 inputData{0}; // steer, throttle

    float decorativeForceDelayTime = 0.05f;
    float decorativeForceDuration = 0.3f;
    float decorativeForceTimer = 0;
    bool noInput = true;
    bool backward = false;
};

// How fast the turning torque builds up. Wheeled tanks lose "more" as they near their speed limit.
struct TurnRates {
    float least = 2;
    float more = 8;
};

// maxAngularSpeed is in degrees a second; "acceleration" is the one on flat ground.
void SetDriveProperties(DriveState& state, const DriveGear& gear, float maxSpeed, float maxBackSpeed,
                        float power, float maxAngularSpeed, float acceleration);
// To be called after a change of limits, power or wheels.
void ComputeForces(DriveState& state, const DriveGear& gear);

// One physics step by the present input. A tank that nods lifts its nose to start and lowers it to stop.
void Drive(DriveState& state, const DriveGear& gear, bool nods, const TurnRates& rates = {});
// One physics step without input.
void Brake(DriveState& state, const DriveGear& gear);

// Turns the hull by an angle in degrees, as far as one step allows; writes the input for that step.
void AimHull(DriveState& state, const DriveGear& gear, float angle);

} // namespace Client::Tank
