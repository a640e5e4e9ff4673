#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// Colours its graphic by height instead of evenly.
class GradientProcessColor : public Engine::Component {
public:
    // The colour at this height of a graphic that reaches from "lowest" to "highest".
    Engine::Color ColorAt(float height, float lowest, float highest) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Engine::Color topColor{1, 0, 0, 1}, bottomColor{0, 1, 0, 1};
    float center = 0.5f; // where the two are mixed evenly, as a share of the height
};
