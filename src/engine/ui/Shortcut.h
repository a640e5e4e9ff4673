#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Event.h"
#include "engine/ui/TouchInput.h"

namespace Engine {

// A desktop has one finger, so keys are the others: this one presses the middle of its object for as long as
// it is held, provided that a finger there would reach the object. Layouts write key="Space".
class Shortcut : public Component {
public:
    Key key = Key::Space;
    Event down, up; // what the key does in place of the press, where it isn't the same as a finger's

    // False when the object is to be pressed.
    bool Hold() {
        if (down.IsEmpty()) return false;
        isHeld = true;
        down.Raise(*this);
        return true;
    }
    void LetGo() {
        if (std::exchange(isHeld, false)) up.Raise(*this);
    }

protected:
    void OnEnable() override { GetWorld().Part<TouchInput>().shortcuts.emplace_back(this); }
    void OnDisable() override {
        LetGo();
        std::erase_if(GetWorld().Part<TouchInput>().shortcuts,
                      [this](const Ref<Shortcut>& known) { return !known || known.Get() == this; });
    }
    void OnCopied() override { isHeld = false; }

private:
    bool isHeld = false;
};

} // namespace Engine
