#pragma once

#include "engine/core/Math.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Rectangle.h"

namespace Client::UI::Battle {

// For a button that can be dragged: a knob follows the finger inside a circle that is shown meanwhile. It
// sits on the button's own object, so that the button gets the touches, too.
class ScrollCircle : public Engine::Component, public Engine::PressHandler, public Engine::DragHandler {
public:
    float dragDistance = 0; // pixels from where the drag began

    void OnPointerDown(const Engine::Pointer& pointer) override;
    void OnPointerUp(const Engine::Pointer&) override {}
    void OnDragBegin(const Engine::Pointer& pointer) override;
    void OnDrag(const Engine::Pointer& pointer) override;
    void OnDragEnd(const Engine::Pointer& pointer) override;

protected:
    void OnStart() override;
    void OnDisable() override;

private:
    void Rest();

    Engine::Ref<Engine::Rectangle> content; // the knob
    float _mRadius = 0;
    Engine::Ref<Engine::Image> m_sprite; // the circle
    bool isdrag = false;
    Engine::Vector2 beginDragPos{0};
};

} // namespace Client::UI::Battle
