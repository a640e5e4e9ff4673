#pragma once

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// On the mesh of a hull: tells whether it is on the screen.
class TankHull : public Engine::Component {
public:
    bool InCameraView() const {
        NotYet("TankHull.InCameraView");
        return true;
    }
};

} // namespace Client::Tank

using Client::Tank::TankHull;
