#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/ui/TouchInput.h"
#include "foundation/events/NotificationCenter.h"

namespace Client::CustomCamera {

class Camera_Rotation_CS;

// Makes the player's swipes into what turns the camera.
class CameraRotationInput : public Engine::Component {
public:
    struct Constants {
        static constexpr int InvaildFingerId = -1000;
        // Share of the screen that is left to a stick which follows the thumb.
        static constexpr float ScreenWidthFactor = 0.33f;
    };

    void Prepare(const Engine::Ref<Camera_Rotation_CS>& rotation) { rotationScript = rotation; }
    bool IsTouching() const { return isTouching; }
    void GetInput(); // once a frame

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnSinperModeChanged(NotificationArgs& args);
    void LockTargetChanged(NotificationArgs& args);
    void SetSniperFactor();
    void DynamicJoystickChanged();
    void SetFinger(int finger);
    void TakeFinger();
    void Turn(const Engine::Vector2& way);
    void CoastOut();

    Engine::Ref<Camera_Rotation_CS> rotationScript;
    Engine::Ref<Engine::Object> lockTarget;
    float sniperFactor = 0.25f;
    bool dynamicJoystick = false;
    bool isTouching = false;
    int touchFingerId = Constants::InvaildFingerId;
    bool sniper = false;
};

} // namespace Client::CustomCamera
