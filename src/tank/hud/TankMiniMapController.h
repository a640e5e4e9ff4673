#pragma once

#include "battle/NotYet.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Marks a tank on the minimap.
class TankMiniMapController : public TankControllerBase {
public:
    void Show(bool) { NotYet("TankMiniMapController.Show"); }
    void Rebirth() { NotYet("TankMiniMapController.Rebirth"); }
    void DestroyItem() { NotYet("TankMiniMapController.DestroyItem"); }
};

} // namespace Client::Tank

using Client::Tank::TankMiniMapController;
