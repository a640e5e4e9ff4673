#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "engine/ui/Pointer.h"

// The picture of the small stage in a panel: a finger turns the tank on it.
class TankRotate : public Engine::Component, public Engine::ClickHandler, public Engine::DragHandler {
public:
    // Is called when the tank is tapped, not when it was turned.
    void RegistClickEvent(std::function<void()> callback) { clickFunc = std::move(callback); }

    void OnPointerClick(const Engine::Pointer& pointer) override;
    void OnDrag(const Engine::Pointer& pointer) override;

private:
    std::function<void()> clickFunc;
};
