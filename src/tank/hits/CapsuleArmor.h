#pragma once

#include "engine/scene/Component.h"

namespace Client::Tank {

// The armour of a summoned object: the same from all sides.
class CapsuleArmor : public Engine::Component {};

} // namespace Client::Tank

using Client::Tank::CapsuleArmor;
