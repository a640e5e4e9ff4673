/*
 * Opens, places and closes the tip. Show records the position, the tapped icon and the canvas
 * size, fills in the texts and has Place fit the box on the canvas. OnFrame compares those records
 * with the present state and closes the tip when they no longer agree, or when a finger that came
 * down since then lifts. The position in oldPos makes a second tap on the same icon hide the tip,
 * and CloseTip resets it.
 */
#include "ui/items/CommonItemTipPresenter.h"

#include <algorithm>

#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/TouchInput.h"

using Engine::Vector2;
using Engine::Vector3;

namespace Client::UI::Common {

namespace {

// Stands for "no tip open": it is far from any usual icon position, so the next Show doesn't take
// itself for a repeated one.
constexpr Vector3 kNowhere{9999, 9999, 9999};

bool IsSamePlace(const Vector3& a, const Vector3& b) { return glm::distance(a, b) < 0.00001f; }

} // namespace

void CommonItemTipPresenter::Show(const Words& words, const Engine::Color* nameColor, const Vector3& position,
                                  float offsetY) {
    if (IsSamePlace(position, oldPos)) {
        GetObject()->SetActive(false);
        oldPos = Vector3(0);
        return;
    }
    oldPos = position;
    // Fingers noted for an earlier tip must not close this one.
    fingers.clear();
    icon = GetWorld().Part<Engine::TouchInput>().Selected();
    iconPlace = IconPlace();
    GetObject()->SetActive(true);
    tipName->SetText(words.name);
    if (nameColor) tipName->SetColor(*nameColor);
    tipDes->SetText(words.description);
    tipDes->GetObject()->SetActive(!words.description.empty());
    // Place reads the size of the box, so the layout has to be rebuilt after the texts are set and
    // before it runs.
    tipLayout->RebuildLayout();
    Place(Vector2(GetObject()->ToLocalPoint(position)), offsetY);
}

// The box stands above what was tapped, or hangs below it where the screen ends.
void CommonItemTipPresenter::Place(const Vector2& tapped, float offsetY) {
    constexpr float kMargin = 12, kHalfTail = 28;
    placedFor = Engine::Rectangle::Need(*GetObject()).Size();
    const Vector2 room = placedFor / 2.0f - kMargin;
    const Vector2 size = tipLayout->Size();
    // The box's position is the middle of its lower edge. On a canvas of 1000 by 600, room is
    // (488, 288); a box of 300 by 200 may then stand up to 338 to either side and at most 88 high.
    // The outer max calls keep the limits in order for a box larger than the room, as std::clamp
    // requires.
    const float side = std::max(room.x - size.x / 2, 0.0f), top = std::max(room.y - size.y, -room.y);
    const float above = tapped.y + offsetY, below = tapped.y - offsetY - size.y;
    // The box hangs below only if it doesn't fit above and does fit below. If neither fits, it
    // stays above and is pushed into the canvas.
    const bool isBelow = above > top && below >= -room.y;
    const Vector2 place(std::clamp(tapped.x, -side, side), isBelow ? below : std::clamp(above, -room.y, top));
    const float reach = size.x / 2 - 2 * kHalfTail;

    Engine::Object& box = *tipLayout->GetObject();
    Engine::Object& tail = *tipBg->GetObject();
    box.SetLocalPosition({place, box.LocalPosition().z});
    // The tail follows the tapped point but stops short of the corners of the box.
    tail.SetLocalPosition({std::clamp(tapped.x, place.x - reach, place.x + reach),
                           (isBelow ? place.y + size.y : place.y) - kHalfTail, tail.LocalPosition().z});
}

Vector2 CommonItemTipPresenter::IconPlace() const {
    // Without an icon the recorded place is returned, so OnFrame measures a distance of 0 and
    // doesn't close the tip for that.
    return icon ? Vector2(GetObject()->ToLocalPoint(icon->Position())) : iconPlace;
}

void CommonItemTipPresenter::CloseTip() {
    GetObject()->SetActive(false);
    RevertRecordPos();
}

void CommonItemTipPresenter::RevertRecordPos() { oldPos = kNowhere; }

void CommonItemTipPresenter::OnFrame() {
    // Once the window has another shape, or a mouse wheel has moved the list, the tip would point at
    // something else.
    constexpr float kTrembling = 40; // canvas units; a finger that taps may move the list a little
    if (Engine::Rectangle::Need(*GetObject()).Size() != placedFor ||
        glm::distance(IconPlace(), iconPlace) > kTrembling)
        return CloseTip();
    for (const Engine::Touch& touch : GetWorld().Part<Engine::TouchInput>().Touches()) {
        const bool isOver =
            touch.phase == Engine::TouchPhase::Ended || touch.phase == Engine::TouchPhase::Cancelled;
        if (touch.phase == Engine::TouchPhase::Began)
            fingers.insert(touch.finger);
        else if (isOver && fingers.erase(touch.finger) > 0)
            CloseTip();
    }
}

} // namespace Client::UI::Common
