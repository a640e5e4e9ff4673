#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"

namespace Client::UI::Battle {

// How far to the right of where the main camera looks a direction of the world points, in degrees. Both over
// the ground: from above, what is ahead lies at the top of the picture.
inline float ViewAngle(const Engine::World& world, const Engine::Vector3& direction) {
    const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(world);
    if (!camera) return 0;
    const Engine::Vector3 overGround(1, 0, 1);
    return Engine::SignedAngle(camera->GetObject()->Forward() * overGround, direction * overGround,
                               Engine::kUp);
}

} // namespace Client::UI::Battle
