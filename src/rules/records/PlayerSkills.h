#pragma once

#include <cstdint>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "rules/records/Skill.h"

namespace Corvane::Ironvale::Common {

class BattlePlayer;

// All skills of one battle player.
class PlayerSkills {
public:
    // None, and a line in the log, for an id without a record. Of two skills with one id only the first is
    // found by it; both act.
    Ptr<Skill> AddSkill(std::int32_t type, std::int32_t skillId, std::int32_t level, std::int32_t pos);
    Ptr<Skill> GetSkill(std::int32_t id) const; // none when he has no such skill
    const std::vector<Ptr<Skill>>& GetSkills(EffectPos position) const;
    void ResetCd(); // at his death
    bool HasInvincibleSkill(const BattlePlayer& player, std::int64_t now) const;

    std::unordered_map<EffectPos, std::vector<Ptr<Skill>>> SkillsByPos; // each skill once a position
    std::unordered_set<std::int32_t> WeaponIdBySkill;                   // weapons that his skills bring along
    OrderedMap<std::int32_t, Ptr<Skill>> SkillById;
    Ptr<Skill> Invincibleskill; // makes him invincible
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::PlayerSkills;
