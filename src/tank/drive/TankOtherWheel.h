#pragma once

#include "engine/scene/Component.h"

namespace Client::Tank {

// A visible wheel that only turns: a drive sprocket or an idler.
class TankOtherWheel : public Engine::Component {
public:
    void ApplyLocalPositionToVisulas(float spin); // degrees a second

    bool IsLeft = false;
};

} // namespace Client::Tank

using Client::Tank::TankOtherWheel;
