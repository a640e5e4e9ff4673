/*
 * Ties a collider to the rays and the solver of its world. Changes of pose or fields are merely
 * reported to both; the Bullet shape is built in UpdateShape, when somebody needs it. While the
 * collider is switched off its physics pointer is null, and changes are just stored.
 */
#include "engine/physics/Collider.h"

#include <stdexcept>

#include "engine/core/EngineLog.h"
#include "engine/core/Text.h"
#include "engine/physics/Body.h"
#include "engine/physics/ColliderShape.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RaySpace.h"
#include "engine/physics/Solver.h"

namespace Engine {

Collider::Collider() : shape(std::make_unique<ColliderShape>(*this)) {}

Collider::~Collider() = default;

void Collider::SetTrigger(bool on) {
    if (trigger == on) return;
    trigger = on;
    if (!physics) return;
    // Triggers are obstacles in the solver even under a body, so the collider is taken out and
    // sorted in anew.
    physics->solver->Remove(*shape);
    physics->solver->Touch(*shape);
}

void Collider::SetCenter(const Vector3& point) {
    center = point;
    OnPoseChanged();
}

Ref<Body> Collider::GetBody() const {
    // A body that is switched off is passed over, and the collider then counts towards a running
    // one above.
    for (const Object* object = shape->object; object; object = object->Parent().Get())
        if (const Ref<Body> body = object->Get<Body>(); body && body->IsRunning()) return body;
    return nullptr;
}

bool Collider::Bounds(Vector3& low, Vector3& high) const {
    // The shape may be out of date, so it is brought up to date first, which changes it despite
    // the const.
    if (!physics || !const_cast<Collider*>(this)->UpdateShape()) return false;
    btVector3 lowest, highest;
    shape->Shape()->getAabb(shape->pose, lowest, highest);
    low = FromBullet(lowest);
    high = FromBullet(highest);
    return true;
}

void Collider::OnEnable() {
    physics = &GetWorld().Part<Physics>();
    shape->object = GetObject().Get();
    shape->number = ++physics->lastNumber;
    shape->object->AddPoseWatcher(this);
    OnPoseChanged();
}

void Collider::OnDisable() {
    shape->object->RemovePoseWatcher(this);
    physics->rays->Remove(*shape);
    physics->solver->Remove(*shape);
    // Cleared before End, whose listeners run at once and must find this collider already switched
    // off.
    Physics& former = *std::exchange(physics, nullptr);
    former.contacts->End(shape->number);
}

void Collider::OnPoseChanged() {
    if (!physics) return;
    physics->rays->Touch(*shape);
    physics->solver->Touch(*shape);
}

void Collider::ShapeChanged() {
    shape->outdated = true;
    OnPoseChanged();
}

// Brings shape and pose in line with the object. False when there is no shape.
bool Collider::UpdateShape() {
    const Object& object = *shape->object;
    const auto [position, rotation, scale] = object.WorldPose();
    const Vector3 middle = position + rotation * (scale * center);
    const bool lost = !IsFinite(middle) || !IsFinite(scale) || !IsFinite(rotation);
    // Reported once when the place is lost; the flag keeps later calls quiet until it is finite
    // again.
    if (lost && !shape->lost)
        EngineLog::Error("{0} of {1} is gone: its place is not finite", TypeName(typeid(*this)),
                         object.Path());
    shape->lost = lost;
    if (lost) return false;

    // Moving and turning change the pose alone; a new scale needs a new shape, as the scale is
    // built into it.
    if (shape->outdated || scale != shape->scale) {
        shape->outdated = false;
        shape->scale = scale;
        // Has to come before the reset: a body's compound holds a plain pointer to the shape that
        // is freed here.
        physics->solver->Remove(*shape);
        shape->solid = nullptr;
        shape->triangles = nullptr;
        try {
            // MakeShape is promised factors other than 0, so this takes the same way out as its
            // own failures.
            if (scale.x == 0 || scale.y == 0 || scale.z == 0) throw std::invalid_argument("the scale is 0");
            MakeShape(*shape, scale);
        } catch (const std::invalid_argument& error) {
            // MakeShape may have filled in something before it threw. With both empty, IsMade is
            // false, and as "outdated" is already cleared, the error isn't repeated until a field
            // or the scale changes.
            shape->solid = nullptr;
            shape->triangles = nullptr;
            EngineLog::Error("{0} of {1} is left out: {2}", TypeName(typeid(*this)), object.Path(),
                             error.what());
        }
        physics->solver->Touch(*shape);
    }
    shape->pose.setRotation(ToBullet(rotation));
    shape->pose.setOrigin(ToBullet(middle));
    return shape->IsMade();
}

} // namespace Engine
