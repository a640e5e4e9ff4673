#pragma once

#include "engine/ui/Pointer.h"
#include "engine/ui/Rectangle.h"

namespace Client::UI::Battle {

// Sits on the picture of the minimap and tells where it was tapped.
class MimapImageEventProcessor : public Engine::Component, public Engine::ClickHandler {
public:
    void OnPointerClick(const Engine::Pointer& pointer) override;

protected:
    void OnStart() override { rectTransform = Get<Engine::Rectangle>(); }

private:
    Engine::Ref<Engine::Rectangle> rectTransform;
};

} // namespace Client::UI::Battle
