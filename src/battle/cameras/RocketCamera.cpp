/*
 * Steers a rig whose camera looks down at a fixed slant, so that the rig's place and the point
 * looked at lie apart by a stretch that grows with the height. OnEnable reads the map's measures
 * and sets the first view. OnFrame then takes pinches, and either continues a glide to something
 * tapped or follows, pans, clamps and moves. These steps meet in targetPos, which is a place for
 * the rig and not the point looked at; Behind leads from one to the other. Taps just record a goal
 * and a time, which Glide picks up.
 */
#include "battle/cameras/RocketCamera.h"

#include <algorithm>
#include <cmath>

#include "battle/cameras/CameraManager.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/draw/Screen.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Object.h"
#include "engine/ui/TouchInput.h"
#include "tank/GameTank.h"
#include "tank/drive/CrossCtrlController.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hits/TankLockController.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::CustomCamera {

using namespace Engine;

namespace {

constexpr LayerMask kAimLockLayer = Layers::Mask({"TankHull"});
constexpr float kTapReach = 1000;
constexpr double kGlideSeconds = 0.2;

// How far ahead of itself the camera looks, for a unit of height.
const float aheadPerHeight = 1 / std::tan(RocketCamera::Constants::CameraAngle * kDegreesToRadians);

// At 70 degrees a height of 100 puts the rig about 36.4 units back from the point looked at.
Vector3 Behind(float height) { return -kForward * (height * aheadPerHeight); }

} // namespace

const Ref<Camera>& RocketCamera::View() const { return CameraManager::Instance->MainCamera(); }

void RocketCamera::OnCreate() {
    NotificationCenter::DefaultCenter().AddObserver(this, "OnMiniMapClicked",
                                                    &RocketCamera::OnMiniMapClicked);
}

void RocketCamera::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void RocketCamera::OnEnable() {
    const auto& battle = BattleManager::Instance;
    tank = battle ? battle->PlayerGameTank() : nullptr;
    lockCtrl = tank ? tank->Get<Tank::TankLockController>() : nullptr;
    if (!lockCtrl || !lockCtrl->AimTarget()) return;
    const Ptr<BattleScenePrototype> scene =
        ConfigManager::Instance()->GetScene(battle->BattlePrototype->SceneId);
    sceneHeight = scene->Center.y();
    mapRange = {scene->RangeX, scene->RangeZ};
    sceneRange = {scene->FullRangeX, scene->FullRangeZ};

    // The rig starts behind the aimed point, not over it, so that the camera looks at that point.
    const Vector3 aim =
        WithinReach(lockCtrl->AimTarget()->Position()) + Behind(Constants::DefaultCameraHeight);
    targetPos = {aim.x, sceneHeight, aim.z};
    deltaTargetPos = Vector3(0);
    GetObject()->SetPosition(targetPos);
    GetObject()->SetLocalRotation(kNoRotation);
    View()->GetObject()->SetLocalEuler({Constants::CameraAngle, 0, 0});
    View()->fieldOfView = 50;
    SetHeight(Constants::DefaultCameraHeight);
    // The minimap's frame depends on the view's height and zoom, which are set by now.
    NotificationCenter::DefaultCenter().PostNotification("RefreshMiniMapCamera");
}

void RocketCamera::OnDisable() {
    if (lockCtrl && lockCtrl->AimTarget()) LastAimPos = lockCtrl->AimTarget()->Position();
    lerpingToLockTarget = false;
}

void RocketCamera::SetHeight(float height) {
    cameraHeight = std::clamp(height, Constants::MinCamaeraHeight, Constants::MaxCameraHeight);
    View()->GetObject()->SetLocalPosition({0, cameraHeight, 0});
}

Vector2 RocketCamera::GetRocketCameraSize() const {
    // Reckoned as if the camera looked straight down: a height of 100 with a field of view of 50
    // degrees gives about 93 units.
    const float height = 2 * cameraHeight * std::tan(View()->fieldOfView / 2 * kDegreesToRadians);
    return {height * View()->Aspect(), height};
}

float RocketCamera::GetRocketCameraOffset() const { return cameraHeight * aheadPerHeight; }

Vector3 RocketCamera::ViewPoint(const Vector3& point) const {
    // What counts is the camera's height above the point, not above the ground: for a tank
    // standing higher the rig backs off less. The rig keeps its own height.
    const Vector3 place = point + Behind(View()->GetObject()->Position().y - point.y);
    return {place.x, GetObject()->Position().y, place.z};
}

