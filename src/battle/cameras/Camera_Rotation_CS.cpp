/*
 * Keeps a wanted pitch and yaw for the camera's rig and moves the shown angles towards them. Each
 * frame reads the swipe through CameraRotationInput, then either continues a timed look at a point
 * or runs RotateTPV, which adds the followed target's motion and the input. LimitPitch bounds the
 * pitch by the turret's lean and, in the sniper view, by the gun's range. InitializeCamera must
 * have succeeded before frames have an effect.
 */
#include "battle/cameras/Camera_Rotation_CS.h"

#include <algorithm>
#include <cmath>

#include "battle/cameras/CameraManager.h"
#include "battle/cameras/CameraRotationInput.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Preferences.h"
#include "engine/ui/TouchInput.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/prefs/PreferenceKey.h"
#include "tank/GameTank.h"
#include "tank/fire/Cannon_Vertical_CS.h"
#include "tank/fire/Turret_Horizontal_CS.h"

namespace Client::CustomCamera {

using namespace Engine;

namespace {

constexpr float kLookSeconds = 0.5f;
constexpr float kTurnSpeed = 1080;         // degrees a second
constexpr float kLeastSensitivity = 0.05f; // the slider's left end is slow, and no stop

// Brings an angle into the half turn to either side of 0: 350 becomes -10. Without this LimitPitch
// would clamp 350 to its upper limit.
float InHalfTurn(float degrees) { return DeltaAngle(0, degrees); }

} // namespace

void Camera_Rotation_CS::OnCreate() {
    GetWorld().Part<TouchInput>().SetMultiTouch(true);
    NotificationCenter::DefaultCenter().AddObserver(this, "OnGameTankChanged",
                                                    [this](NotificationArgs&) { OnGameTankChanged(); });
}

void Camera_Rotation_CS::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void Camera_Rotation_CS::InitializeCamera() {
    const Ref<Object> rig = GetObject();
    currentAngles = rig->Euler();
    targetAngles.x = currentAngles.x;
    targetAngles.y = currentAngles.y;
    if (!Main_Camera) Main_Camera = rig->GetInChildren<Camera>(true);
    // Without a camera the rig is destroyed, and the return comes before initialized is set.
    if (!Main_Camera) {
        EngineLog::Error("'Camera_Rotation_CS' cannot find the main camera.");
        rig->Destroy();
        return;
    }
    inputScript = Get<CameraRotationInput>();
    if (!inputScript) inputScript = rig->Add<CameraRotationInput>();
    inputScript->Prepare(this);
    LookAtTarget(nullptr);
    // All three are looked up again when next needed: the tank in OnFrame, the turret and the
    // cannon in LimitPitch.
    mytank = nullptr; // the rig may follow another tank now
    turret = nullptr;
    cannon = nullptr;
    initialized = true;
    lookAtTimestamp = 0;
    cameraIsAutoRoating = false;
    ClearInput();
}

Ref<Tank::GameTank> Camera_Rotation_CS::TankAbove() const {
    const Ref<Object> above = GetObject()->Parent();
    return above ? above->GetInParents<Tank::GameTank>() : nullptr;
}

void Camera_Rotation_CS::LookAtTarget(const Ref<Object>& target) {
    // A repeated call with the same target must not renew lookRot, or the target's motion since
    // the last frame would be lost to RotateTPV.
    if (lookAtTarget == target) return;
    lookAtTarget = target;
    RefreshLookRotation();
}

void Camera_Rotation_CS::RefreshLookRotation() {
    if (lookAtTarget) lookRot = FromToRotation(kForward, lookAtTarget->Position() - GetObject()->Position());
}

void Camera_Rotation_CS::LookAtOnce(const Vector3& point, bool immediate) {
    const Vector3 angles = ToEuler(LookRotation(point - GetObject()->Position()));
    // The pitch is limited before the look begins, so that the blend ends at an angle which
    // RotateTPV can keep.
    targetAngles = {LimitPitch(angles.x), angles.y, 0};
    BeginLook(targetAngles, immediate);
}

void Camera_Rotation_CS::HorizontalLookAtOnce(const Vector3& point, bool immediate) {
    targetAngles.y = ToEuler(LookRotation(point - GetObject()->Position())).y;
    BeginLook({targetAngles.x, targetAngles.y, 0}, immediate);
}

void Camera_Rotation_CS::BeginLook(const Vector3& angles, bool immediate) {
    // The current angles take the final value at once, even for a slow look. When the blend is
    // over, RotateTPV goes on from there and doesn't swing back.
    currentAngles = angles;
    if (immediate) {
        GetObject()->SetEuler(angles);
    } else {
        lookAtTimestamp = GetWorld().Time();
        lookAtOnceTargetRotation = FromEuler(angles);
    }
    RefreshLookRotation();
}

void Camera_Rotation_CS::RestCameraPos() {
    mytank = TankAbove();
    if (!mytank) return;
    // Only the angles change here; the rig itself is turned by the next RotateTPV. The pitch stays
    // as it was wanted.
    targetAngles.y = mytank->GetObject()->Euler().y;
    currentAngles = targetAngles;
}

void Camera_Rotation_CS::OnFrame() {
    if (!GetObject()->Parent()) return;
    if (!mytank) mytank = TankAbove();
    if (mytank && mytank->Player() && mytank->IsDestroyed() && !canDragScreen) return;
    if (!initialized || !Main_Camera || !Main_Camera->IsEnabled()) return;
    if (CameraManager::Instance && CameraManager::Instance->Pinching()) return;
    // Input is read during a timed look too, which keeps the finger's state up to date, but it
    // turns nothing until the look ends.
    if (!BlockRotationInput) inputScript->GetInput();

    const auto since = static_cast<float>(GetWorld().Time() - lookAtTimestamp);
    if (lookAtTimestamp > 0 && since <= kLookSeconds) {
        // The blend starts from the present rotation each time, so the share is of the way that is
        // left: half of it at 0.25 seconds, and all of it at 0.5.
        GetObject()->SetRotation(
            Slerp(GetObject()->Rotation(), lookAtOnceTargetRotation, since / kLookSeconds));
        cameraIsAutoRoating = true;
        return;
    }
    if (cameraIsAutoRoating) {
        // Takes a new starting direction after the look. Otherwise the target's motion during the
        // look would be added to the angles in one jump.
        RefreshLookRotation();
        cameraIsAutoRoating = false;
    }
    RotateTPV();
}

void Camera_Rotation_CS::RotateTPV() {
    if (lookAtTarget) {
        // Only the change of direction since the last frame is added, so the player can still
        // swipe away from the target. DeltaAngle takes the short way: from 359 to 1 is +2.
        const Vector3 before = ToEuler(lookRot);
        RefreshLookRotation();
        const Vector3 now = ToEuler(lookRot);
        targetAngles.x += DeltaAngle(before.x, now.x);
        targetAngles.y += DeltaAngle(before.y, now.y);
    }

    // A swipe that is almost level or upright turns about one axis only. Without input the ratio is NaN.
    const float sensitivity =
        std::max(Preferences::Current().GetFloat(PreferenceKey::SlidSensitivity, 0.5f), kLeastSensitivity);
    // An input of 1 across and 20 up gives 0.05, and the part across is dropped. With nothing
    // upright the ratio is infinite, and NaN fails both tests and changes nothing.
    const float ratio = std::abs(Horizontal_Input / Vertical_Input);
    if (ratio < 0.087f) Horizontal_Input = 0;
    if (ratio > 11.43f) Vertical_Input = 0;
    targetAngles.z = 0;
    // A positive vertical input lowers the pitch angle. For yaw, an input of 1.2 at a sensitivity
    // of 0.5 adds 1.2 * 3 * 0.5 = 1.8 degrees.
    targetAngles.x = LimitPitch(targetAngles.x - Vertical_Input * Vertical_Speed * sensitivity);
    targetAngles.y += Horizontal_Input * Horizontal_Speed * sensitivity;

    // At 60 frames a second this allows 18 degrees in a frame.
    const float most = kTurnSpeed * GetWorld().SmoothFrameSeconds();
    currentAngles = {MoveTowardsAngle(currentAngles.x, targetAngles.x, most),
                     MoveTowardsAngle(currentAngles.y, targetAngles.y, most), 0};
    GetObject()->SetEuler(currentAngles);
}

// In the picture, too, the rig turns with its target and not with the hull.
void Camera_Rotation_CS::OnPicture() {
    const Ref<Object> rig = GetObject();
    if (!rig->Parent()) return;
    // The correction is the turn from the direction between the two world poses to the direction
    // between the two positions. It is left out during a timed look, which sets the rotation by
    // itself.
    const auto& [place, turn, scale] = rig->WorldPose();
    const Quaternion further = lookAtTarget && !cameraIsAutoRoating
                                   ? FromToRotation(lookAtTarget->WorldPose().position - place,
                                                    lookAtTarget->Position() - rig->Position())
                                   : kNoRotation;
    rig->ShowAt(rig->Position(), further * turn);
}

// The limits lean with the hull. When it leans aside, the gun reaches further up and down in the picture.
float Camera_Rotation_CS::LimitPitch(float pitch) {
    const bool follows = GetObject()->Parent() != nullptr;
    const Ref<Object> root = follows ? GetObject()->Root() : nullptr;
    if (root && !turret) turret = root->GetInChildren<Tank::Turret_Horizontal_CS>(true);
    if (root && !cannon) cannon = root->GetInChildren<Tank::Cannon_Vertical_CS>(true);

    const float hull = turret && follows ? InHalfTurn(ToEuler(turret->WorldRotation()).x) : 0;
    // The turret's pitch is followed slowly, so that bumps hardly move the limits. Once settled at
    // 10, the plain range of -30 to 50 becomes -20 to 60.
    currentTurretPitchAngle = Lerp(currentTurretPitchAngle, hull, GetWorld().FrameSeconds() * 0.5f);
    Vector2 range = Vertical_Range;
    if (sniper) {
        if (cannon) range = cannon->CurrentAngleRange() + Vector2(-1, 1);
        // A lean of 60 degrees has a cosine of 0.5 and doubles the range. Near or beyond a right
        // angle the division is skipped, as it would blow up the range or turn its sign.
        const float lean = root ? std::cos(root->Euler().z * kDegreesToRadians) : 1;
        if (lean > 0.01f) range /= lean;
    }
    // The smaller end is picked here because clamp needs its bounds in order, whichever way round
    // the range is given.
    return std::clamp(InHalfTurn(pitch), std::min(range.x, range.y) + currentTurretPitchAngle,
                      std::max(range.x, range.y) + currentTurretPitchAngle);
}

} // namespace Client::CustomCamera
