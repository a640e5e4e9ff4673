#pragma once

#include <cstdint>

#include "data/records/Enumerations.h"
#include "engine/core/Math.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"
#include "engine/scene/StageOrders.h"
#include "proto/battle_event.pb.h"

namespace Client::Tank {
class GameTank;
}

namespace Client::CustomCamera {

class Camera_Rotation_CS;
class Camera_Zoom_CS;
class ProtectCameraFromWallClip;
class RocketCamera;

using Corvane::Ironvale::Common::WeaponType;

// The rig of the battle's camera. It hangs on the camera point of a tank, keeps the camera's distance there,
// and knows all views. Who is followed and when a view changes, the tank's TankCameraController decides.
//
// Below the rig is a holder that shakes, and below that the camera.
class CameraManager : public Engine::Component {
public:
    static Engine::Ref<CameraManager> Instance; // none outside the battle's scene

    // The factors between which the player's slider changes a tank's own camera distance.
    struct Constants {
        static constexpr float MinDisFactor = 0.8f;
        static constexpr float MaxDisFactor = 1.5f;
    };

    // Whether the picture is disturbed: it is while the player's tank is stunned.
    static bool GlobalAnalogGlitch() { return globalAnalogGlitch; }
    static void OpenGlitchPostprocessingEffect(bool on) { globalAnalogGlitch = on; }

    // --- whom it follows, and from how far

    void Follow(const Engine::Ref<Engine::Object>& point, float pointDistance);
    void Detach(const Engine::Ref<Engine::Object>& point); // nothing when it hangs elsewhere
    void SetDistance(float pointDistance);
    void ChangeCameraDistance(float slider); // 0 to 1
    void UpdateCameraPosition();
    void UnsafeChangeCurrentCameraDistance(float newDistance);
    // Where the normal view of a tank puts the camera.
    static Engine::Vector3 CalculateCameraWorldPosition(const Tank::GameTank& tank, float pointDistance,
                                                        float height);

    // --- where it looks; see Camera_Rotation_CS

    void SetVerticalRange(bool sniper);
    void OnSinperCameraChanged(bool sniper);
    void ZoomCamera(bool sniper, float lockDistance); // 0 without a locked target
    void RestCameraPos();
    void LookAtTarget(const Engine::Vector3& point);
    void LookAtTargetOnce(const Engine::Vector3& point, bool immediate);
    void HorizontalLookAtTargetOnce(const Engine::Vector3& point, bool immediate);
    void SetLookAtTarget(const Engine::Ref<Engine::Object>& target);
    void SetCameraRotationTargetAnglesY(float yaw);
    void BlockRotationInput(bool block);
    bool CameraIsAutoRoating() const;

    // --- shakes

    void ShakeCameraWhenFire(WeaponType type);
    void ShakeCamera(WeaponType type, Pb::BreakdownType breakdown);
    void RestShakeCameraFlag();

    // --- the view from above, for rockets

    bool RocketAim() const { return rocketAim; }
    void OpenRocketAim(bool open);
    Engine::Vector2 GetRocketCameraViewSize() const;
    float GetRocketCameraViewOffset() const;

    // --- what other screens borrow

    void SetCameraScriptsEnable(bool enable);
    void SetProtectCameraFromWallClipEnable(bool enable);
    void HoldFieldOfView(float degrees); // in degrees; ends a zoom that is under way
    void HideCamera();
    // Flies in from above the field to the player's tank, and hangs on to it (CameraFlight.cpp).
    Engine::Routine PlayStarGameAnimation();
    void PinchToZoom();
    bool Pinching() const { return pinching; }
    const Engine::Ref<Engine::Camera>& MainCamera() const { return mainCamera; }

    // Places for patches.
    void HandleOnScrollWheel() {}
    void SetGameStartCameraPosAndRot() {}

    bool UpdateEnable = true;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    int StageOrder() const override { return Engine::StageOrders::kCameraManager; }

private:
    void SetUpDistance();
    float Covered(const Engine::Object& point) const; // how far the point must come down under a bridge
    float Hidden(const Engine::Object& point) const;  // how much closer the camera must be to see the tank
    float TooHigh() const;                            // how much too high the point is for so near a camera
    void SetTargetDistance(float newDistance);
    void KickCamera();
    void ShakeHolder();
    static float StoredSlider();
    static float AtSlider(float pointDistance, float slider);

    static bool globalAnalogGlitch;

    Engine::Ref<Engine::Camera> mainCamera;
    float distance = 12; // that the followed point asks for
    Engine::Ref<Engine::Object> cameraPointTransform;
    Engine::Ref<Camera_Zoom_CS> zoom;
    Engine::Ref<Camera_Rotation_CS> rotation_CS;
    Engine::Ref<ProtectCameraFromWallClip> protectCameraFromWllCilp;
    Engine::Ref<RocketCamera> rocketCamera;

    float FactorShake = 3, shakeDuration = 0.35f; // of the kick after a shot
    float HitFactor = 3, HitTime = 0.5f;
    double beginShakeTime = 0;
    bool kicked = false; // the rig is off its place
    bool shakeCamera = false;

    bool pinching = false;
    float pinchSensitivity = 10; // for a pinch as wide as the screen
    float targetCameraDistance = 0;
    float maxCameraHeight = 0, maxCameraDistance = 0;
    float currentCameraDistance = 0, currentCameraHeight = 0;
    float lowered = 0; // how far the point is below that height, under a bridge or close to a wall
    float nearer = 0, hiddenFor = 0; // how much closer the camera is; seconds for which the tank was hidden
    bool rocketAim = false;
};

} // namespace Client::CustomCamera

using Client::CustomCamera::CameraManager;
