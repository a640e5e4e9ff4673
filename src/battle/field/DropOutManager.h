#pragma once

#include "engine/scene/Component.h"

namespace Client::Battle {

// What lies on the battlefield to be picked up, and how far the storm has closed in. None creates it yet.
class DropOutManager : public Engine::Component {
public:
    inline static Engine::Ref<DropOutManager> Instance;

    float CurStromScale = 1; // of the circle's first radius
};

} // namespace Client::Battle
