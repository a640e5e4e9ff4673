#pragma once

#include "engine/scene/Component.h"

namespace Client::Tank {

// Lets a barrel slide back when its gun fires.
class Recoil_Brake_CS : public Engine::Component {};

} // namespace Client::Tank

using Client::Tank::Recoil_Brake_CS;
