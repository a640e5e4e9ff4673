#pragma once

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// Lets a barrel slide back when its gun fires.
class Recoil_Brake_CS : public Engine::Component {
public:
    void Fire_Linkage(int) { NotYet("Recoil_Brake_CS.Fire_Linkage"); }
};

} // namespace Client::Tank

using Client::Tank::Recoil_Brake_CS;
