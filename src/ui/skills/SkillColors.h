#pragma once

#include "data/records/skills/SkillPrototype.h"
#include "engine/core/Math.h"

namespace Client::UI {

// What players recognise the three kinds of skills by.
struct SkillColors {
    Engine::Color color;
    const char* labelKey;

    static const SkillColors& Of(const SkillPrototype& skill);
};

} // namespace Client::UI
