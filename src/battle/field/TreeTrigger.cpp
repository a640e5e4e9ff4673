/*
 * Fells a tree away from what struck it, at the speed of the tank's body or, for an explosion, at
 * a fixed 10. Fall sets direction, axis and speed, and OnFrame then tips the tree step by step
 * until it is close to targetDir.
 */
#include "battle/field/TreeTrigger.h"

#include "engine/draw/RenderWorld.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"
#include "tank/drive/TankCollisionController.h"

namespace Client::Battle {

using namespace Engine;

void TreeTrigger::Hit(const Object& tank) {
    const auto collision = tank.GetInParents<Tank::TankCollisionController>();
    DisableColliders();
    Fall(tank.Position(), collision ? glm::length(collision->Get<Body>()->Velocity()) : 0);
}

void TreeTrigger::Explosion(const Vector3& place) {
    if (const auto collider = Get<Collider>()) collider->SetEnabled(false);
    Fall(place, 10);
}

void TreeTrigger::Fall(const Vector3& from, float speed) {
    targetDir = AwayFrom(from);
    // The axis is square to both the trunk and the fall, so a turn about it brings the top toward
    // targetDir.
    rotateAxis = Normalized(glm::cross(GetObject()->Up(), targetDir));
    velocity = speed;
    CanRotate = true;
    if (GetWorld().Part<RenderWorld>().drawsTrees) PlayFX();
}

void TreeTrigger::OnFrame() {
    if (!CanRotate) return;
    const float step = velocity * GetWorld().FrameSeconds() * 12;
    // A velocity of 10 at 0.02 s gives a step of 2.4. Once less than 4.8 is left, this frame's
    // step is the last, and less than 2.4 remains.
    if (Angle(GetObject()->Up(), targetDir) < 2 * step) CanRotate = false;
    GetObject()->SetRotation(AngleAxis(step, rotateAxis) * GetObject()->Rotation());
}

Routine TreeTrigger::AutoDestroy() {
    co_await Seconds(Duration);
    GetObject()->Destroy();
}

} // namespace Client::Battle
