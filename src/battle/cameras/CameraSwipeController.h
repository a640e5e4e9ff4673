#pragma once

#include "engine/scene/Component.h"

namespace Client::CustomCamera {

// A camera that is turned by the touch pad alone.
class CameraSwipeController : public Engine::Component {
protected:
    void OnFrame() override;

private:
    float sensitive = 0.3f;
};

} // namespace Client::CustomCamera
