#pragma once

#include "tank/fire/CannonBase.h"

namespace Client::Tank {

// Aims the launcher of a skill on a turret.
class SkillWeaponCannon : public CannonBase {
public:
    float ElevationAngleOfLauncher = 0; // degrees, of missiles and smoke
};

} // namespace Client::Tank

using Client::Tank::SkillWeaponCannon;
