#pragma once

#include "tank/hits/TankRadarController.h"

namespace Client::Tank {

// What a summoned object sees.
class SummonRadarController : public TankRadarController {
public:
    bool hasView = true; // false: it is blind

protected:
    void OnFrame() override {
        if (hasView) TankRadarController::OnFrame();
    }
};

} // namespace Client::Tank

using Client::Tank::SummonRadarController;
