/*
 * Moves a tank through one physics step by torques on its wheels and forces on its hull. Drive
 * measures the slope, then LimitSpeed derives speed limits and forces from it, RunMotor drives,
 * steers or brakes the wheels, TurnHull twists the hull and DragAtLimit holds the speed.
 * LimitSpeed must come first, since the later stages read what it leaves in DriveState.
 * SetDriveProperties has to fill that state beforehand. AimHull moves nothing by motor: it leaves
 * a steering input for Drive, or sets the last bit of the turn directly.
 */
#include "tank/DriveRules.h"

#include <algorithm>
#include <cmath>

#include "engine/physics/Physics.h"

namespace Client::Tank {

using namespace Engine;

namespace {

constexpr float kNod = 0.06f;       // more would lift the front wheels, and with them the grip
constexpr float kStandstill = 0.1f; // a faster tank stops at once when the throttle points against its motion

// Zero counts as positive, so level ground and an idle throttle both give 1.
float Sign(float value) { return value >= 0 ? 1.0f : -1.0f; }

// A limit or a time of 0 makes a force infinite or NaN: such a force counts as 0.
float OrNothing(float force) { return std::isfinite(force) ? force : 0; }

template <class Action>
void ForWheels(const DriveGear& gear, Action&& action) {
    for (const auto* side : {&gear.leftWheels, &gear.rightWheels})
        for (const Ref<Wheel>& wheel : *side)
            action(*wheel);
}

// Mass of the hull with the wheels that turn under it.
float WholeMass(const DriveGear& gear) {
    // The first wheel on the left stands for all the others; a tank without one makes at() throw.
    return gear.body->Mass() + gear.leftWheels.at(0)->mass * static_cast<float>(gear.EnabledWheels());
}

float ForwardSpeed(const DriveGear& gear) {
    return glm::dot(gear.body->Velocity(), gear.body->Rotation() * kForward);
}

Vector3 GroundNormal(const DriveGear& gear) {
    Vector3 sum(0);
    ForWheels(gear, [&](const Wheel& wheel) {
        if (wheel.IsGrounded()) sum += wheel.GroundNormal();
    });
    return Normalized(sum);
}

// Limits fall with the slope that is climbed, and with the power that a broken engine has lost. A tank
// without throttle counts as driving forward.
void LimitSpeed(DriveState& state, const DriveGear& gear, float pitch) {
    state.maxSpeed = state.originalMaxSpeed;
    state.maxBackSpeed = state.originalMaxBackSpeed;
    // Pitch is negative when the nose points uphill, so opposite signs mean climbing, forwards or
    // in reverse.
    if (Sign(pitch) == -Sign(state.inputData.y)) {
        const float lowest = 0.45f * state.originalMaxSpeed;
        // At a top speed of 20 the lowest limit is 9. A climb of 15 degrees leaves a rest of 0.5
        // and so a limit of 14.5; from 30 degrees on it is 9.
        const float rest = 1 - std::min(1.0f, std::abs(pitch) / 30);
        state.maxSpeed = lowest + rest * (state.originalMaxSpeed - lowest);
        state.maxBackSpeed = lowest + rest * (state.originalMaxBackSpeed - lowest);
    }
    if (state.enginePower < state.originalPower) {
        // An engine with 300 of its 400 lowers a limit of 14.5 to 10.875.
        const float left = state.enginePower / state.originalPower;
        state.maxSpeed *= left;
        state.maxBackSpeed *= left;
    }
    // The forces depend on the limits just changed, so they are computed anew in each step.
    ComputeForces(state, gear);
}

// Every tank climbs 30 degrees: a throttle that points uphill also carries the tank's weight.
float ClimbTorque(const DriveState& state, const DriveGear& gear, float pitch, int grounded) {
    const float throttle = state.inputData.y;
    if (throttle == 0 || grounded == 0 || Sign(pitch) == Sign(throttle)) return 0;
    // The cap of 0.5 is the sine of 30 degrees: steeper ground gets no more help. With a mass of
    // 40000, a gravity of 9.81, a radius of 0.5 and 10 wheels on the ground, the cap gives each
    // wheel 9810.
    const float slope = std::min(std::sin(std::abs(pitch) * kDegreesToRadians), 0.5f);
    const float gravity = glm::length(Physics::Current().Gravity());
    return Sign(throttle) * gravity * slope * WholeMass(gear) * gear.leftWheels[0]->radius /
           static_cast<float>(grounded);
}

// Tips the hull when the driver starts and lets it dip when he lets go. After the delay the upward
// impulse shrinks from the full weight to a tenth of it over the duration.
void Nod(DriveState& state, const DriveGear& gear) {
    Body& body = *gear.body;
    const Vector3 up = body.Rotation() * kUp, forward = body.Rotation() * kForward;
    const Vector3 weight = up * (body.Mass() * kNod);
    Vector3 lift(0), counter(0);
    if (state.inputData != Vector2(0)) {
        state.noInput = false;
        state.decorativeForceTimer += kPhysicsStep;
        if (state.decorativeForceTimer < state.decorativeForceDelayTime) return;
        const float time = std::min(state.decorativeForceDuration,
                                    state.decorativeForceTimer - state.decorativeForceDelayTime);
        lift = weight;
        counter = -weight * (time / state.decorativeForceDuration * 0.9f);
        if (state.inputData.y != 0) state.backward = state.inputData.y < 0;
    } else {
        // Runs once, on letting go. The downward impulse then begins near 1.35 times the weight
        // (1.5 * 0.9) and fades to 0 as the timer runs out.
        if (!state.noInput) state.decorativeForceTimer = state.decorativeForceDuration * 1.5f;
        state.noInput = true;
        state.decorativeForceTimer = std::max(0.0f, state.decorativeForceTimer - kPhysicsStep);
        counter = -weight * (state.decorativeForceTimer / state.decorativeForceDuration * 0.9f);
    }
    // Checked only after the timers, so they run on in the air.
    if (gear.GroundedWheels() == 0) return; // a tank in the air would tumble
    // In reverse the rear end is lifted: for a box 6 long, the point lies 2.4 behind the centre of
    // mass instead of 2.4 ahead.
    const float ahead = gear.boxLength * (state.backward ? -0.4f : 0.4f) + body.CenterOfMass().z;
    const Vector3 nose = body.Position() + forward * ahead;
    body.AddImpulse(lift + counter, nose);
    body.AddForce(lift * 5.0f, nose);
}

void SteerWheels(const DriveState& state, const DriveGear& gear) {
    float target = 0;
    // The wheels turn by half the angle between the input and straight ahead, or straight back in
    // reverse: an input of (1, 1) is 45 degrees off and gives 22.5.
    if (state.inputData.x != 0)
        target = state.inputData.y >= 0 ? SignedAngle(Vector2(0, 1), state.inputData) * -0.5f
                                        : SignedAngle(Vector2(0, -1), state.inputData) * 0.5f;
    for (const Ref<Wheel>& wheel : gear.steerWheels)
        wheel->steerAngle = Lerp(wheel->steerAngle, target, kPhysicsStep * 5);
}

void RunMotor(DriveState& state, const DriveGear& gear, float pitch, bool nods) {
    const int grounded = gear.GroundedWheels();
    if (state.enginePower == 0) {
        // A tank without power stops dead on the ground, but one in the air keeps falling.
        if (grounded > 0) gear.body->SetVelocity(Vector3(0));
        return;
    }
    if (nods) Nod(state, gear);
    SteerWheels(state, gear);
    const float steer = state.inputData.x, throttle = state.inputData.y;
    if (steer == 0 && throttle == 0) return Brake(state, gear);

    // The wheels on the ground share the work of all running ones: with 5 of 10 grounded, the
    // torque per wheel doubles. The 1 avoids a division by zero in the air.
    const float torque = state.perWheelMotor * static_cast<float>(gear.EnabledWheels()) /
                         static_cast<float>(std::max(1, grounded));
    float left, right;
    // With throttle, the side towards the turn gets no torque. Without it, a tank with no steered
    // wheels turns on the spot by driving its sides against each other, while one with steered
    // wheels rolls forward through the curve.
    if (throttle != 0) {
        left = steer < 0 ? 0 : torque * Sign(throttle);
        right = steer > 0 ? 0 : torque * Sign(throttle);
    } else if (gear.steerWheels.empty()) {
        left = torque * Sign(steer);
        right = -left;
    } else {
        left = right = torque;
    }

    const float speed = ForwardSpeed(gear);
    // At a speed of 5, a throttle of -1 stops the tank in this step; the next one finds it at rest
    // and can drive it backwards.
    if (grounded > 0 && std::abs(speed) > kStandstill && Sign(speed) != Sign(throttle)) {
        Brake(state, gear);
        gear.body->SetVelocity(Vector3(0));
        return;
    }
    const float climb = ClimbTorque(state, gear, pitch, grounded);
    for (const Ref<Wheel>& wheel : gear.leftWheels)
        wheel->motorTorque = left + climb;
    for (const Ref<Wheel>& wheel : gear.rightWheels)
        wheel->motorTorque = right + climb;
    // Brake leaves its torque on the wheels, so it has to be released before they can drive.
    ForWheels(gear, [](Wheel& wheel) { wheel.brakeTorque = 0; });
}

void TurnHull(DriveState& state, const DriveGear& gear, const TurnRates& rates) {
    const float steer = state.inputData.x, throttle = state.inputData.y;
    if (steer == 0) {
        // The next turn builds up its torque from 0 again.
        state.currentTurnTorque = 0;
        return;
    }
    // In reverse the hull turns the other way for the same steering, as a car does.
    const float way = throttle != 0 ? Sign(steer) * Sign(throttle) : Sign(steer);
    const float quickness = OrNothing(glm::length(gear.body->Velocity()) / state.maxSpeed);
    const float slowness = std::clamp(1 - quickness, 0.0f, 1.0f);
    // With steered wheels the torque builds up more slowly at speed: for least 1 and more 3, half
    // the top speed gives a rate of 2.5. Without them the rate is always the full 4.
    const float rate = rates.least + rates.more * (gear.steerWheels.empty() ? 1 : slowness);
    state.currentTurnTorque =
        Lerp(state.currentTurnTorque, state.turnTorque * std::abs(steer), rate * kPhysicsStep);
    gear.body->AddTorque({0, way * state.currentTurnTorque, 0});
    gear.body->SetMaxTurnSpeed(state.maxAngularSpeed * std::abs(steer));
}

void DragAtLimit(const DriveState& state, const DriveGear& gear) {
    const float speed = ForwardSpeed(gear);
    const float limit = speed < 0 ? state.maxBackSpeed : state.maxSpeed;
    const float over = std::abs(speed) - limit;
    // Written this way round, it also returns when the excess is NaN.
    if (!(over > 0)) return;
    const float factor = speed < 0 ? state.backDragFactor : state.dragFactor;
    // No more force than brings the tank to its limit in one step: more would make the speed swing.
    const float force = std::min(factor * speed * speed, gear.body->Mass() * over / kPhysicsStep);
    const Vector3 forward = gear.body->Rotation() * kForward;
    gear.body->AddForce(forward * (-Sign(speed) * OrNothing(force)), gear.body->Position());
}

} // namespace

int DriveGear::EnabledWheels() const {
    int count = 0;
    ForWheels(*this, [&](const Wheel& wheel) { count += wheel.IsRunning(); });
    return count;
}

int DriveGear::GroundedWheels() const {
    int count = 0;
    ForWheels(*this, [&](const Wheel& wheel) { count += wheel.IsGrounded(); });
    return count;
}

float DriveGear::GroundPitch() const {
    const Vector3 normal = GroundNormal(*this);
    const Vector3 forward = body->Rotation() * kForward;
    // Takes the part of the forward direction that lies in the ground's plane. If it rises by 0.5,
    // the pitch is -30 degrees; the clamp keeps rounding errors out of asin.
    const Vector3 along = Normalized(forward - normal * glm::dot(normal, forward));
    return -std::asin(std::clamp(along.y, -1.0f, 1.0f)) * kRadiansToDegrees;
}

void SetDriveProperties(DriveState& state, const DriveGear& gear, float maxSpeed, float maxBackSpeed,
                        float power, float maxAngularSpeed, float acceleration) {
    // The original values stay as they are, and LimitSpeed starts from them in each step, so
    // reductions don't add up.
    state.originalMaxSpeed = state.maxSpeed = maxSpeed;
    state.originalMaxBackSpeed = state.maxBackSpeed = maxBackSpeed;
    state.enginePower = state.originalPower = power;
    // Comes in degrees and is kept in radians: 90 becomes about 1.571.
    state.maxAngularSpeed = maxAngularSpeed * kDegreesToRadians;
    state.accelaration = acceleration;
    ComputeForces(state, gear);
    gear.body->SetMaxTurnSpeed(state.maxAngularSpeed);
}

void ComputeForces(DriveState& state, const DriveGear& gear) {
    state.maxForce = state.enginePower / state.maxSpeed;
    // With a power of 400 and a top speed of 20, the force is 20 and the factor 0.125, so the drag
    // at speed 20 is 50, or 2.5 times the force.
    state.dragFactor = state.maxForce / (state.originalMaxSpeed * state.originalMaxSpeed) * 2.5f;
    state.backDragFactor = state.maxForce / (state.originalMaxBackSpeed * state.originalMaxBackSpeed) * 2.5f;
    const float count = static_cast<float>(std::max(1, gear.EnabledWheels()));
    const float mass = WholeMass(gear), length = gear.turnLength * 0.7f;
    // The torque that gives the whole mass its acceleration, split among the running wheels: 0.5 *
    // 40000 * 2 / 10 = 4000, and braking takes ten times that.
    state.perWheelMotor = OrNothing(gear.leftWheels.at(0)->radius * mass * state.accelaration / count);
    state.perWheelBrakeMotor = 10 * state.perWheelMotor;
    state.turnTorque = OrNothing(state.maxAngularSpeed * length * length * mass * 1.5f);
}

void Drive(DriveState& state, const DriveGear& gear, bool nods, const TurnRates& rates) {
    const float pitch = gear.GroundPitch();
    LimitSpeed(state, gear, pitch);
    RunMotor(state, gear, pitch, nods);
    TurnHull(state, gear, rates);
    DragAtLimit(state, gear);
}

void Brake(DriveState& state, const DriveGear& gear) {
    ForWheels(gear, [&](Wheel& wheel) {
        wheel.motorTorque = 0;
        wheel.brakeTorque = state.perWheelBrakeMotor;
    });
}

void AimHull(DriveState& state, const DriveGear& gear, float angle) {
    Body& body = *gear.body;
    if (gear.GroundedWheels() > 0) { // a tank in the air has to go on falling
        const Vector3 normal = GroundNormal(gear);
        // Keeps only the motion along the ground's normal, so the tank doesn't slide while it
        // aims.
        body.SetVelocity(normal * glm::dot(normal, body.Velocity()));
    }
    const float way = angle > 0 ? 1.0f : -1.0f;
    state.inputData = {way, 0};
    // An angle too large for one step is left to Drive, with full steering. At 1 radian per second
    // and a step of 0.02 s, that is more than about 1.15 degrees.
    if (std::abs(angle) > state.maxAngularSpeed * kRadiansToDegrees * kPhysicsStep) return;
    state.inputData.x = way * std::abs(angle * kDegreesToRadians / state.maxAngularSpeed);
    // The rest fits into one step, so the hull is set exactly and its spin is stopped, lest it
    // swing past the aim.
    body.SetRotation(AngleAxis(angle, body.Rotation() * kUp) * body.Rotation());
    body.SetAngularVelocity(Vector3(0));
}

} // namespace Client::Tank
