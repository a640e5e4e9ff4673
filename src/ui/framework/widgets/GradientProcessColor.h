#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// Colours its graphic by height instead of evenly.
class GradientProcessColor : public Engine::Component {
public:
    // At a height of a graphic that reaches from the lowest to the highest point.
    Engine::Color ColorAt(float height, float lowest, float highest) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Engine::Color topColor{1, 0, 0, 1}, bottomColor{0, 1, 0, 1};
    float center = 0.5f; // where the two are mixed evenly, as a share of the height
};
