#pragma once

#include "rules/skills/EffectConditionHandler.h"

namespace Client::Battle {

// The conditions as the client checks them before it asks for a skill.
class ClientEffectCondHandler : public EffectConditionHandler {};

} // namespace Client::Battle

using Client::Battle::ClientEffectCondHandler;
