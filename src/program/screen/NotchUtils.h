#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// Keeps the interface out of the notch of the display, which is measured once a process.
class NotchUtils : public Engine::Component {
public:
    static NotchUtils& Instance();

    bool IsInit = false;
    bool HasNotch = false;
    float NotchSize = 0;  // pixels
    float NotchScale = 0; // as a share of the screen's width

    // Fractions of the screen: x, y, width, height.
    Engine::Vector4 GetSafeRect() const;
    // Anchors the object's rectangle to the safe part of its parent. Without a notch it stays as it is.
    void KeepInside(Engine::Object& panel) const;

protected:
    void OnCreate() override;

private:
    Engine::Routine Measure();
};
