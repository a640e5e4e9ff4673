#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// Lifts a gun towards the aim point.
class Cannon_Vertical_CS : public Engine::Component {
public:
    Engine::Vector2 CurrentAngleRange() const { return {-5, 15}; } // degrees that it can point to now
};

} // namespace Client::Tank

using Client::Tank::Cannon_Vertical_CS;
