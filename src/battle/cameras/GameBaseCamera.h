#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"
#include "foundation/events/NotificationCenter.h"

namespace Client::CustomCamera {

// On a scene's main camera: takes the cameras of screens that show models into its stack, on their request.
class GameBaseCamera : public Engine::Component {
protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void AddCameraInStack(NotificationArgs& args);
    void RemoveCameraFromStack(NotificationArgs& args);

    Engine::Ref<Engine::Camera> baseCamera;
};

} // namespace Client::CustomCamera
