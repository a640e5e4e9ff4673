/*
 * Hangs the camera rig on a tank's camera point, works out how far back and how high the camera
 * sits, and adds the kick of a shot and the trembling after a hit. A new base distance sets the
 * limits and a target distance, which the slider and the pinch can move; the actual distance then
 * glides towards the target and is corrected for walls, roofs and closeness. The work of each
 * frame needs a parent, so a detached rig is left alone. The view from above detaches the rig and
 * hands over to the rocket camera until it is closed.
 */
#include "battle/cameras/CameraManager.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "battle/cameras/Camera_Rotation_CS.h"
#include "battle/cameras/Camera_Zoom_CS.h"
#include "battle/cameras/ProtectCameraFromWallClip.h"
#include "battle/cameras/RocketCamera.h"
#include "engine/core/Preferences.h"
#include "engine/core/RandomSource.h"
#include "engine/draw/Screen.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Object.h"
#include "engine/ui/TouchInput.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/prefs/PreferenceKey.h"
#include "tank/drive/CrossCtrlController.h"
#include "ui/battle/controls/MoveControlZone.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::CustomCamera {

using namespace Engine;

namespace {

constexpr float kDistancePace = 30;     // units a second
constexpr float kHiddenPatience = 0.4f; // seconds before it moves: the tank may only be driving past

// The factor scales the random offset that ShakeHolder adds in each frame; the seconds say how
// long it keeps adding it.
struct HitShake {
    WeaponType type;
    Pb::BreakdownType breakdown;
    float factor, seconds;
};
constexpr std::array kHitShakes{
    HitShake{WeaponType::Gun, Pb::JumpBomb, 1, 0.05f},
    HitShake{WeaponType::Gun, Pb::Breakdwon, 3, 0.5f},
    HitShake{WeaponType::Gun, Pb::NoBreakdown, 2, 0.2f},
    HitShake{WeaponType::MachineGun, Pb::JumpBomb, 0, 0},
    HitShake{WeaponType::MachineGun, Pb::Breakdwon, 2, 0.15f},
    HitShake{WeaponType::MachineGun, Pb::NoBreakdown, 0.8f, 0.1f},
    HitShake{WeaponType::Rocket, Pb::JumpBomb, 2.5f, 0.3f},
    HitShake{WeaponType::Rocket, Pb::Breakdwon, 3, 0.5f},
    HitShake{WeaponType::Rocket, Pb::NoBreakdown, 2.5f, 0.3f},
};

} // namespace

Ref<CameraManager> CameraManager::Instance;
bool CameraManager::globalAnalogGlitch = false;

void CameraManager::OnCreate() {
    Instance = this;
    const Ref<Object> rig = GetObject();
    if (!mainCamera) mainCamera = rig->GetInChildren<Camera>(true);
    rotation_CS = Get<Camera_Rotation_CS>();
    rocketCamera = Get<RocketCamera>();
    if (!mainCamera) return;
    mainCamera->GetObject()->SetTag("MainCamera");
    zoom = mainCamera->Get<Camera_Zoom_CS>();
    protectCameraFromWllCilp = mainCamera->Get<ProtectCameraFromWallClip>();
}

void CameraManager::OnDestroy() {
    Instance = nullptr;
    OpenGlitchPostprocessingEffect(false); // the battle may end during a stun
}

void CameraManager::OnFrame() {
    if (!UpdateEnable || !GetObject()->Parent()) return;
    UpdateCameraPosition();
    KickCamera();
    ShakeHolder();
}

// --- whom it follows, and from how far

void CameraManager::Follow(const Ref<Object>& point, float pointDistance) {
    const Ref<Object> rig = GetObject();
    currentCameraDistance = distance = pointDistance;
    cameraPointTransform = point;
    rig->SetParent(point);
    rig->SetLocalPosition(Vector3(0));
    rig->SetLocalRotation(kNoRotation);
    mainCamera->GetObject()->SetLocalRotation(kNoRotation);
    rotation_CS->InitializeCamera();
    // Comes after the distance is stored and the rig has its parent, because it reads both the
    // distance and the point's height.
    SetUpDistance();
}

