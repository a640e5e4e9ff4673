#pragma once

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"

namespace Client::UI::Battle {

// Lights up the one of the cross pad's eight directions in which it is pushed.
class NormalJoystickPresenter : public Engine::Component {
public:
    void ShowHighlightGo(const Engine::Ref<Engine::Object>& highlight, bool show);
    void HideHighlight();

protected:
    void OnStart() override { HideHighlight(); }
    void OnFrame() override;
    void OnLateFrame() override;

private:
    Engine::Ref<Engine::Object> directionGo, turnLeftGo, turnRightGo;
    Engine::Ref<Engine::Image> thumbImage;
    Engine::Ref<Engine::Object> root, joystickAnchor;
};

} // namespace Client::UI::Battle
