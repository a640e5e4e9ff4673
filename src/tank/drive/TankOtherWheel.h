#pragma once

#include "engine/scene/Component.h"

namespace Client::Tank {

// A visible wheel that only turns.
class TankOtherWheel : public Engine::Component {
public:
    bool IsLeft = false;
};

} // namespace Client::Tank

using Client::Tank::TankOtherWheel;