void CameraManager::Detach(const Ref<Object>& point) {
    if (point && GetObject()->Parent() == point) GetObject()->SetParent(nullptr);
}

void CameraManager::SetDistance(float pointDistance) {
    distance = pointDistance;
    SetUpDistance();
    protectCameraFromWllCilp->SetCurrentDistance(pointDistance);
    UpdateCameraPosition();
}

// Derives the limits from the base distance. The height grows in proportion: a distance of 12 with
// the point at 3 gives a maximum of 18 with a height of 4.5. A distance of 0 would divide by zero,
// hence the check. The camera starts at the base distance and glides from there to the one the
// slider asks for.
void CameraManager::SetUpDistance() {
    maxCameraDistance = 1.5f * distance;
    targetCameraDistance = distance;
    if (const Ref<Object> point = GetObject()->Parent()) currentCameraHeight = point->LocalPosition().y;
    currentCameraDistance = targetCameraDistance;
    maxCameraHeight = distance > 0 ? currentCameraHeight / distance * maxCameraDistance : 0;
    ChangeCameraDistance(StoredSlider());
}

float CameraManager::StoredSlider() {
    return Preferences::Current().GetFloat(PreferenceKey::CameraDistanceKey, 0.2f);
}

// The stored default of 0.2 gives a factor of 0.94, so a base distance of 12 becomes 11.28.
float CameraManager::AtSlider(float pointDistance, float slider) {
    return pointDistance * Lerp(Constants::MinDisFactor, Constants::MaxDisFactor, slider);
}

void CameraManager::ChangeCameraDistance(float slider) { SetTargetDistance(AtSlider(distance, slider)); }

void CameraManager::SetTargetDistance(float newDistance) {
    // The maximum is 1.5 times the base distance, so the lower limit is 0.6 times it: 7.2 to 18
    // for a base of 12. The slider's own range ends at 9.6, so a pinch can bring the camera nearer
    // than the slider can.
    targetCameraDistance = std::clamp(newDistance, 0.4f * maxCameraDistance, maxCameraDistance);
    UpdateCameraPosition();
    protectCameraFromWllCilp->SetCurrentDistance(currentCameraDistance);
}

// Goes past the limits and the gliding but leaves the target as it is, so the update that follows
// already starts moving the distance back towards the target.
void CameraManager::UnsafeChangeCurrentCameraDistance(float newDistance) {
    currentCameraDistance = newDistance;
    UpdateCameraPosition();
    protectCameraFromWllCilp->SetCurrentDistance(currentCameraDistance);
}

void CameraManager::UpdateCameraPosition() {
    const Ref<Object> point = GetObject()->Parent();
    if (!point) return;
    currentCameraDistance =
        MoveTowards(currentCameraDistance, targetCameraDistance, kDistancePace * GetWorld().FrameSeconds());
    // Keeps the ratio of height to distance from SetUpDistance, so the camera looks down at the
    // same slope from near and far.
    currentCameraHeight = maxCameraDistance > 0 ? currentCameraDistance * maxCameraHeight / maxCameraDistance
                                                : point->LocalPosition().y;
    const bool sniper = zoom->Sniper();
    protectCameraFromWllCilp->Sniper = sniper;
    const float seconds = GetWorld().FrameSeconds(), most = kDistancePace * seconds;
    const float gap = sniper ? 0 : Hidden(*point);
    // The time starts again as soon as the tank is visible, and the camera then glides back at
    // once; only coming nearer needs the patience.
    hiddenFor = gap > 0 ? hiddenFor + seconds : 0;
    nearer = MoveTowards(nearer, hiddenFor > kHiddenPatience ? gap : 0, most);
    // In the sniper view the camera sits ahead of the point, otherwise behind it, which is why the
    // sign changes.
    mainCamera->GetObject()->SetLocalPosition(
        {0, 0, sniper ? currentCameraDistance : nearer - currentCameraDistance});
    // The larger of the two corrections counts; they aren't added up, since one lowering serves
    // both.
    lowered = MoveTowards(lowered, std::max(Covered(*point), sniper ? 0 : TooHigh()), most);
    point->SetLocalPosition({0, currentCameraHeight - lowered, 0});
}

