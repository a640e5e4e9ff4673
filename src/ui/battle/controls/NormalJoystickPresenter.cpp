/*
 * Rounds the push on the pad to one of eight sectors in each frame and lights the highlight for
 * it. Left and right have an object of their own, while the other six sectors share directionGo,
 * which is turned to fit. Without a push the highlights go out and the thumb's picture fades.
 */
#include "ui/battle/controls/NormalJoystickPresenter.h"

#include "engine/ui/TouchInput.h"
#include "ui/battle/controls/StickDirection.h"

namespace Client::UI::Battle {

namespace {

enum Sector { Right = 2, Left = 6 }; // the pad has eight sectors, counted clockwise from up

void SetAlpha(Engine::Image& image, float alpha) {
    Engine::Color color = image.GetColor();
    color.a = alpha;
    image.SetColor(color);
}

} // namespace

void NormalJoystickPresenter::ShowHighlightGo(const Engine::Ref<Engine::Object>& highlight, bool show) {
    if (highlight->IsActive() != show) highlight->SetActive(show);
}

void NormalJoystickPresenter::HideHighlight() {
    for (const auto& highlight : {directionGo, turnLeftGo, turnRightGo})
        ShowHighlightGo(highlight, false);
}

void NormalJoystickPresenter::OnFrame() {
    const Engine::TouchInput& input = GetWorld().Part<Engine::TouchInput>();
    const Engine::Vector2 push(input.Axis("JHorizontal1"), input.Axis("JVertical1"));
    if (push == Engine::Vector2(0)) {
        HideHighlight();
        SetAlpha(*thumbImage, 0.6f);
        return;
    }
    // Adding half a sector rounds to the nearest one: 80 degrees give 102.5 / 45, cut to 2, which
    // is Right. From 337.5 degrees on the quotient is 8, and the remainder brings it back to 0,
    // up.
    const int sector = static_cast<int>((StickDirection(push) + 22.5f) / 45) % 8;
    ShowHighlightGo(turnRightGo, sector == Right);
    ShowHighlightGo(turnLeftGo, sector == Left);
    ShowHighlightGo(directionGo, sector != Right && sector != Left);
    // Negative, because sectors count clockwise: sector 3 turns the object by -135.
    directionGo->SetLocalEuler({0, 0, -45.0f * static_cast<float>(sector)});
    SetAlpha(*thumbImage, 1);
}

void NormalJoystickPresenter::OnLateFrame() { root->SetPosition(joystickAnchor->Position()); }

} // namespace Client::UI::Battle
