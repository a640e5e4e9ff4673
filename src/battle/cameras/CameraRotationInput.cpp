/*
 * Turns one finger's swipes into the two input values that Camera_Rotation_CS reads in its turn of
 * the camera. GetInput is the frame's entry: it lets go of a stale finger, looks for a new one,
 * then either turns by the finger's movement or lets the last input fade. The finger's number is
 * also kept in TouchInput as the one the stick ignores, and both must agree. Prepare has to hand
 * over the rotation script before the first GetInput.
 */
#include "battle/cameras/CameraRotationInput.h"

#include <cmath>

#include "battle/cameras/Camera_Rotation_CS.h"
#include "engine/core/Preferences.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Object.h"
#include "foundation/prefs/PreferenceKey.h"
#include "ui/battle/controls/MoveControlZone.h"
#include "ui/battle/hud/GameScenePresenter.h"
#include "ui/player/setting/SettingController.h"

namespace Client::CustomCamera {

using namespace Engine;

void CameraRotationInput::OnCreate() {
    SetFinger(Constants::InvaildFingerId);
    DynamicJoystickChanged();
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "OnSinperModeChanged", &CameraRotationInput::OnSinperModeChanged);
    center.AddObserver(this, "LockTargetChanged", &CameraRotationInput::LockTargetChanged);
    center.AddObserver(this, "DynamicJoystickChanged", &CameraRotationInput::DynamicJoystickChanged);
}

void CameraRotationInput::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void CameraRotationInput::OnSinperModeChanged(NotificationArgs& args) {
    sniper = args.at(0).As<bool>();
    SetSniperFactor();
}

void CameraRotationInput::LockTargetChanged(NotificationArgs& args) {
    lockTarget = args.at(0).Or(Ref<Object>());
    SetSniperFactor();
}

// The farther the target, the finer the aim.
void CameraRotationInput::SetSniperFactor() {
    // The distance is measured when the sniper mode or the target changes and holds until the next
    // such event. Without a target it counts as 0 and gives 0.25. At 300 the factor is 1 / (100 *
    // 0.04 + 4) = 0.125, and the curve meets its neighbours at both ends: 1/4 at 200 and 1/12 at
    // 400.
    const float distance = lockTarget ? glm::distance(lockTarget->Position(), GetObject()->Position()) : 0;
    if (!sniper || distance <= 200)
        sniperFactor = 0.25f;
    else
        sniperFactor = distance <= 400 ? 1 / ((distance - 200) * 0.04f + 4) : 1 / 12.0f;
}

void CameraRotationInput::DynamicJoystickChanged() {
    dynamicJoystick = Preferences::Current().GetInt(PreferenceKey::DynamicEasyTouch) == 1;
}

void CameraRotationInput::SetFinger(int finger) {
    // These three change together: GetInput compares the stick's ignored finger with touchFingerId
    // and drops the swipe when they differ.
    touchFingerId = finger;
    isTouching = finger != Constants::InvaildFingerId;
    GetWorld().Part<TouchInput>().SetStickIgnoredFinger(finger);
}

// A flick may begin and end within one picture. So what counts is how far the finger has moved, and not
// whether it is still there.
void CameraRotationInput::GetInput() {
    if (UI::Setting::SettingController::Opening) return;
    const TouchInput& input = GetWorld().Part<TouchInput>();
    // The finger may have been lifted unnoticed, and a new one may have its number.
    if (input.StickIgnoredFinger() != touchFingerId) SetFinger(Constants::InvaildFingerId);
    if (!isTouching) TakeFinger();
    const Touch* const touch = input.Find(touchFingerId);
    if (touch && touch->moved != Vector2(0))
        Turn(touch->moved);
    else
        CoastOut();
    // Comes after the turn, so that the last movement of a lifted finger still counts.
    if (!touch || touch->phase == TouchPhase::Ended || touch->phase == TouchPhase::Cancelled)
        SetFinger(Constants::InvaildFingerId);
}

void CameraRotationInput::TakeFinger() {
    const auto width = static_cast<float>(GetWorld().Part<Screen>().Width());
    // Only the stick follows the thumb: the cross pad stays where it is.
    const bool follows = dynamicJoystick && !UI::Battle::GameScenePresenter::crossType;
    const float left = follows ? Constants::ScreenWidthFactor * width : 0;
    const Ref<UI::Battle::MoveControlZone> zone = UI::Battle::MoveControlZone::Instance;
    for (const Touch& touch : GetWorld().Part<TouchInput>().Touches()) {
        // The place before this frame's movement decides, so a fast swipe is judged by where it
        // began and not by where it has got to.
        const Vector2 start = touch.position - touch.moved;
        if (touch.phase != TouchPhase::Began || start.x <= left) continue;
        if (!follows && zone && zone->IsTouchPointInZone(start)) continue;
        SetFinger(touch.finger);
        return;
    }
}

void CameraRotationInput::Turn(const Vector2& way) {
    // One axis wins and the other is set to 0; a tie goes to the vertical one. A sideways move of
    // 10 gives 10 * 0.06 * 2 = 1.2, or 0.3 in the sniper view with a factor of 0.25.
    const bool sideways = std::abs(way.x) > std::abs(way.y);
    const float factor = 2 * (sniper ? sniperFactor : 1);
    rotationScript->Horizontal_Input = sideways ? way.x * 0.06f * factor : 0;
    rotationScript->Vertical_Input = sideways ? 0 : way.y * 0.16f * factor;
}

void CameraRotationInput::CoastOut() {
    // Each call leaves 15 percent: 1.2 becomes 0.18, then 0.027.
    rotationScript->Horizontal_Input = Lerp(rotationScript->Horizontal_Input, 0, 0.85f);
    rotationScript->Vertical_Input = Lerp(rotationScript->Vertical_Input, 0, 0.85f);
}

} // namespace Client::CustomCamera
