#pragma once

#include "engine/reflect/Marks.h"
#include "engine/scene/Component.h"

namespace Client::Battle {

// Two methods that differ in nothing but the slot.
class Patched : public Engine::Component {
public:
    REFL(noslot) int Plain(int a);
    int Slotted(int a);

private:
    int sum = 0;
};

} // namespace Client::Battle
