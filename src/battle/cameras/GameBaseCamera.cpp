/*
 * Edits the stack of the camera on its own object when one of two notifications arrives with a
 * camera as its first argument. It listens from OnCreate until OnDestroy.
 */
#include "battle/cameras/GameBaseCamera.h"

#include <algorithm>

#include "engine/scene/Object.h"

namespace Client::CustomCamera {

using Engine::Camera;
using Engine::Ref;

void GameBaseCamera::OnCreate() {
    baseCamera = Get<Camera>();
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "AddCameraInStack", &GameBaseCamera::AddCameraInStack);
    center.AddObserver(this, "RemoveCameraFromStack", &GameBaseCamera::RemoveCameraFromStack);
}

void GameBaseCamera::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void GameBaseCamera::AddCameraInStack(NotificationArgs& args) {
    const auto camera = args.at(0).Or(Ref<Camera>());
    // A camera that is already there isn't added twice, and an empty reference isn't added at all.
    if (camera && std::ranges::find(baseCamera->stack, camera) == baseCamera->stack.end())
        baseCamera->stack.push_back(camera);
}

void GameBaseCamera::RemoveCameraFromStack(NotificationArgs& args) {
    std::erase(baseCamera->stack, args.at(0).Or(Ref<Camera>()));
}

} // namespace Client::CustomCamera
