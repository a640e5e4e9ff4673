#pragma once

#include "engine/scene/Component.h"

namespace Client::Tank {

// Aims the launcher of a skill on a turret.
class SkillWeaponCannon : public Engine::Component {};

} // namespace Client::Tank

using Client::Tank::SkillWeaponCannon;