void RocketCamera::OnFrame() {
    if (!tank || !lockCtrl || !lockCtrl->AimTarget()) return;
    Pinch();
    const TouchInput& input = GetWorld().Part<TouchInput>();
    InputValue = {input.Axis("THorizontal"), input.Axis("TVertical")};
    // While a glide lasts, swipes and new taps aren't taken; pinches are, since they come before
    // it.
    if (Glide()) return;
    FollowAndPan();
    ClampToMap();
    // The range comes after the map's borders and so has the last word where the two disagree.
    ClampToRange();
    GetObject()->SetPosition(targetPos);
    TakeTap();
}

// Glides towards what was tapped, and ends exactly there.
bool RocketCamera::Glide() {
    // lerpingToLockTarget outlasts the time window by one frame. In that frame gliding is false,
    // the rig is put exactly on targetPos and the flag falls, so the next call returns false.
    const bool gliding = GetWorld().Time() - clickInputTimeAt < kGlideSeconds && clickInputTimeAt >= 0;
    if (!gliding && !lerpingToLockTarget) return false;
    if (clickLockTank) targetPos = ViewPoint(clickLockTank->GetObject()->Position());
    ClampToRange(); // or the view would glide out of range and be pulled back
    const Vector3 from = GetObject()->Position();
    // At 60 frames a second each step covers a twelfth of what is left, so the steps alone
    // wouldn't arrive.
    GetObject()->SetPosition(gliding ? Lerp(from, targetPos, GetWorld().FrameSeconds() * 5) : targetPos);
    // With no offset left, FollowAndPan measures a new one from where the glide has ended.
    if (gliding) deltaTargetPos = Vector3(0);
    lerpingToLockTarget = gliding;
    return true;
}

// A locked enemy takes the view along, at the offset that the player's last swipe left.
void RocketCamera::FollowAndPan() {
    const auto& locked = lockCtrl->LockTank();
    if (locked && locked->Alliance() != tank->Alliance()) {
        const Vector3 view = ViewPoint(locked->GetObject()->Position());
        // Without a swipe the stored offset moves the view: if the enemy's view point is at x = 40
        // and the rig at 30, the offset is 10, and when the view point moves to 45 the target
        // becomes 35. During a swipe the offset is measured anew, from the rig's position before
        // this frame's move.
        if (InputValue == Vector2(0) && deltaTargetPos != Vector3(0))
            targetPos = view - deltaTargetPos;
        else
            deltaTargetPos = view - GetObject()->Position();
    } else {
        deltaTargetPos = Vector3(0);
    }
    targetPos += Vector3(InputValue.x, 0, InputValue.y) * swipeSpeed;
}

// The farthest place on the way to the point that the view can reach: it opens where the player looks.
Vector3 RocketCamera::WithinReach(const Vector3& point) const {
    const Vector3 own = tank->GetObject()->Position(), way = (point - own) * Vector3(1, 0, 1);
    const Vector3 ahead = Normalized(way);
    const Vector2 margin = (sceneRange - mapRange) / 2.0f;
    float length = glm::length(way);
    // Gives the length of the way at which it crosses the border in x. On a scene 1000 wide with
    // 800 played on, the border is at 900; from x = 500 with ahead.x = 0.8 that is 400 / 0.8 =
    // 500. The axis is skipped when the way doesn't run along it, which also avoids a division by
    // zero.
    if (ahead.x != 0)
        length = std::min(length, ((ahead.x > 0 ? sceneRange.x - margin.x : margin.x) - own.x) / ahead.x);
    if (ahead.z != 0)
        length = std::min(length, ((ahead.z > 0 ? sceneRange.y - margin.y : margin.y) - own.z) / ahead.z);
    // A tank beyond the border gives a negative length, which becomes 0: the view then opens on
    // the tank itself.
    return own + ahead * std::clamp(length, 0.0f, Range());
}

void RocketCamera::ClampToMap() {
    const Vector2 margin = (sceneRange - mapRange) / 2.0f;
    const float ahead = Constants::DefaultCameraHeight * aheadPerHeight; // whatever the present height
    targetPos.x = std::clamp(targetPos.x, margin.x, sceneRange.x - margin.x);
    // Both bounds are shifted back by the look-ahead, so they limit the point looked at. With a
    // depth of 1000, a margin of 100 and 36.4 ahead, the rig may stand from 63.6 to 863.6.
    targetPos.z = std::clamp(targetPos.z, margin.y - ahead, sceneRange.y - ahead - margin.y);
}

