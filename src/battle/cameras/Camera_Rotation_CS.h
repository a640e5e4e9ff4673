#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"

namespace Client::Tank {
class Cannon_Vertical_CS;
class GameTank;
class Turret_Horizontal_CS;
} // namespace Client::Tank

namespace Client::CustomCamera {

class CameraRotationInput;

// Turns the camera's rig about the tank that it follows, by the player's swipes and by what it is told to
// look at.
class Camera_Rotation_CS : public Engine::Component {
public:
    void InitializeCamera(); // from the rig's present angles; it doesn't turn before this
    void SetSniper(bool on) { sniper = on; }
    void SetTargetAnglesY(float yaw) { targetAngles.y = yaw; }
    void ClearInput() { Horizontal_Input = Vertical_Input = 0; }
    // Keeps turning with the target; none ends that.
    void LookAtTarget(const Engine::Ref<Engine::Object>& target);
    // A turn of half a second, unless it is immediate.
    void LookAtOnce(const Engine::Vector3& point, bool immediate);
    void HorizontalLookAtOnce(const Engine::Vector3& point, bool immediate);
    void RestCameraPos(); // behind the tank
    bool CameraIsAutoRoating() const { return cameraIsAutoRoating; }

    bool BlockRotationInput = false;
    float Horizontal_Input = 0, Vertical_Input = 0; // of this frame

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnPicture() override;
    void OnDestroy() override;
    int StageOrder() const override { return Engine::StageOrders::kOrbit; }

private:
    void OnGameTankChanged() { canDragScreen = true; }
    Engine::Ref<Tank::GameTank> TankAbove() const;
    float LimitPitch(float pitch);
    void BeginLook(const Engine::Vector3& angles, bool immediate);
    void RefreshLookRotation();
    void RotateTPV();

    Engine::Ref<Engine::Camera> Main_Camera;
    float Horizontal_Speed = 3, Vertical_Speed = 0.5f; // degrees
    Engine::Vector2 Vertical_Range{-30, 50};           // of the pitch, measured from the turret's
    Engine::Vector3 targetAngles{0}, currentAngles{0}; // pitch, yaw, roll
    Engine::Ref<Tank::GameTank> mytank;
    bool canDragScreen = false; // also while the player's tank is destroyed
    Engine::Ref<CameraRotationInput> inputScript;
    Engine::Ref<Engine::Object> lookAtTarget;
    bool sniper = false;
    bool initialized = false;
    bool cameraIsAutoRoating = false;
    Engine::Quaternion lookAtOnceTargetRotation = Engine::kNoRotation;
    double lookAtTimestamp = 0;
    float currentTurretPitchAngle = 0;
    Engine::Quaternion lookRot = Engine::kNoRotation; // the direction of lookAtTarget when last seen
    Engine::Ref<Tank::Turret_Horizontal_CS> turret;
    Engine::Ref<Tank::Cannon_Vertical_CS> cannon;
};

} // namespace Client::CustomCamera
