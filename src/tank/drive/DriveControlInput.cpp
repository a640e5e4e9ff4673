/*
 * Turns the stick or the cross pad into steer and throttle for the drive engine. The cross passes
 * its axes on almost directly, while the stick is read relative to the camera and compared with
 * the hull's heading. On the way the stick's path may lower the engine's top speed for a sharp
 * turn and drop the throttle before an obstacle. Prepare has to run before the first input.
 */
#include "tank/drive/DriveControlInput.h"

#include <cmath>

#include "engine/draw/Camera.h"
#include "engine/physics/Physics.h"
#include "engine/ui/TouchInput.h"
#include "tank/GameTank.h"
#include "ui/battle/hud/GameScenePresenter.h"

using Engine::Vector2;
using Engine::Vector3;

namespace {

constexpr float kFewDegrees = 4;

Vector3 FlatHeading(const Vector3& way) { return Engine::Normalized(Vector3(way.x, 0, way.z)); }

// What the player sees as right and ahead. Without a camera the view is that of the tank.
struct View {
    explicit View(const Engine::Object& tank) {
        const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(tank.GetWorld());
        const Engine::Object& eye = camera ? *camera->GetObject() : tank;
        right = eye.Right();
        // From above, up the screen is ahead.
        ahead = std::abs(eye.Forward().y) > 0.99f ? eye.Up() : eye.Forward();
    }
    // Gives a world direction in the stick's own terms, x to the right and z ahead, so that the
    // two can be compared.
    Vector3 FromWorld(const Vector3& way) const { return {glm::dot(way, right), 0, glm::dot(way, ahead)}; }

    Vector3 right, ahead;
};

} // namespace

void DriveControlInput::Prepare(const Engine::Ref<TankDriveEngineController>& engine) {
    controlScript = engine;
    tank = Get<GameTank>();
}

void DriveControlInput::Drive_Input() {
    if (!InputEnabled) return;
    const auto& sticks = GetWorld().Part<Engine::TouchInput>();
    if (Client::UI::Battle::GameScenePresenter::crossType)
        FollowCross(sticks.Axis("JHorizontal1"), sticks.Axis("JVertical1"));
    else
        FollowStick({sticks.Axis("JHorizontal"), sticks.Axis("JVertical")});
}

// Eight directions: the cross is driven as one presses the keys of a keyboard.
void DriveControlInput::FollowCross(float horizontal, float vertical) {
    // Measured from the right, 0 to 180 degrees, so up and down look alike. A push at 84 degrees
    // loses its horizontal part, one at 45 keeps both.
    const float angle = Engine::Angle(Vector3(horizontal, vertical, 0), Engine::kRight);
    if (angle > 67.5f && angle < 112.5f) horizontal = 0;
    if (angle > 157.5f || angle < 22.5f) vertical = 0;
    controlScript->SetValues(horizontal, vertical);
}

// The stick says where to go as the player sees it; the tank goes there forward or backward.
void DriveControlInput::FollowStick(const Vector2& stick) {
    if (stick == Vector2(0)) {
        RecoverSpeed();
        return controlScript->SetValues(0, 0);
    }
    const View view(*GetObject());
    const Vector3 pushed(stick.x, 0, stick.y);
    const Vector3 heading = FlatHeading(GetObject()->Forward());
    // More than half of the circle counts as forward: the tank backs up only when the push is 120
    // degrees or more off its nose.
    const bool isFoward = Engine::Angle(view.FromWorld(heading), pushed) < 120;

    // The stick's angle from straight up, applied to the view's heading, gives the wanted heading
    // in the world.
    const float side = Engine::SignedAngle(Engine::kForward, pushed, Engine::kUp);
    const Vector3 wanted = Engine::AngleAxis(side, Engine::kUp) * FlatHeading(view.ahead);
    const float turn = Engine::SignedAngle(heading, wanted, Engine::kUp) * Engine::kDegreesToRadians;
    // A turn of 90 degrees gives pure steer. One of 150 gives 0.5 steer and 0.87 throttle, whose
    // sign is set at the end for reversing.
    Vector2 input = Vector2(std::sin(turn), std::abs(std::cos(turn))) * glm::length(stick);
    // Tested before normalizing, so a slight push of the stick turns the tank on the spot.
    if (input.y < 0.2f) input.y = 0;

    LimitSpeed(Engine::Angle(view.FromWorld(isFoward ? heading : -heading), pushed));
    // From here on only the direction counts, not how far the stick is pushed.
    input = Engine::Normalized(input);
    if (std::abs(input.x) <= 0.2f) input.x = 0; // straight on
    if (input.y != 0 && HasObstacle(isFoward)) input.y = 0;
    controlScript->SetValues(input.x, isFoward ? input.y : -input.y);
}

void DriveControlInput::LimitSpeed(float turn) {
    // The gap between the two angles keeps the limit from flickering. The engine's own speeds are
    // saved only on entering, or the lowered ones would be saved over them.
    if (!isLimitSpeed && turn >= limitAngle) {
        isLimitSpeed = true;
        originalMaxSpeed = controlScript->MaxSpeed();
        originalMaxBackSpeed = controlScript->MaxBackSpeed();
        controlScript->OverrideMaxSpeed(limitSpeed, limitSpeed);
    }
    if (turn <= kFewDegrees) RecoverSpeed();
}

void DriveControlInput::RecoverSpeed() {
    if (!isLimitSpeed) return;
    isLimitSpeed = false;
    controlScript->OverrideMaxSpeed(originalMaxSpeed, originalMaxBackSpeed);
}

bool DriveControlInput::HasObstacle(bool forward) const {
    const Engine::BoxCollider& box = *tank->PhysicsCollider();
    const Engine::Object& object = *box.GetObject();
    const Vector3 way = object.Forward() * (forward ? 1.0f : -1.0f);
    // Starts in the middle of the hull and reaches 0.2 past its end: 3.2 units for a hull 6 long.
    const auto hit = Engine::Physics::Current().Ray(
        object.ToWorldPoint(box.Center()), way, box.Size().z / 2 + 0.2f,
        Engine::Layers::Mask({"Rock", "Building", "Default"}), Engine::Triggers::Ignore);
    // The hull glides along an obstacle that it meets at a slant.
    return hit && Engine::Angle(FlatHeading(-hit->normal), FlatHeading(way)) < kFewDegrees;
}
