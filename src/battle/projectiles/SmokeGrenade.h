#pragma once

#include "engine/scene/Component.h"

namespace Client::Battle {

// Bursts into smoke that hides its side's tanks.
class SmokeGrenade : public Engine::Component {};

} // namespace Client::Battle

using Client::Battle::SmokeGrenade;
