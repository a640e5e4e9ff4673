/*
 * Computes what the wheels do to a body in one step, before Bullet solves the rest. Rays find the
 * ground, and each contact gets a spring and a hard stop. The motors push once, then several
 * rounds alternate between loads and grip, because grip is limited by load and in turn changes the
 * speeds that the springs see. All of this works on copies of the body's speed and turn, and the
 * end adds only their change to the body. Spring and stop impulses stay in the wheels as the start
 * for the next step.
 */
#include "engine/physics/WheelStep.h"

#include <algorithm>
#include <cmath>

#include "engine/core/EngineLog.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RaySpace.h"
#include "engine/physics/ShapeTests.h"
#include "engine/physics/Wheel.h"

namespace Engine {

namespace {

constexpr int kRounds = 8;
// About 70 degrees.
constexpr float kSteepest = 0.35f;   // least cosine between ground and hull at which a wheel stands
constexpr float kAtRest = 0.5f;      // share of its travel by which a spring is pressed at rest
constexpr float kLoose = 0.1f;       // share below which it doesn't push
constexpr float kDamping = 1.4f;     // twice the damping ratio
constexpr float kDriveHeight = 0.6f; // of the way from the ground to the centre of mass
constexpr float kBlockedGrip = 0.25f;
constexpr float kYawLever = 0.25f; // of the hull's length

// Replaces numbers that a wheel can't work with, so that one bad write gives one line in the log.
void Check(Wheel& wheel, const Object& object) {
    const auto refuse = [&](float& number, const char* name, float instead, bool sound) {
        if (sound) return;
        EngineLog::Error("the wheel {0} refuses a {1} of {2}", object.Path(), name, number);
        number = instead;
    };
    refuse(wheel.motorTorque, "motor torque", 0, std::isfinite(wheel.motorTorque));
    refuse(wheel.brakeTorque, "brake torque", 0, std::isfinite(wheel.brakeTorque));
    refuse(wheel.steerAngle, "steer angle", 0, std::isfinite(wheel.steerAngle));
    refuse(wheel.mass, "mass", 20, wheel.mass >= 0 && std::isfinite(wheel.mass));
    // Radius and suspension distance are divided by later, so 0 is refused for them, while a mass
    // of 0 is fine.
    refuse(wheel.radius, "radius", 0.45f, wheel.radius > 0 && std::isfinite(wheel.radius));
    refuse(wheel.suspensionDistance, "suspension distance", 0.3f,
           wheel.suspensionDistance > 0 && std::isfinite(wheel.suspensionDistance));
    refuse(wheel.forwardFriction.x, "friction", 1, std::isfinite(wheel.forwardFriction.x));
    refuse(wheel.sidewaysFriction.x, "friction", 1, std::isfinite(wheel.sidewaysFriction.x));
}

// The normal must have length 1. safeNormalize avoids a division by zero when the way runs
// straight along the normal.
btVector3 Flattened(const btVector3& way, const btVector3& normal) {
    return (way - normal * normal.dot(way)).safeNormalize();
}

} // namespace

void WheelStep::Run(BodyState& body, float seconds) {
    // Goes before the test for an empty list, as it may fill or empty that list.
    if (body.wheelsChanged) body.CollectWheels();
    if (body.wheels.empty() || !body.listed || body.owner.IsKinematic() || body.owner.Held() == Axes::All)
        return;
    WheelStep step(body, seconds);
    step.FindGround();
    if (!step.contacts.empty()) {
        // All contacts are prepared before the first one drives, so that the motors' limits see
        // the loads carried over from the last step.
        for (Contact& contact : step.contacts)
            step.Prepare(contact);
        for (const Contact& contact : step.contacts)
            step.Drive(contact);
        step.PrepareGrip();
        for (int round = 0; round < kRounds; ++round) {
            step.SolveLoads();
            step.SolveGrip();
        }
    }
    // Runs without any contact too, as the limit on turning also holds in the air.
    step.Finish();
}

// The start speeds include the forces that Bullet will apply in this step, gravity among them, so
// the springs answer the fall at once. The weight is an impulse: 1000 of mass under a gravity of
// 10 for 0.02 seconds gives 200. The grip share lowers the grip when wheels are out of use: 3 of 4
// give 0.75, though the rest carry more.
WheelStep::WheelStep(BodyState& body, float seconds)
    : body(body),
      seconds(seconds),
      toWorld(body.rigid.getWorldTransform().getBasis()),
      up(toWorld.getColumn(1)),
      forward(toWorld.getColumn(2)),
      center(body.rigid.getWorldTransform().getOrigin()),
      mass(body.owner.Mass()),
      // A world without gravity still needs springs.
      weight(mass * std::max(1.0f, glm::length(body.owner.physics->Gravity())) * seconds),
      gripShare(static_cast<float>(body.wheels.size()) / static_cast<float>(body.allWheels)),
      startSpeed(body.rigid.getLinearVelocity() +
                 body.rigid.getTotalForce() * (body.rigid.getInvMass() * seconds)),
      startTurn(body.rigid.getAngularVelocity() +
                body.rigid.getInvInertiaTensorWorld() * body.rigid.getTotalTorque() * seconds),
      speed(startSpeed),
      turn(startTurn) {}

void WheelStep::FindGround() {
    RaySpace& rays = *body.owner.physics->rays;
    for (Wheel* const wheel : body.wheels) {
        const Object& object = *wheel->object;
        Check(*wheel, object);
        const float scale = std::abs(object.Scale().y);
        const float travel = wheel->suspensionDistance * scale, radius = wheel->radius * scale;
        const btVector3 from = ToBullet(object.ToWorldPoint(wheel->center));
        const btVector3 to = from - up * (travel + radius);
        ShapeHit nearest;
        bool found = false;
        rays.AlongWay(from, to, 0, Layers::kGround, [&](ColliderShape& shape, float& fraction) {
            // Starting from the nearest hit so far makes the test refuse anything farther away.
            ShapeHit hit = nearest;
            if (shape.owner.IsTrigger() || shape.body == &body.owner || !RayEnters(shape, from, to, hit))
                return;
            // A face that is too steep doesn't shorten the search, so ground behind it can still
            // be found.
            if (hit.normal.dot(up) < kSteepest) return;
            nearest = hit;
            fraction = hit.fraction;
            found = true;
        });
        wheel->grounded = found;
        if (!found) {
            // Otherwise the wheel would land with the push it had when it left the ground.
            wheel->springImpulse = wheel->stopImpulse = 0;
            continue;
        }
        // With travel 0.3, radius 0.45 and scale 1 the ray is 0.75 long. A hit at 0.8 of it gives
        // length 0.6, drop 0.15 and pressed 0.15. A hit nearer than the radius makes the drop
        // negative and presses the spring beyond its travel, where the stop takes over.
        const float length = (travel + radius) * nearest.fraction;
        // Divided by the scale because WorldPosition applies the scale again.
        wheel->drop = (length - radius) / scale;
        wheel->normal = FromBullet(nearest.normal);
        contacts.push_back({wheel, from.lerp(to, nearest.fraction) - center, nearest.normal, travel,
                            travel + radius - length});
    }
}

// --- Loads ---

void WheelStep::Prepare(Contact& contact) {
    const float count = static_cast<float>(body.wheels.size());
    // Chosen so that a spring pressed by half its travel carries an even share of the weight. For
    // a force of 10000, 4 wheels and travel 0.3 it is 2500 / 0.12, about 20800, and pressing by
    // 0.15, less the loose 0.03, gives 2500 back.
    const float stiffness = weight / seconds / (count * (kAtRest - kLoose) * contact.travel);
    const float damping = kDamping * std::sqrt(stiffness * mass / count);
    // Give and push make the impulse match the spring force at the end of the step, not at its
    // start, damping included. That keeps stiff springs from swinging up when steps are long.
    contact.give = 1 / (seconds * (damping + seconds * stiffness));
    contact.push = (contact.pressed - kLoose * contact.travel) * seconds * stiffness * contact.give;
    contact.spring = contact.stop = PointRow(contact.arm, contact.normal);
    // Starting from the last impulses brings the few rounds close to the answer. Push also applies
    // them to the speeds.
    Push(contact.spring, contact.wheel->springImpulse);
    Push(contact.stop, contact.wheel->stopImpulse);
}

void WheelStep::SolveLoads() {
    for (Contact& contact : contacts) {
        Row& spring = contact.spring;
        const float change = (contact.push - contact.give * spring.impulse - SpeedAlong(spring)) /
                             (spring.yield + contact.give);
        // The limit is on the sum, not on the change: a later round may take back a push, but a
        // spring never pulls the hull down.
        Push(spring, std::max(change, -spring.impulse));

        Row& stop = contact.stop;
        const float beyond = contact.pressed - contact.travel;
        // Short of the stop, the hull may sink just fast enough to reach it in this step: 0.1 left
        // in 0.02 seconds allows 5. Beyond it, a fifth of the excess is undone per step, at a
        // speed of 2 at most, so the hull isn't thrown up.
        const float wanted = beyond < 0 ? beyond / seconds : std::min(0.2f * beyond / seconds, 2.0f);
        Push(stop, std::max((wanted - SpeedAlong(stop)) / stop.yield, -stop.impulse));
    }
}

// --- Drive and grip ---

void WheelStep::Drive(const Contact& contact) {
    const Wheel& wheel = *contact.wheel;
    if (wheel.motorTorque == 0) return;
    const float count = static_cast<float>(body.wheels.size());
    // Taking at least an even share of the weight lets a wheel drive before its spring has built
    // up a load.
    const float most = wheel.forwardFriction.x * gripShare * std::max(contact.Load(), weight / count);
    // Part of the effort goes into the wheels' own mass: with a body of 1000 and 4 wheels of 20
    // the hull gets 1000 / 1080 of it.
    const float impulse = wheel.motorTorque / wheel.radius * seconds * mass / (mass + wheel.mass * count);
    const btVector3 heading = forward.rotate(up, wheel.steerAngle * kDegreesToRadians);
    // Lifting the point of attack makes the hull pitch less. A contact 1 below the centre of mass
    // pushes as if it were 0.4 below.
    const btVector3 raised = contact.arm - up * (kDriveHeight * contact.arm.dot(up));
    Row row = PointRow(raised, Flattened(heading, contact.normal));
    Push(row, std::clamp(impulse, -most, most));
}

// Grip works on whole sides, not on single wheels: each side gets one row at the mean of its
// contacts. Rows for sliding sideways, sliding lengthwise and turning serve the hull as a whole.
void WheelStep::PrepareGrip() {
    btVector3 normal(0, 0, 0), middle(0, 0, 0), sideMiddle[2] = {middle, middle};
    float sideCount[2] = {0, 0}, motor[2] = {0, 0};
    for (const Contact& contact : contacts) {
        normal += contact.normal;
        middle += contact.arm;
        const Side side = SideOf(contact);
        sideMiddle[side] += contact.arm;
        sideCount[side] += 1;
        motor[side] += contact.wheel->motorTorque;
    }
    normal.safeNormalize();
    const btVector3 ahead = Flattened(forward, normal);
    // Straight below the centre of mass: there the grip has no lever against the torque that turns the hull.
    const btVector3 below = up * (middle.dot(up) / static_cast<float>(contacts.size()));
    for (const Side side : {Left, Right})
        if (sideCount[side] > 0) sides[side] = PointRow(sideMiddle[side] / sideCount[side], ahead);
    sideways = PointRow(below, normal.cross(ahead));
    lengthwise = PointRow(below, ahead);
    yaw.lever = up;
    yaw.turnEach = body.rigid.getInvInertiaTensorWorld() * up;
    yaw.yield = yaw.turnEach.dot(up);
    // The product is negative only when the two sides drive against each other.
    onTheSpot = body.turned && motor[Left] * motor[Right] < 0;
}

// Limits are summed anew in each round, as the loads have changed since the last. Brakes can't
// hold more than the grip.
void WheelStep::SolveGrip() {
    float ahead[2] = {0, 0}, brake[2] = {0, 0}, motor[2] = {0, 0}, across = 0;
    for (const Contact& contact : contacts) {
        const Wheel& wheel = *contact.wheel;
        const Side side = SideOf(contact);
        const float grip = wheel.forwardFriction.x * gripShare * contact.Load();
        ahead[side] += grip;
        across += wheel.sidewaysFriction.x * gripShare * contact.Load();
        brake[side] += std::min(wheel.brakeTorque / wheel.radius * seconds, grip);
        motor[side] += wheel.motorTorque;
    }
    // With less grip, a hull that turns against an obstacle can slide along it.
    const float slip = body.turned && body.blocked ? kBlockedGrip : 1;
    // One row through the middle stops the hull from drifting but, unlike a row for each side,
    // doesn't work against the turn.
    if (onTheSpot) {
        const float most = (ahead[Left] + ahead[Right]) * slip;
        Hold(lengthwise, -most, most);
    } else {
        for (const Side side : {Left, Right}) {
            if (motor[side] == 0)
                Hold(sides[side], -brake[side], brake[side]);
            else // a track that is driven only resists rolling the other way
                Hold(sides[side], motor[side] > 0 ? 0 : -ahead[side], motor[side] > 0 ? ahead[side] : 0);
        }
    }
    Hold(sideways, -across * slip, across * slip);
    if (!body.turned) {
        // Grip times a lever gives a torque: a hull of length 6 resists turning with a lever of
        // 1.5.
        const float most = across * kYawLever * body.length;
        Hold(yaw, -most, most);
    }
}

void WheelStep::Finish() {
    const float turning = turn.dot(up), most = body.owner.MaxTurnSpeed();
    // Only the turn about the hull's up axis is limited; pitch and roll pass unchanged.
    turn += up * (std::clamp(turning, -most, most) - turning);
    // Bullet still adds the forces that the start speeds already contain, so only the difference
    // may be written, or they would count twice.
    body.rigid.setLinearVelocity(body.rigid.getLinearVelocity() + speed - startSpeed);
    body.rigid.setAngularVelocity(body.rigid.getAngularVelocity() + turn - startTurn);
    for (const Contact& contact : contacts) {
        Wheel& wheel = *contact.wheel;
        wheel.springImpulse = contact.spring.impulse;
        wheel.stopImpulse = contact.stop.impulse;
        const float ahead = forward.dot(speed + turn.cross(contact.arm));
        // The way covered divided by the radius is the angle: 0.18 at radius 0.45 is 0.4 radians,
        // about 23 degrees. A wheel in the air keeps its angle.
        wheel.rolled = std::fmod(wheel.rolled + ahead * seconds / wheel.radius * kRadiansToDegrees, 360.0f);
    }
}

// --- Rows ---

WheelStep::Side WheelStep::SideOf(const Contact& contact) const {
    return contact.arm.dot(toWorld.getColumn(0)) < 0 ? Left : Right;
}

WheelStep::Row WheelStep::PointRow(const btVector3& arm, const btVector3& way) const {
    Row row;
    row.way = way;
    row.lever = arm.cross(way);
    row.turnEach = body.rigid.getInvInertiaTensorWorld() * row.lever;
    // The speed that one unit of impulse adds along the way at this point, from moving and turning
    // together. Dividing a speed by it gives the impulse needed.
    row.yield = 1 / mass + row.turnEach.dot(row.lever);
    return row;
}

// Speeds change at once, so the next row already works with the result of this one.
void WheelStep::Push(Row& row, float impulse) {
    row.impulse += impulse;
    speed += row.way * (impulse / mass);
    turn += row.turnEach * impulse;
}

// Finds the total impulse that would bring the speed along the row to 0, and limits that total. At
// 10, with 5 more needed and a limit of 12, it pushes 2. If the limit has dropped to 8, it takes 2
// back.
void WheelStep::Hold(Row& row, float low, float high) {
    const float wanted = row.impulse - SpeedAlong(row) / row.yield;
    Push(row, std::clamp(wanted, low, high) - row.impulse);
}

} // namespace Engine
