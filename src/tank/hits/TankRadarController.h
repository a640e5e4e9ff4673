#pragma once

#include "battle/NotYet.h"
#include "battle/objects/GameBaseObject.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// What a tank sees, and how well it is hidden.
class TankRadarController : public TankControllerBase {
public:
    bool CanSee(const Battle::GameBaseObject&) const {
        NotYet("TankRadarController.CanSee");
        return false;
    }
    void ApplyProperties(const Ptr<TankObject>&) { NotYet("TankRadarController.ApplyProperties"); }
    void SetFireTimeAtNow() { NotYet("TankRadarController.SetFireTimeAtNow"); }
    void SetIsInSmoke(bool, float) { NotYet("TankRadarController.SetIsInSmoke"); }
};

} // namespace Client::Tank

using Client::Tank::TankRadarController;