// A camera above a bridge or a roof couldn't see the tank below.
float CameraManager::Covered(const Object& point) const {
    constexpr float kHull = 1.5f, kClear = 0.5f;
    const Ref<Object> tank = point.Parent();
    if (!tank || currentCameraHeight <= kHull) return 0;
    // The ray starts at the hull and reaches a little above the camera's height, so a roof just
    // over the camera counts too.
    const auto cover = GetWorld().Part<Physics>().Ray(tank->ToWorldPoint({0, kHull, 0}), tank->Up(),
                                                      currentCameraHeight + kClear - kHull, Layers::kGround,
                                                      Triggers::Ignore);
    // With a height of 5 the ray is 4 long; a roof met after 2 lowers the point by 2, to 3, which
    // is 0.5 below the roof. The second bound keeps the point from sinking below the hull's
    // height.
    return cover
               ? std::min(currentCameraHeight + kClear - kHull - cover->distance, currentCameraHeight - kHull)
               : 0;
}

// Over a low wall the camera sees the field, but not the tank that stands before the wall.
float CameraManager::Hidden(const Object& point) const {
    constexpr float kRoof = 2.4f, kSide = 1.2f, kClear = 0.3f, kNearest = 0.5f;
    const Ref<Object> tank = point.Parent();
    if (!tank) return 0;
    Physics& physics = GetWorld().Part<Physics>();
    const Vector3 back = -GetObject()->Forward(), top = tank->ToWorldPoint({0, kRoof, 0});
    const Vector3 pivot = tank->ToWorldPoint({0, currentCameraHeight, 0});
    const auto wall = physics.Ray(pivot, back, currentCameraDistance, Layers::kGround, Triggers::Ignore);
    float free = wall ? wall->distance : currentCameraDistance;
    // The place where the camera would end up if only the wall behind it stopped it; the rays
    // below test whether the tank can be seen from there.
    const Vector3 eye = pivot + back * (free - kClear);
    for (const float beside : {-kSide, kSide}) {
        const Vector3 from = top + GetObject()->Right() * beside;
        const auto cover =
            physics.Ray(from, eye - from, glm::distance(from, eye), Layers::kGround, Triggers::Ignore);
        // One free side of the roof is enough to count the tank as visible, even if a wall stands
        // behind it.
        if (!cover) return 0;
        // Projects the obstacle onto the line of sight, to put the camera on the tank's side of
        // it: an obstacle 4 behind the roof leaves 3.7, so a camera at 12 must come 8.3 nearer.
        free = std::min(free, glm::dot(cover->point - top, back) - kClear);
    }
    return currentCameraDistance - std::max(free, kNearest);
}

// From close behind, the tank would lie below the picture, so the camera's point has to come down. The higher
// a tank's own point, the more stands on its roof, and that mustn't hide what the tank aims at.
float CameraManager::TooHigh() const {
    constexpr float kLowest = 3.4f, kAboveRoof = 2.8f, kClear = 1.2f, kSlope = 0.45f; // of the lower edge
    // Dividing by the largest factor gives back the height of the tank's own point. With a point
    // at 5 the roof counts as 2.2; at a distance of 4 the slope allows 1.8 more, so the camera may
    // be at 4 and the point comes down by 1. Nearer than about 2.7 the fixed clearance takes over
    // from the slope.
    const float roof = maxCameraHeight / Constants::MaxDisFactor - kAboveRoof;
    const float height = roof + std::max(kClear, kSlope * protectCameraFromWllCilp->CurrentDistance());
    return std::max(currentCameraHeight - std::max(height, kLowest), 0.0f);
}

// --- where it looks

