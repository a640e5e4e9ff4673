#pragma once

#include "engine/scene/Component.h"

namespace Client::Tank {

// Lifts a gun towards the aim point.
class Cannon_Vertical_CS : public Engine::Component {};

} // namespace Client::Tank

using Client::Tank::Cannon_Vertical_CS;
