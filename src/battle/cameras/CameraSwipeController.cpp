/*
 * Adds the touch pad's axes to the object's own yaw and pitch in each frame, keeping no angles of
 * its own.
 */
#include "battle/cameras/CameraSwipeController.h"

#include <algorithm>

#include "engine/scene/Object.h"
#include "engine/ui/TouchInput.h"

namespace Client::CustomCamera {

void CameraSwipeController::OnFrame() {
    const Engine::TouchInput& input = GetWorld().Part<Engine::TouchInput>();
    Engine::Vector3 angles = GetObject()->Euler();
    const float pace = GetWorld().FrameSeconds() * 20;
    angles.y = Engine::Lerp(angles.y, angles.y + input.Axis("THorizontal") * sensitive, pace);
    angles.x = Engine::Lerp(angles.x, angles.x - input.Axis("TVertical") * sensitive, pace);
    // Pitch stays between 1 and 30 degrees; yaw has no limit.
    angles.x = std::clamp(angles.x, 1.0f, 30.0f);
    GetObject()->SetEuler(angles);
}

} // namespace Client::CustomCamera
