#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/records/crews/CrewPrototype.h"
#include "ui/helpers/UISkillDes.h"

namespace Client::UI::Crew {

// The name of his career's sign in the atlas "crewcareer", which is also the key of its text.
std::string CareerKey(const CrewPrototype& crew);
std::string CareerKey(std::string_view subFamily); // such as "crew_driver"; empty for an unknown one

// When a crew member's skill unlocks. A crew member without a skill has the id 0.
struct CrewSkill {
    explicit CrewSkill(const CrewPrototype& crew);
    bool IsLockedAt(std::int32_t crewLevel) const { return crewLevel < unlockLevel; }
    // The crew level that brings the skill one level above this one; 0 when none does.
    static std::int32_t RisesAt(const CrewPrototype& crew, std::int32_t skillLevel);

    std::int32_t unlockLevel = 0, id = 0;
};

// What a crew member gives at one of his levels. A text of the tables that makes no sense is logged and
// counts as absent.
struct CrewLevel {
    CrewLevel(const CrewPrototype& crew, std::int32_t level);

    std::vector<PropertyModifier> modifiers;
    IntTuple skill;                  // id and level; zeros before it unlocks
    std::vector<UISkillDes> figures; // of the skill
};

} // namespace Client::UI::Crew
