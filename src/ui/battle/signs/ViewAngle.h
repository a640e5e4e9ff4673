#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"

namespace Client::UI::Battle {

// How far to the right of where the main camera looks a direction of the world points, in degrees.
inline float ViewAngle(const Engine::World& world, const Engine::Vector3& direction) {
    const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(world);
    if (!camera) return 0;
    return Engine::SignedAngle(Engine::kForward, camera->GetObject()->ToLocalDirection(direction),
                               Engine::kUp);
}

} // namespace Client::UI::Battle
