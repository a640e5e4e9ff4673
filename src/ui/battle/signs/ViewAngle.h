#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"

namespace Client::UI::Battle {

// How many degrees a direction in the world points to the right of the main camera's view. Both are flattened
// to the ground: in a view from above, straight ahead is the top of the picture.
inline float ViewAngle(const Engine::World& world, const Engine::Vector3& direction) {
    const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(world);
    if (!camera) return 0;
    const Engine::Vector3 overGround(1, 0, 1);
    return Engine::SignedAngle(camera->GetObject()->Forward() * overGround, direction * overGround,
                               Engine::kUp);
}

} // namespace Client::UI::Battle
