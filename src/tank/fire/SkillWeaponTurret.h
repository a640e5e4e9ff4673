#pragma once

#include "engine/scene/Component.h"

namespace Client::Tank {

// Turns the launcher of a skill by itself.
class SkillWeaponTurret : public Engine::Component {};

} // namespace Client::Tank

using Client::Tank::SkillWeaponTurret;
