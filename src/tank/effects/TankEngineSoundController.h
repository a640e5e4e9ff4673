#pragma once

#include "engine/scene/Component.h"

namespace Client::Tank {

// The sound of a tank's engine.
class TankEngineSoundController : public Engine::Component {
public:
    int audioClip = 1;
};

} // namespace Client::Tank

using Client::Tank::TankEngineSoundController;
