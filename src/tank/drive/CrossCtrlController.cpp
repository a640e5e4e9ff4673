/*
 * Turns the position of one finger on the pad into one of eight sectors and lights the arrows for
 * it. Presses and drags go through Track to Select, which swaps the lit sector; lifting the
 * finger, disabling the pad or the player's death clears it. It only shows the direction and
 * passes no input to the tank.
 */
#include "tank/drive/CrossCtrlController.h"

#include <cmath>

#include "engine/ui/Rectangle.h"
#include "foundation/events/NotificationCenter.h"

using Engine::Vector2;

namespace {
constexpr float kDeadZone = 30; // canvas units around its middle
}

bool CrossCtrlController::touching = false;

void CrossCtrlController::OnCreate() {
    InitPlayerCtrl();
    NotificationCenter::DefaultCenter().AddObserver(this, "PlayerDead",
                                                    [this](NotificationArgs&) { InitPlayerCtrl(); });
}

void CrossCtrlController::OnDisable() {
    InitPlayerCtrl();
    touching = false;
    finger = -1;
}

void CrossCtrlController::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void CrossCtrlController::InitPlayerCtrl() {
    Select(-1);
    // Select darkens just the sector that was chosen. These four even sectors cover each arrow
    // once, whatever was lit before.
    for (const int arrow : {0, 2, 4, 6})
        Light(arrow, false);
}

void CrossCtrlController::OnPointerDown(const Engine::Pointer& pointer) {
    // A second finger is ignored until the first one lifts.
    if (finger >= 0) return;
    finger = pointer.finger;
    touching = true;
    Track(pointer);
}

void CrossCtrlController::OnDrag(const Engine::Pointer& pointer) {
    if (pointer.finger == finger) Track(pointer);
}

void CrossCtrlController::OnPointerUp(const Engine::Pointer& pointer) {
    if (pointer.finger == finger) OnDisable();
}

void CrossCtrlController::Track(const Engine::Pointer& pointer) {
    const Engine::Rectangle& pad = *Engine::Rectangle::Of(*GetObject());
    const Vector2 way = pad.ScreenToLocal(pointer.position) - pad.Area().Center();
    // Inside the dead zone the last direction stays lit, so a thumb that crosses the middle causes
    // no flicker.
    if (glm::length(way) <= kDeadZone) return;
    const float right = -Engine::SignedAngle(Vector2(0, 1), way); // clockwise from up
    // 10 degrees left of up becomes 350, which rounds to sector 8 and wraps to 0, up.
    Select(static_cast<int>(std::lround((right < 0 ? right + 360 : right) / 45)) % 8);
}

void CrossCtrlController::Select(int sector) {
    if (sector == selectIndex && sector >= 0) return;
    // The old sector goes dark first, since neighbours share an arrow: from 0 to 1 the up arrow
    // must end lit.
    Light(selectIndex, false);
    selectIndex = sector;
    Light(selectIndex, true);
    if (!moveTrans) return;
    moveTrans->SetActive(sector >= 0);
    moveTrans->SetLocalEuler({0, 0, -45.0f * static_cast<float>(std::max(sector, 0))});
}

// A way between two arrows lights both.
void CrossCtrlController::Light(int sector, bool on) {
    if (sector < 0) return;
    const auto arrow = static_cast<std::size_t>(sector / 2);
    // Sector 3 gives arrows 1 and 2, sector 7 gives 3 and 0. An even sector names its one arrow
    // twice, which does no harm.
    for (const std::size_t each : {arrow, (arrow + static_cast<std::size_t>(sector % 2)) % 4}) {
        if (each < imageArr.size() && imageArr[each]) imageArr[each]->SetEnabled(!on);
        if (each < lightObjArr.size() && lightObjArr[each]) lightObjArr[each]->SetActive(on);
    }
}
