/*
 * Chooses one of four zoom levels from the sniper state and the distance to the locked target, and
 * moves the camera's field of view there with a single tween. Events start a zoom directly, while
 * OnFrame checks again in the sniper view as the distance changes.
 */
#include "battle/cameras/Camera_Zoom_CS.h"

#include <algorithm>
#include <array>

#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"

namespace Client::CustomCamera {

using namespace Engine;

namespace {

struct Level {
    float factor;
    float seconds; // that this level adds to a zoom from, to or past it
};
// The factor divides Max_FOV: level 2 gives 50 / 8 = 6.25 degrees.
constexpr std::array kLevels{Level{1, 0}, Level{4, 0.5f}, Level{8, 0.5f}, Level{10, 0.3f}};

constexpr const char* kZoomTween = "TweenCameraFOV";

} // namespace

void Camera_Zoom_CS::OnStart() {
    if (!Main_Camera) Main_Camera = Get<Camera>();
    NotificationCenter::DefaultCenter().AddObserver(this, "LockTargetChanged",
                                                    &Camera_Zoom_CS::LockTargetChanged);
}

void Camera_Zoom_CS::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

int Camera_Zoom_CS::LevelFor(float distance) const {
    if (!sniper) return 0;
    // In the sniper view 150 is still level 1, 350 still level 2, and anything farther is level 3.
    if (!lockTransfrom || distance <= 150) return 1;
    return distance <= 350 ? 2 : 3;
}

float Camera_Zoom_CS::SecondsTo(int level) const {
    float seconds = 0;
    // Both end levels count: from 0 to 2 takes 0 + 0.5 + 0.5 = 1 second, from 2 to 3 takes 0.8.
    for (int i = std::min(level, currentFOVLevel); i <= std::max(level, currentFOVLevel); ++i)
        seconds += kLevels[i].seconds;
    return seconds;
}

void Camera_Zoom_CS::ZoomTo(int level, float seconds, bool smooth) {
    if (!Main_Camera) Main_Camera = Get<Camera>();
    // The old zoom must go first, since both would write the same field of view. The level changes
    // only at the end of the new one.
    GetWorld().Part<Tweens>().StopId(kZoomTween);
    Tweens::Value(Main_Camera, Main_Camera->fieldOfView, Max_FOV / kLevels[level].factor,
                  [camera = Main_Camera](float value) { camera->fieldOfView = value; },
                  {.seconds = seconds,
                   .ease = smooth ? Ease::OutSine : Ease::Linear,
                   .id = kZoomTween,
                   .atEnd = [this, level] { currentFOVLevel = level; }});
}

void Camera_Zoom_CS::Hold(float fieldOfView) {
    GetWorld().Part<Tweens>().StopId(kZoomTween);
    Main_Camera->fieldOfView = fieldOfView;
}

void Camera_Zoom_CS::OnSinperModeChanged(bool on, float distance) {
    sniper = on;
    const int level = LevelFor(distance);
    // Leaving the sniper view takes one second from any level.
    ZoomTo(level, on ? SecondsTo(level) : 1, on);
}

void Camera_Zoom_CS::LockTargetChanged(NotificationArgs& args) {
    lockTransfrom = args.at(0).Or(Ref<Object>()); // the sight may open on it later
    if (sniper) Rezoom();
}

void Camera_Zoom_CS::Rezoom() {
    const float distance =
        lockTransfrom ? glm::distance(lockTransfrom->Position(), GetObject()->Position()) : 0;
    const int level = LevelFor(distance);
    // A running zoom is left to finish, or each frame would start it afresh. OnFrame then catches
    // up with a change that was passed over.
    if (level != currentFOVLevel && !GetWorld().Part<Tweens>().IsIdRunning(kZoomTween))
        ZoomTo(level, SecondsTo(level), true);
}

void Camera_Zoom_CS::OnFrame() {
    if (sniper) Rezoom(); // also without a target: the player may have lost it while the view zoomed
}

} // namespace Client::CustomCamera
