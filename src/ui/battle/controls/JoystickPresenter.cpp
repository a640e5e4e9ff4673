/*
 * Turns the stick's two axes into an angle in each frame and points the arrow that way, or hides
 * it while the stick rests. curAngle holds the last angle shown, so that an unchanged push costs
 * no update. That also lets an image chosen through SetAngleImage stay until the angle changes or
 * the stick is let go.
 */
#include "ui/battle/controls/JoystickPresenter.h"

#include "engine/ui/TouchInput.h"
#include "ui/battle/controls/StickDirection.h"

namespace Client::UI::Battle {

void JoystickPresenter::OnStart() { directionTran->SetActive(false); }

void JoystickPresenter::OnFrame() {
    const Engine::TouchInput& input = GetWorld().Part<Engine::TouchInput>();
    const Engine::Vector2 push(input.Axis("JHorizontal"), input.Axis("JVertical"));
    if (push == Engine::Vector2(0)) {
        directionTran->SetActive(false);
        ClearSelected();
        // StickDirection gives 0 to 360, so -1 differs from any angle and the next push brings the
        // arrow back.
        curAngle = -1;
    } else if (const float angle = StickDirection(push); angle != curAngle) {
        curAngle = angle;
        SetDirectionRotation(angle);
    }
}

void JoystickPresenter::OnLateFrame() { root->SetPosition(joystickAnchor->Position()); }

void JoystickPresenter::SetDirectionRotation(float angle) {
    directionTran->SetActive(true);
    // Euler angles about z grow counterclockwise, hence the reversal: 90, to the right, becomes
    // 270.
    directionTran->SetLocalEuler({0, 0, 360 - angle});
    ClearSelected();
}

void JoystickPresenter::SetAngleImage(const Engine::Ref<Engine::Image>& image) {
    image->SetSprite(directionSpArr.at(1));
    curSelectImg = image;
}

void JoystickPresenter::ClearSelected() {
    if (curSelectImg) curSelectImg->SetSprite(directionSpArr.at(0));
    curSelectImg = nullptr;
}

} // namespace Client::UI::Battle
