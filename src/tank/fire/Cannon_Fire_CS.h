#pragma once

#include "battle/NotYet.h"
#include "tank/fire/LauncherBase.h"

namespace Client::Tank {

// The launcher of a tank's gun, with its magazine.
class Cannon_Fire_CS : public LauncherBase {
public:
    void ReduceReloadTime(float) { NotYet("Cannon_Fire_CS.ReduceReloadTime"); }
    void OnReloadTimeChanged(float, float) { NotYet("Cannon_Fire_CS.OnReloadTimeChanged"); }

    bool IsUsing = false;
};

} // namespace Client::Tank

using Client::Tank::Cannon_Fire_CS;
