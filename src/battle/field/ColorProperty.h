#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Gradient.h"
#include "engine/scene/Component.h"

namespace Client::Battle {

// The colours of a drop.
class ColorProperty : public Engine::Component {
public:
    Engine::Gradient GradientColor; // of its particles
    Engine::Color Color;            // of its ground
};

} // namespace Client::Battle

using Client::Battle::ColorProperty;
