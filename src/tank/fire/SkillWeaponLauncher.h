#pragma once

#include "battle/NotYet.h"
#include "tank/fire/LauncherBase.h"

namespace Client::Tank {

// Fires the weapon of a skill.
class SkillWeaponLauncher : public LauncherBase {
public:
    bool Launching() const { return false; } // a volley or series is under way
    void ShowMesh(bool) { NotYet("SkillWeaponLauncher.ShowMesh"); }

    int weaponIndex = 0;              // which of the tank's missile targets it attacks
    bool SpecifiedWeaponType = false; // takes only weapons of its own type
};

} // namespace Client::Tank

using Client::Tank::SkillWeaponLauncher;
