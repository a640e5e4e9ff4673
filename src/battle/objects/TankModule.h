#pragma once

#include "data/records/tanks/TankTypes.h"
#include "engine/scene/Component.h"

namespace Client::Battle {

// Marks the collider of a module, so that hits know what they struck.
class TankModule : public Engine::Component {
public:
    ModuleType Type{};
    float Durability = 0; // nothing reads it
};

} // namespace Client::Battle