void CameraManager::SetVerticalRange(bool sniper) {
    OnSinperCameraChanged(sniper);
    rotation_CS->SetSniper(sniper);
}

void CameraManager::OnSinperCameraChanged(bool sniper) { FactorShake = sniper ? 22 : 3; }

void CameraManager::ZoomCamera(bool sniper, float lockDistance) {
    zoom->OnSinperModeChanged(sniper, lockDistance);
}

void CameraManager::RestCameraPos() { rotation_CS->RestCameraPos(); }

void CameraManager::LookAtTarget(const Vector3& point) {
    GetObject()->SetRotation(LookRotation(point - GetObject()->Position()));
    rotation_CS->InitializeCamera();
}

void CameraManager::LookAtTargetOnce(const Vector3& point, bool immediate) {
    rotation_CS->LookAtOnce(point, immediate);
}

void CameraManager::HorizontalLookAtTargetOnce(const Vector3& point, bool immediate) {
    rotation_CS->HorizontalLookAtOnce(point, immediate);
}

void CameraManager::SetLookAtTarget(const Ref<Object>& target) { rotation_CS->LookAtTarget(target); }

void CameraManager::SetCameraRotationTargetAnglesY(float yaw) { rotation_CS->SetTargetAnglesY(yaw); }

void CameraManager::BlockRotationInput(bool block) {
    rotation_CS->BlockRotationInput = block;
    if (block) rotation_CS->ClearInput();
}

bool CameraManager::CameraIsAutoRoating() const { return rotation_CS->CameraIsAutoRoating(); }

// --- shakes

void CameraManager::ShakeCameraWhenFire(WeaponType type) {
    if (type == WeaponType::Gun)
        FactorShake = 3, shakeDuration = 0.35f;
    else if (type == WeaponType::Rocket)
        FactorShake = 5, shakeDuration = 0.2f;
    else if (type == WeaponType::MachineGun)
        FactorShake = 2.5f, shakeDuration = 0.1f;
    const double now = GetWorld().Time();
    // A new kick begins only when this weapon's duration has passed since the last one began, so
    // rapid fire doesn't start it afresh with every shot. The factor and duration above change at
    // once, even during a kick.
    if (GetObject()->Parent() && shakeDuration < now - beginShakeTime) beginShakeTime = now;
}

// Moves the rig back in the first half and forth in the second. As frames differ in length, that doesn't add
// up to nothing, so the end of a kick puts the rig back.
void CameraManager::KickCamera() {
    const auto left = static_cast<float>(shakeDuration - (GetWorld().Time() - beginShakeTime));
    const Ref<Object> rig = GetObject();
    if (beginShakeTime > 0 && left > 0) {
        const float half = shakeDuration / 2;
        // The step is largest at the start of each half and shrinks to nothing at its end. For a
        // gun's factor of 3 it begins at about 0.107 units a frame backwards, and after half the
        // time at the same size forwards.
        const float way = left > half ? -(left - half) : left;
        rig->SetPosition(rig->Position() + rig->Forward() * (FactorShake * way / shakeDuration * 2 / 28));
        kicked = true;
    } else if (kicked) {
        rig->SetLocalPosition(Vector3(0));
        kicked = false;
    }
}

void CameraManager::ShakeCamera(WeaponType type, Pb::BreakdownType breakdown) {
    const auto shake = std::ranges::find_if(
        kHitShakes, [&](const HitShake& each) { return each.type == type && each.breakdown == breakdown; });
    // A combination without a row keeps the factor and time of the hit before.
    if (shake != kHitShakes.end()) HitFactor = shake->factor, HitTime = shake->seconds;
    if (!GetObject()->Parent()) return;
    // Otherwise the call left over from an earlier hit would end this shake too soon.
    CancelCalls("RestShakeCameraFlag");
    shakeCamera = true;
    CallLater("RestShakeCameraFlag", HitTime, [this] { RestShakeCameraFlag(); });
}

