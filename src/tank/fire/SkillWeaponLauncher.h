#pragma once

#include "tank/fire/LauncherBase.h"

namespace Client::Tank {

// Fires the weapon of a skill.
class SkillWeaponLauncher : public LauncherBase {
public:
    int weaponIndex = 0;
    int SpecifiedWeaponType = 0;
};

} // namespace Client::Tank

using Client::Tank::SkillWeaponLauncher;
