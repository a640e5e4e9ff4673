#pragma once

#include "engine/physics/Wheel.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// A visible wheel that follows its wheel of the physics.
class TankRoadWheel : public Engine::Component {
public:
    Engine::Ref<Engine::Wheel> Wheel;
    bool IsLeft = false;
    bool IsSteerWheel = false;
    bool WheelEnabled = true;
};

} // namespace Client::Tank

using Client::Tank::TankRoadWheel;