void CameraManager::RestShakeCameraFlag() {
    shakeCamera = false;
    if (GetObject()->Parent()) mainCamera->GetObject()->Parent()->SetLocalPosition(Vector3(0));
}

void CameraManager::ShakeHolder() {
    const Ref<Object> holder = mainCamera->GetObject()->Parent();
    Vector3 place = holder->LocalPosition();
    if (place == Vector3(0) && !shakeCamera) return;
    // The pull towards the middle works against the random offsets and, once they stop, brings the
    // holder to rest. In a frame of 0.02 s it takes back a fifth of the way, while a factor of 3
    // adds up to 0.12 units.
    place = Lerp(place, Vector3(0), GetWorld().SmoothFrameSeconds() * 10);
    if (shakeCamera) place += RandomSource::Current().InBall() * (0.12f / 3 * HitFactor);
    holder->SetLocalPosition(place);
}

// --- the view from above

void CameraManager::OpenRocketAim(bool open) {
    // A repeated call must not post the notification again or, when closing, turn the camera to
    // the last aim a second time.
    if (rocketAim == open) return;
    rocketAim = open;
    NotificationCenter::DefaultCenter().PostNotification("OpenRocketAim", open);
    const Ref<Object> rig = GetObject();
    if (open) rig->SetParent(nullptr);
    protectCameraFromWllCilp->SetEnabled(!open);
    rotation_CS->SetEnabled(!open);
    zoom->SetEnabled(!open);
    UpdateEnable = !open;
    rocketCamera->SetEnabled(open);
    if (open) return;
    // Closing doesn't hang the rig on a point by itself. Without a parent this would be the
    // world's origin, so the rig has to be attached by then.
    rig->SetLocalPosition(Vector3(0));
    mainCamera->GetObject()->SetLocalRotation(kNoRotation);
    rotation_CS->LookAtOnce(rocketCamera->LastAimPos, true);
}

Vector2 CameraManager::GetRocketCameraViewSize() const { return rocketCamera->GetRocketCameraSize(); }

float CameraManager::GetRocketCameraViewOffset() const { return rocketCamera->GetRocketCameraOffset(); }

// --- what other screens borrow

void CameraManager::SetCameraScriptsEnable(bool enable) {
    protectCameraFromWllCilp->SetEnabled(enable);
    rotation_CS->SetEnabled(enable);
    zoom->SetEnabled(enable);
    rocketCamera->SetEnabled(false);
}

void CameraManager::SetProtectCameraFromWallClipEnable(bool enable) {
    protectCameraFromWllCilp->SetEnabled(enable);
}

void CameraManager::HoldFieldOfView(float degrees) { zoom->Hold(degrees); }

void CameraManager::HideCamera() {
    if (mainCamera) mainCamera->GetObject()->SetActive(false);
}

void CameraManager::PinchToZoom() {
    const std::vector<Touch>& touches = GetWorld().Part<TouchInput>().Touches();
    const Ref<UI::Battle::MoveControlZone> zone = UI::Battle::MoveControlZone::Instance;
    pinching = touches.size() == 2 && ClientUtil::IsJoystickNoInput() && !CrossCtrlController::touching;
    if (!pinching) return;
    const Touch &one = touches[0], &two = touches[1];
    const Touch& left = one.position.x <= two.position.x ? one : two;
    // Only the left finger is tested against the zone for driving; without a zone no pinch is
    // ruled out here.
    pinching = !zone || !zone->IsTouchPointInZone(left.position);
    if (!pinching) return;
    // The fingers' distance before this frame's movement. Closing them by 192 pixels on a screen
    // 1920 wide moves the target 1 unit away, and spreading them brings it nearer. The stored
    // slider isn't changed, so the next SetUpDistance drops the pinched distance.
    const float before = glm::distance(one.position - one.moved, two.position - two.moved);
    const float closer = before - glm::distance(one.position, two.position);
    SetTargetDistance(targetCameraDistance +
                      pinchSensitivity * closer / static_cast<float>(GetWorld().Part<Screen>().Width()));
}

} // namespace Client::CustomCamera
