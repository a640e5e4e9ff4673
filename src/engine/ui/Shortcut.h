#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Event.h"
#include "engine/ui/TouchInput.h"

namespace Engine {

// A key that stands in for a finger, as a mouse is only one. While the key is held, it presses the middle of
// this object, provided that a finger there would reach the object. Layouts write key="Space".
class Shortcut : public Component {
public:
    Key key = Key::Space;
    Event down, up; // raised in place of the press if "down" has handlers

    // False when the object is to be pressed instead.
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
