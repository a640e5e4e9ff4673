#pragma once

#include "battle/NotYet.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Client::CustomCamera {

// The view from above by which rockets are aimed. It runs while it is enabled.
class RocketCamera : public Engine::Component {
public:
    Engine::Vector2 GetRocketCameraSize() const { return Engine::Vector2(0); }
    float GetRocketCameraOffset() const { return 0; }

    Engine::Vector3 LastAimPos{0}; // where the tank aimed when the view ended

protected:
    void OnEnable() override { NotYet("RocketCamera"); }
};

} // namespace Client::CustomCamera
