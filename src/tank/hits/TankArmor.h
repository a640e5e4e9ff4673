#pragma once

#include "engine/scene/Component.h"

namespace Client::Tank {

// The armour of a hull or turret, face by face.
class TankArmor : public Engine::Component {
public:
    int body = 0;
};

} // namespace Client::Tank

using Client::Tank::TankArmor;
