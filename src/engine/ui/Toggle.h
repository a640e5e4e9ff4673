#pragma once

#include "engine/ui/Control.h"

namespace Engine {

class Object;

// A switch that is on or off.
class Toggle : public Control, public ClickHandler {
public:
    Event changed; // bool

    bool IsOn() const { return on; }
    // Raises "changed" when that changes something.
    void SetOn(bool value);

    void OnPointerClick(const Pointer& pointer) override;

protected:
    void OnCreate() override { Show(); }

private:
    void Show();

    bool on = false;
    Ref<Object> mark; // shown while it is on
    Ref<Object> offMark;
};

} // namespace Engine
