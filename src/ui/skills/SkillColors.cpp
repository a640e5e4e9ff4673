/*
 * Sorts a skill by its colour value into one of three shared constants that hold the tint and text
 * key of its kind.
 */
#include "ui/skills/SkillColors.h"

namespace Client::UI {

const SkillColors& SkillColors::Of(const SkillPrototype& skill) {
    static const SkillColors passive{{1, 1, 1, 1}, "L503-Passivity"};
    static const SkillColors active{{0, 1, 1, 1}, "L502-Active"};
    static const SkillColors weapon{{1, 219 / 255.0f, 95 / 255.0f, 1}, "L514-Weapon"};
    switch (skill.GetSkillColor()) {
    case SkillColor::Blue: return active;
    case SkillColor::Yellow: return weapon;
    // Any other value counts as passive.
    default: return passive;
    }
}

} // namespace Client::UI
