#pragma once

#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"

namespace Client::UI::Battle {

// Shows with an arrow where the driving stick is pushed.
class JoystickPresenter : public Engine::Component {
public:
    void SetDirectionRotation(float angle); // in degrees clockwise from up
    // Shows the image as chosen until the direction changes.
    void SetAngleImage(const Engine::Ref<Engine::Image>& image);

protected:
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void ClearSelected();

    Engine::Ref<Engine::Object> directionTran;
    Engine::Ref<Engine::Object> root, joystickAnchor;
    std::vector<Ptr<Engine::Sprite>> directionSpArr; // normal, chosen
    Engine::Ref<Engine::Image> curSelectImg;
    float curAngle = -1; // while the stick rests
};

} // namespace Client::UI::Battle
