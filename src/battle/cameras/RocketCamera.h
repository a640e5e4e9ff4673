#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"
#include "foundation/events/NotificationCenter.h"

namespace Client::Tank {
class GameTank;
class TankLockController;
} // namespace Client::Tank

namespace Client::CustomCamera {

// The view from above by which rockets are aimed. It runs while it is enabled: the player swipes it over the
// field, pinches it nearer and farther, and taps a tank or the minimap to get there.
class RocketCamera : public Engine::Component {
public:
    struct Constants {
        static constexpr float CameraAngle = 70; // down, in degrees
        static constexpr float DefaultCameraHeight = 100, MinCamaeraHeight = 50, MaxCameraHeight = 150;
    };

    // How much of the ground the camera sees, and how far ahead of it.
    Engine::Vector2 GetRocketCameraSize() const;
    float GetRocketCameraOffset() const;

    Engine::Vector3 LastAimPos{0}; // where the tank aimed when the view ended

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnPicture() override;
    void OnDestroy() override;

private:
    void OnMiniMapClicked(NotificationArgs& args);
    void Pinch();
    void SetHeight(float height);
    bool Glide();
    void FollowAndPan();
    Engine::Vector3 WithinReach(const Engine::Vector3& point) const;
    float Range() const; // of the weapon
    void ClampToMap();
    void ClampToRange();
    void TakeTap();
    // Where the rig has to stand for the camera to look at the point.
    Engine::Vector3 ViewPoint(const Engine::Vector3& point) const;
    const Engine::Ref<Engine::Camera>& View() const;

    Engine::Vector2 InputValue{0};
    Engine::Vector3 targetPos{0};
    float swipeSpeed = 0.13f;
    Engine::Vector2 mapRange{0}, sceneRange{0}; // the part that is played on, and the whole map
    float sceneHeight = 0;
    float cameraHeight = Constants::DefaultCameraHeight;
    Engine::Ref<Tank::GameTank> tank; // the player's own
    Engine::Ref<Tank::TankLockController> lockCtrl;
    double clickInputTimeAt = -1;              // of the last tap that leads somewhere
    Engine::Ref<Tank::GameTank> clickLockTank; // none after a tap on the minimap
    Engine::Vector3 deltaTargetPos{0};         // the view's offset from a locked enemy
    bool lerpingToLockTarget = false;
    bool pinching = false;
    float pinchSensitivity = 20;
};

} // namespace Client::CustomCamera
