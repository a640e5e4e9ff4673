/*
 * Late in the frame, shortens or lengthens the camera's distance from its pivot according to what
 * lies behind the pivot. OnLateFrame reads the wanted distance from the camera's local position,
 * gets the free one from FreeDistance and eases m_CurrentDist towards it. The result goes into
 * that same local position, so the wanted one must be set again before this stage runs next, or
 * the shortened one counts as wanted.
 */
#include "battle/cameras/ProtectCameraFromWallClip.h"

#include <algorithm>
#include <cmath>

#include "engine/physics/Body.h"
#include "engine/scene/Object.h"

namespace Client::CustomCamera {

using namespace Engine;

void ProtectCameraFromWallClip::OnStart() {
    m_OriginalDist = m_CurrentDist = glm::length(GetObject()->LocalPosition());
}

bool ProtectCameraFromWallClip::IsObstacle(const Collider& collider) const {
    // A collider without a body above it has no tag to excuse it and counts as an obstacle.
    const Ref<Body> body = collider.GetObject()->GetInParents<Body>();
    return !body || body->GetObject()->Tag() != dontClipTag;
}

// How far the way back from the pivot is free.
float ProtectCameraFromWallClip::FreeDistance() {
    const Ref<Object> pivot = GetObject()->Parent();
    Physics& physics = GetWorld().Part<Physics>();
    const Vector3 back = -pivot->Forward();
    Vector3 from = pivot->Position() + pivot->Forward() * sphereCastRadius;

    const std::vector<Ref<Collider>> around = physics.InBall(from, sphereCastRadius, layer, Triggers::Ignore);
    const bool inside =
        std::ranges::any_of(around, [this](const auto& collider) { return IsObstacle(*collider); });
    // The ball already touches an obstacle where it starts, so a thin ray from farther ahead takes
    // its place.
    if (inside) from += pivot->Forward() * sphereCastRadius;
    const std::vector<RayHit> hits =
        inside ? physics.RayAll(from, back, m_OriginalDist - sphereCastRadius, layer, Triggers::Ignore)
               : physics.BallCastAll(from, sphereCastRadius, back, m_OriginalDist + sphereCastRadius, layer,
                                     Triggers::Ignore);

    const RayHit* nearest = nullptr;
    for (const RayHit& hit : hits)
        if ((!nearest || hit.distance < nearest->distance) && IsObstacle(*hit.collider)) nearest = &hit;
    isProtecting = nearest != nullptr;
    // Behind the pivot z is negative: a hit at z = -3 gives a free distance of 3.
    return nearest ? -pivot->ToLocalPoint(nearest->point).z : m_OriginalDist;
}

void ProtectCameraFromWallClip::OnLateFrame() {
    m_OriginalDist = glm::length(GetObject()->LocalPosition());
    const float target = FreeDistance();
    m_CurrentDist = SmoothDamp(m_CurrentDist, target, m_MoveVelocity,
                               m_CurrentDist > target ? clipMoveTime : returnTime, GetWorld().FrameSeconds());
    // The lower bound gives way when the camera is wanted nearer than closestDistance: for 0.3
    // both bounds are 0.3, as std::clamp needs a low bound that isn't above the high one.
    m_CurrentDist = std::clamp(m_CurrentDist, std::min(closestDistance, m_OriginalDist), m_OriginalDist);
    GetObject()->SetLocalPosition({0, 0, Sniper ? m_CurrentDist : -m_CurrentDist});
}

} // namespace Client::CustomCamera
