#pragma once

#include <string>

#include "battle/NotYet.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Fits turret and gun onto a hull.
class TankBuildUpController : public TankControllerBase {
public:
    void EquipTurret(const std::string&, const std::string&) { NotYet("TankBuildUpController.EquipTurret"); }
    void EquipGun(const std::string&, const std::string&) { NotYet("TankBuildUpController.EquipGun"); }
};

} // namespace Client::Tank

using Client::Tank::TankBuildUpController;
