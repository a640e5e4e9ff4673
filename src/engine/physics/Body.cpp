/*
 * Checks what callers ask of a moving object and passes it on: poses go to the object, speeds and
 * forces to the Bullet body inside BodyState. Some settings act at once through UpdateMass, others
 * raise the flags "changed" or "moved" for the solver to take up. The physics pointer is set in
 * OnEnable and cleared in OnDisable; without it forces are dropped, while speeds can still be set.
 */
#include "engine/physics/Body.h"

#include <cmath>

#include "engine/core/EngineLog.h"
#include "engine/physics/BodyState.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Solver.h"

namespace Engine {

Body::Body() : state(std::make_unique<BodyState>(*this)) {}

Body::~Body() = default;

void Body::OnCreate() {
    // Set before the checks, as Accepts names this object in its error line.
    state->object = GetObject().Get();
    state->object->ShowBetweenSteps();
    // A mass of 0 would make Bullet treat the body as static, so bad masses become 1.
    if (!Accepts("mass", mass > 0 && std::isfinite(mass))) mass = 1;
    if (!Accepts("centre of mass", IsFinite(centerOfMass))) centerOfMass = Vector3(0);
}

void Body::OnEnable() {
    physics = &GetWorld().Part<Physics>();
    // Each switching on takes a new number, so contact pairs filed under an earlier one can't be
    // mistaken for this body's.
    state->number = ++physics->lastNumber;
    physics->solver->Add(*state);
    for (const Ref<Collider>& collider : GetObject()->GetAllInChildren<Collider>())
        collider->OnPoseChanged();
}

void Body::OnDisable() {
    // Cleared first, because End calls listeners right away: a force that one of them adds to this
    // body is then refused.
    Physics& former = *std::exchange(physics, nullptr);
    former.contacts->End(state->number);
    while (!state->parts.empty()) { // colliders that stay on become scenery or join the body above
        ColliderShape& part = *state->parts.back();
        former.solver->Remove(part);
        former.solver->Touch(part);
    }
    state->LeaveWheels();
    former.solver->Remove(*state);
    // Speeds and gathered forces are dropped, so that the body starts from rest when it is
    // switched on again.
    state->rigid.setLinearVelocity({0, 0, 0});
    state->rigid.setAngularVelocity({0, 0, 0});
    state->rigid.clearForces();
}

bool Body::Accepts(const char* what, bool sound) const {
    if (!sound)
        EngineLog::Error("the body of {0} refuses a {1} that it can't have",
                         state->object ? state->object->Path() : std::string("an object in the making"),
                         what);
    return sound;
}

// The state as the scene has it at this moment.
BodyState& Body::Ready() const {
    // Needs physics, which the callers check first.
    physics->solver->Update(*state);
    return *state;
}

void Body::SetPosition(const Vector3& point) {
    if (Accepts("position", IsFinite(point))) GetObject()->SetPosition(point);
}

void Body::SetRotation(const Quaternion& turn) {
    // A quaternion of length 0 is finite but describes no turn, hence the second test.
    if (Accepts("rotation", IsFinite(turn) && glm::dot(turn, turn) > 0)) GetObject()->SetRotation(turn);
}

Vector3 Body::Velocity() const { return FromBullet(state->rigid.getLinearVelocity()); }

Vector3 Body::AngularVelocity() const { return FromBullet(state->rigid.getAngularVelocity()); }

void Body::SetVelocity(const Vector3& speed) {
    if (kinematic || !Accepts("velocity", IsFinite(speed))) return;
    // The factor is 0 along held axes: with PositionY held, (3, 5, 0) becomes (3, 0, 0).
    state->rigid.setLinearVelocity(ToBullet(speed) * state->rigid.getLinearFactor());
    state->LimitSpeed();
}

void Body::SetAngularVelocity(const Vector3& speed) {
    if (kinematic || !Accepts("angular velocity", IsFinite(speed))) return;
    btVector3 turn = ToBullet(speed);
    state->LimitTurn(turn);
    state->rigid.setAngularVelocity(turn);
}

void Body::AddForce(const Vector3& force, const Vector3& at) {
    if (!physics || !Accepts("force", IsFinite(force) && IsFinite(at))) return;
    btRigidBody& rigid = Ready().rigid;
    // Bullet wants the lever from the centre of mass, so the pose must be current, which Ready
    // sees to. A force (0, 0, 10) applied 2 units along x from the centre gives the torque (0,
    // -20, 0).
    rigid.applyForce(ToBullet(force), ToBullet(at) - rigid.getCenterOfMassPosition());
}

void Body::AddImpulse(const Vector3& impulse, const Vector3& at) {
    if (!physics || !Accepts("impulse", IsFinite(impulse) && IsFinite(at))) return;
    btRigidBody& rigid = Ready().rigid;
    rigid.applyImpulse(ToBullet(impulse), ToBullet(at) - rigid.getCenterOfMassPosition());
}

void Body::AddTorque(const Vector3& torque) {
    if (!physics || !Accepts("torque", IsFinite(torque))) return;
    BodyState& ready = Ready();
    ready.turned |= torque.y != 0;
    // The torque comes in the body's axes and Bullet takes it in the world's.
    ready.rigid.applyTorque(ready.rigid.getWorldTransform().getBasis() * ToBullet(torque));
}

void Body::SetKinematic(bool on) {
    if (kinematic == on) return;
    kinematic = on;
    state->changed = true;
    state->rigid.setLinearVelocity({0, 0, 0});
    state->rigid.setAngularVelocity({0, 0, 0});
}

void Body::SetGravity(bool on) {
    // Compared before the assignment below, and joined with |= so that a flag already raised stays
    // raised.
    state->changed |= gravity != on;
    gravity = on;
}

void Body::SetMass(float weight) {
    if (!Accepts("mass", weight > 0 && std::isfinite(weight))) return;
    mass = weight;
    if (physics) state->UpdateMass();
}

void Body::SetCenterOfMass(const Vector3& point) {
    if (!Accepts("centre of mass", IsFinite(point)) || centerOfMass == point) return;
    centerOfMass = point;
    state->moved = true;
}

void Body::SetDrag(float linear, float angular) {
    if (!Accepts("drag", std::isfinite(linear) && std::isfinite(angular))) return;
    drag = linear;
    angularDrag = angular;
    if (physics) state->UpdateMass();
}

void Body::SetMaxTurnSpeed(float speed) {
    // NaN and negative speeds fail the test; an infinite one passes and is cut to 7.
    if (Accepts("turn speed", speed >= 0)) maxTurnSpeed = std::min(speed, kMostTurnSpeed);
}

void Body::Hold(std::string_view owner, Axes axes) {
    std::erase_if(holds, [&](const auto& hold) { return hold.first == owner; });
    if (axes != Axes::None) holds.emplace_back(owner, axes);
    // Built anew from all shares, since two owners may hold the same axis. If one holds Position
    // (7) and another PositionY with Rotation (58), the sum is 63; when the first lets go 58 is
    // left, and PositionY is still held.
    held = Axes::None;
    for (const auto& [name, share] : holds)
        held = held | share;
    if (physics) state->UpdateMass();
}

} // namespace Engine
