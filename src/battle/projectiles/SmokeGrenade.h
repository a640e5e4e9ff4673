#pragma once

#include <cstdint>
#include <string>

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::Battle {

// Bursts into smoke that hides its side's tanks.
class SmokeGrenade : public Engine::Component {
public:
    void Launch() { NotYet("SmokeGrenade.Launch"); }

    std::string FxName, FxForEnemyName;
    float LifeTime = 5; // s
    float HideFactor = 0;
    float Radius = 0;
    std::int64_t PlayerId = 0; // who threw it
};

} // namespace Client::Battle

using Client::Battle::SmokeGrenade;
