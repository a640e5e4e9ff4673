#pragma once

#include "engine/core/Math.h"
#include "engine/ui/Rectangle.h"

namespace Client::UI::Battle {

// Where the driving thumb lies, on the stick or the cross pad: touches that begin here don't turn the camera.
// Stick and cross pad share one zone, whichever is shown.
class MoveControlZone : public Engine::Component {
public:
    static Engine::Ref<MoveControlZone> Instance; // none outside a battle

    bool IsTouchPointInZone(const Engine::Vector2& point) const; // in pixels

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    Engine::Ref<Engine::Rectangle> rect;
};

} // namespace Client::UI::Battle
