#pragma once

#include <string>

#include "engine/scene/Object.h"
#include "tank/TankControllerBase.h"

namespace Client::Tank {

// Fits turret and gun onto a hull. TankModelBuilder adds it to every model.
class TankBuildUpController : public TankControllerBase {
public:
    // These fit a part in place of the present one, by the key names of the tank and of the part. A part
    // without a template is logged and changes nothing.
    void EquipTurret(const std::string& tankKey, const std::string& turretKey);
    void EquipGun(const std::string& tankKey, const std::string& gunKey); // needs the turret

private:
    Engine::Ref<Engine::Object> turretAxis, cannonAxis; // where they are mounted
    Engine::Ref<Engine::Object> turretTransfrom, cannonTransform;
};

} // namespace Client::Tank

using Client::Tank::TankBuildUpController;
