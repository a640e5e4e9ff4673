/*
 * Keeps a Bullet body in line with an object of the scene. Colliders become children of one
 * compound shape whose origin is the centre of mass, not the object's origin, so poses are shifted
 * by that offset on the way in (ReadPose) and on the way out (WritePose). The last agreed pose is
 * remembered to tell a move by the scene from one by the solver. UpdateMass turns the owner's
 * settings into Bullet's, and the limits on speed and turn are applied here too.
 */
#include "engine/physics/BodyState.h"

#include "engine/core/EngineLog.h"
#include "engine/physics/Wheel.h"

namespace Engine {

namespace {

struct Pose {
    Vector3 position{0};
    Quaternion rotation = kNoRotation;
    Vector3 scale{1};
};

// Leaves out the body's own place in the world, so that the result is the same wherever the body stands.
Pose PoseInBody(const Object& object, const Object& body) {
    // The walk up ends at the body with its scale but no position or turn. With a body scale of 2,
    // a child at local (1, 0, 0) with local scale 3 gets position (2, 0, 0) and scale 6.
    if (&object == &body || !object.Parent()) return {Vector3(0), kNoRotation, body.Scale()};
    const Pose above = PoseInBody(*object.Parent(), body);
    return {above.position + above.rotation * (above.scale * object.LocalPosition()),
            above.rotation * object.LocalRotation(), above.scale * object.LocalScale()};
}

} // namespace

BodyState::BodyState(Body& owner) : owner(owner), compound(false), rigid(1, nullptr, &compound, {1, 1, 1}) {
    // Contacts finds its way from the Bullet body back to this state through the pointer, so the
    // state must stay at its address.
    rigid.setUserPointer(this);
    // Keeps Bullet from putting the body to sleep when it rests.
    rigid.setActivationState(DISABLE_DEACTIVATION);
    rigid.setRestitution(0);
}

void BodyState::CollectWheels() {
    wheelsChanged = false;
    wheels.clear();
    allWheels = 0;
    for (const Ref<Wheel>& wheel : object->GetAllInChildren<Wheel>(true)) {
        // A wheel that belongs to another body further down is not ours.
        if (wheel->GetObject()->GetInParents<Body>() != Ref<Body>(&owner)) continue;
        // Counted before the next test, so allWheels includes wheels that are switched off, while
        // the list doesn't.
        ++allWheels;
        if (!wheel->IsRunning()) continue;
        wheel->body = &owner;
        wheels.push_back(wheel.Get());
    }
}

void BodyState::LeaveWheels() {
    for (Wheel* const wheel : std::exchange(wheels, {}))
        wheel->body = nullptr;
    wheelsChanged = true;
}

void BodyState::Add(ColliderShape& part) {
    parts.push_back(&part);
    part.body = &owner;
    changed = true;
    PlaceParts();
}

void BodyState::Remove(ColliderShape& part) {
    std::erase(parts, &part);
    part.body = nullptr;
    changed = true;
    PlaceParts();
}

void BodyState::PlaceParts() {
    std::vector<btTransform> places;
    // A different count settles it: the && below then stops before reading a child that may not
    // exist.
    bool same = static_cast<int>(parts.size()) == compound.getNumChildShapes();
    for (const ColliderShape* part : parts) {
        const Pose pose = PoseInBody(*part->object, *object);
        // Measured from the centre of mass. With scale 2 and a centre of mass at (0, -0.5, 0), a
        // shape in the middle of the object lands at (0, 1, 0).
        const Vector3 middle = pose.position + pose.rotation * (pose.scale * part->owner.Center()) -
                               object->Scale() * owner.CenterOfMass();
        places.emplace_back(ToBullet(pose.rotation), ToBullet(middle));
        const int i = static_cast<int>(places.size()) - 1;
        same = same && compound.getChildShape(i) == part->Shape() &&
               compound.getChildTransform(i) == places.back();
    }
    if (same) return;
    // All children go and come back in the order of parts, because Contacts uses a child's index
    // to look up its part. Bullet fills a gap with the last child, so taking out a single one
    // could break that order.
    while (compound.getNumChildShapes() > 0)
        compound.removeChildShapeByIndex(compound.getNumChildShapes() - 1);
    for (std::size_t i = 0; i < parts.size(); ++i)
        compound.addChildShape(places[i], parts[i]->Shape());
    changed = true;
}

void BodyState::UpdateMass() {
    btVector3 inertia(owner.mass, owner.mass, owner.mass);
    if (!parts.empty()) {
        btVector3 low, high;
        compound.getAabb(btTransform::getIdentity(), low, high);
        length = high.z() - low.z();
        // The inertia is that of a solid box with the edges of the whole shape. Mass 12 and edges
        // 2, 1, 4 give squares 4, 1, 16 and thus 17, 20, 5 about x, y, z. Without parts the mass
        // itself stands in on all three axes.
        const btVector3 square = (high - low) * (high - low) * (owner.mass / 12);
        inertia.setValue(square.y() + square.z(), square.x() + square.z(), square.x() + square.y());
    }
    rigid.setMassProps(owner.kinematic ? 0 : owner.mass, owner.kinematic ? btVector3(0, 0, 0) : inertia);
    // Must follow setMassProps, which marks a body of mass 0 as static; this replaces that mark.
    rigid.setCollisionFlags(owner.kinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0);
    rigid.setFriction(owner.friction);
    rigid.setDamping(owner.drag, owner.angularDrag);

    const Axes held = owner.held;
    rigid.setLinearFactor({held & Axes::PositionX ? 0.0f : 1.0f, held & Axes::PositionY ? 0.0f : 1.0f,
                           held & Axes::PositionZ ? 0.0f : 1.0f});
    // The & for Axes tells whether any bit is shared, but here all three must be held, hence the
    // casts. RotationX with RotationZ is 40, not 56, so the body still turns and LimitTurn takes
    // out the held axes.
    const bool turns =
        (static_cast<int>(held) & static_cast<int>(Axes::Rotation)) != static_cast<int>(Axes::Rotation);
    rigid.setAngularFactor(turns ? 1.0f : 0.0f);
    // Movement along an axis that has just been held stops at once.
    rigid.setLinearVelocity(rigid.getLinearVelocity() * rigid.getLinearFactor());
    btVector3 turn = rigid.getAngularVelocity();
    LimitTurn(turn);
    rigid.setAngularVelocity(turn);
    rigid.updateInertiaTensor();
}

void BodyState::ReadPose() {
    const auto [place, turn, size] = object->WorldPose();
    if (!moved && place == position && turn == rotation && size == scale) return;
    if (!IsFinite(place) || !IsFinite(turn) || !IsFinite(size)) {
        EngineLog::Error("{0} was moved to a place that is not finite; its body stays", object->Path());
        // Position and turn go back to what the solver has.
        WritePose();
        return;
    }
    if (moved || size != scale) PlaceParts();
    moved = false;
    position = place;
    rotation = turn;
    scale = size;
    // The origin of the Bullet body is the centre of mass: an object at (10, 0, 0) with scale 2,
    // no turn and a centre of mass at (0, -0.5, 0) gives (10, -1, 0). WritePose undoes this.
    const btTransform pose(ToBullet(turn), ToBullet(place + turn * (size * owner.centerOfMass)));
    rigid.setWorldTransform(pose);
    rigid.setInterpolationWorldTransform(pose);
    rigid.updateInertiaTensor();
}

void BodyState::WritePose() {
    const btTransform& pose = rigid.getWorldTransform();
    const Quaternion turn = FromBullet(pose.getRotation());
    const Vector3 place = FromBullet(pose.getOrigin()) - turn * (scale * owner.centerOfMass);
    object->SetPosition(place);
    object->SetRotation(turn);
    // The pose is read back, as rounding on the way through a parent must not look like a move.
    position = object->Position();
    rotation = object->Rotation();
}

void BodyState::LimitTurn(btVector3& turn) const {
    const Axes held = owner.held;
    const btMatrix3x3& axes = rigid.getWorldTransform().getBasis();
    constexpr Axes kOwn[] = {Axes::RotationX, Axes::RotationY, Axes::RotationZ};
    // Takes away the share of the turn about each held axis. Unrotated and with RotationY held,
    // (1, 2, 3) becomes (1, 0, 3). The columns are at right angles, so their order doesn't matter.
    for (int i = 0; i < 3; ++i)
        if (held & kOwn[i]) turn -= axes.getColumn(i) * axes.getColumn(i).dot(turn);
    if (turn.length2() > kMostTurnSpeed * kMostTurnSpeed) turn *= kMostTurnSpeed / turn.length();
}

// Limits the largest component first, as the squares of a speed that somebody has set may overflow.
void BodyState::LimitSpeed() {
    btVector3 speed = rigid.getLinearVelocity();
    const float largest = speed.absolute()[speed.absolute().maxAxis()];
    // (2000, 2000, 0) becomes (1000, 1000, 0) here; its length is still about 1414, so the next
    // line brings it to about (707, 707, 0).
    if (largest > kMostSpeed) speed *= kMostSpeed / largest;
    if (speed.length2() > kMostSpeed * kMostSpeed) speed *= kMostSpeed / speed.length();
    rigid.setLinearVelocity(speed);
}

} // namespace Engine
