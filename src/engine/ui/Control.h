#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Event.h"
#include "engine/ui/Pointer.h"

namespace Engine {

class Graphic;

// Base of what a player operates. A pressed control becomes the selected one and darkens its picture.
class Control : public Component, public PressHandler {
public:
    bool IsUsable() const { return usable; }
    void SetUsable(bool on);
    bool IsPressed() const { return pressed; }

    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnCopied() override { pressed = false; }

private:
    void Shade();

    bool usable = true;
    bool pressed = false;
};

// Something to tap. The events give the finger as a Pointer.
class Button : public Control, public ClickHandler {
public:
    Event click, down, up;

    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void OnPointerClick(const Pointer& pointer) override;
};

} // namespace Engine
