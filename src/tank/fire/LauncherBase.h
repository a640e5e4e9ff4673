#pragma once

#include <string>

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// What a weapon is fired from.
class LauncherBase : public Engine::Component {
public:
    float RestReloadTime() const {
        NotYet("LauncherBase.RestReloadTime");
        return 0;
    }

    std::string MuzzleEffectName;
    bool Is_Loaded = true;
    float Reload_Time = 0; // seconds
};

} // namespace Client::Tank

using Client::Tank::LauncherBase;