float RocketCamera::Range() const {
    const auto& fire = tank->FireCtrl();
    return fire->CurrentWeaponType() == WeaponType::Mortar ? fire->TurretSkillAttackRange()
                                                           : fire->AttackRange();
}

// The limit is for the point that the camera looks at. The camera itself stands south of it: if that counted,
// the view would reach less far to the south than to the north.
void RocketCamera::ClampToRange() {
    const float range = Range();
    const Vector3 own = tank->GetObject()->Position() + Behind(cameraHeight);
    const Vector3 way = (targetPos - own) * Vector3(1, 0, 1);
    if (glm::length(way) > range) targetPos = own + Normalized(way) * range;
    // The height must be restored, since the shortened way starts from the tank's own height.
    targetPos.y = sceneHeight;
}

void RocketCamera::OnPicture() {
    const auto locked = lockCtrl ? lockCtrl->LockTank() : nullptr;
    if (locked && locked->Alliance() != tank->Alliance()) GetObject()->ShowWith(*locked->GetObject());
}

void RocketCamera::Pinch() {
    const std::vector<Touch>& touches = GetWorld().Part<TouchInput>().Touches();
    const bool pinched =
        touches.size() == 2 && ClientUtil::IsJoystickNoInput() && !CrossCtrlController::touching;
    // A finger on the joystick or on the cross control is there to drive, so two touches don't
    // make a pinch then.
    if (pinched) {
        const Touch &one = touches[0], &two = touches[1];
        const float closer = glm::distance(one.position - one.moved, two.position - two.moved) -
                             glm::distance(one.position, two.position);
        // Fingers that spread from 200 to 260 pixels on a screen 1200 wide give closer = -60, and
        // the height falls by 20 * 60 / 1200 * 5 = 5.
        SetHeight(cameraHeight +
                  pinchSensitivity * closer / static_cast<float>(GetWorld().Part<Screen>().Width()) * 5);
    } else if (pinching) {
        // Posted once, in the first frame after the pinch, and not for each change of height.
        NotificationCenter::DefaultCenter().PostNotification("RefreshMiniMapCamera");
    }
    pinching = pinched;
}

// The minimap shows a square: both of its axes are as long as the map is wide.
void RocketCamera::OnMiniMapClicked(NotificationArgs& args) {
    // The observer stays registered while the view is off, so clicks can come when there is
    // nothing to steer.
    if (!IsRunning() || !tank) return;
    // The click is counted from the middle of the minimap: on a map of 800 by 600, (0.25, 0.25)
    // becomes (600, 500).
    const Vector2 tapped = args.at(0).As<Vector2>() * mapRange.x + mapRange / 2.0f;
    const float margin = (sceneRange.x - mapRange.x) / 2;
    const Vector3 place = Vector3(tapped.x + margin, 0, tapped.y + margin) + Behind(cameraHeight);
    targetPos.x = place.x;
    targetPos.z = place.z;
    ClampToMap();
    // A tank tapped earlier must be forgotten, or Glide would put its place over the one just set.
    clickLockTank = nullptr;
    clickInputTimeAt = GetWorld().Time();
}

void RocketCamera::TakeTap() {
    const TouchInput& input = GetWorld().Part<TouchInput>();
    if (input.Touches().size() != 1 || !input.IsPadTouched() || input.IsPadDragged()) return;
    const Ray ray = View()->ScreenRay(input.Touches().front().position);
    const auto hit = GetWorld().Part<Physics>().Ray(ray.origin, ray.direction, kTapReach, kAimLockLayer,
                                                    Triggers::Include);
    const Ref<Tank::GameTank> tapped = hit ? hit->Root()->Get<Tank::GameTank>() : nullptr;
    // Just living, spotted tanks of the other side can be tapped; anything else leaves the goal as
    // it was.
    if (!tapped || !tapped->Spoted() || tapped->IsDestroyed() || tapped->Alliance() == tank->Alliance())
        return;
    clickLockTank = tapped;
    clickInputTimeAt = GetWorld().Time();
}

} // namespace Client::CustomCamera
