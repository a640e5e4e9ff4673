/*
 * Turns a camera's settings and its object's place into a Lens, from which rays and sight tests
 * are computed. GetLens picks the size of the target or the screen, and LensFor builds a lens for
 * it. From OnEnable to OnDisable the camera stands in the RenderWorld's list, and Render leaves
 * the drawing to that part.
 */
#include "engine/draw/Camera.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/RenderWorld.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"

namespace Engine {

Ref<Camera> Camera::Main(const World& world) {
    for (Camera* const camera : const_cast<World&>(world).Part<RenderWorld>().Cameras())
        if (camera->GetObject()->Tag() == "MainCamera") return camera;
    return nullptr;
}

Lens Camera::LensFor(const Vector2& pixels) const {
    Lens lens;
    lens.position = GetObject()->Position();
    lens.rotation = GetObject()->Rotation();
    lens.orthographic = orthographic;
    // At 0 or 180 degrees the tangent would give no usable focus.
    lens.fieldOfView = std::clamp(fieldOfView, 0.01f, 179.0f);
    lens.halfHeight = std::max(std::abs(orthographicSize), 1e-4f);
    lens.near = orthographic ? nearClip : std::max(nearClip, 0.01f);
    lens.far = std::max(farClip, lens.near + 0.01f);
    lens.corner = viewport.Corner() * pixels;
    // At least one pixel each way, since the sizes are divided by below and in Aspect.
    lens.size = glm::max(viewport.Size() * pixels, Vector2(1));
    // With leastAspect 1.6 and 800 by 1000 pixels, missing is 2: the tangent of half the angle
    // doubles, so 60 degrees become about 98.
    const float missing = leastAspect * lens.size.y / lens.size.x;
    if (missing > 1) {
        const float half = std::tan(lens.fieldOfView * kDegreesToRadians / 2) * missing;
        lens.fieldOfView = 2 * std::atan(half) / kDegreesToRadians;
    }
    return lens;
}

Lens Camera::GetLens() const {
    if (target) return LensFor({target->Width(), target->Height()});
    const Screen& screen = GetWorld().Part<Screen>();
    return LensFor({screen.Width(), screen.Height()});
}

float Camera::Aspect() const {
    const Lens lens = GetLens();
    return lens.size.x / lens.size.y;
}

Ray Camera::ScreenRay(const Vector2& point) const {
    const Lens lens = GetLens();
    // Two points under the same pixel, one unit of depth apart, give the direction; the ray starts
    // at the near distance.
    const Vector3 from = lens.ToWorld({point, lens.near}), to = lens.ToWorld({point, lens.near + 1});
    return {from, Normalized(to - from)};
}

bool Camera::Sees(const Vector3& center, float radius) const {
    return GetLens().Holds(GetObject()->ToLocalDirection(center - GetObject()->Position()), radius);
}

void Camera::Render(Texture& picture) { GetWorld().Part<RenderWorld>().DrawCamera(*this, picture); }

void Camera::OnEnable() { GetWorld().Part<RenderWorld>().cameras.push_back(this); }

void Camera::OnDisable() { std::erase(GetWorld().Part<RenderWorld>().cameras, this); }

} // namespace Engine
