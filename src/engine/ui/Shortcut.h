#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/TouchInput.h"

namespace Engine {

// A desktop has one finger, so keys are the others: this one presses the middle of its object for as long as
// it is held, provided that a finger there would reach the object. Layouts write key="Space".
class Shortcut : public Component {
public:
    Key key = Key::Space;

protected:
    void OnEnable() override { GetWorld().Part<TouchInput>().shortcuts.emplace_back(this); }
    void OnDisable() override {
        std::erase_if(GetWorld().Part<TouchInput>().shortcuts,
                      [this](const Ref<Shortcut>& known) { return !known || known.Get() == this; });
    }
};

} // namespace Engine
