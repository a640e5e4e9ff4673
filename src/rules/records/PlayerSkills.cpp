/*
 * Builds the skills of a battle player and files them for lookup. AddSkill stores one Skill by its
 * id and under the position of each of its effects, and on the way collects weapon ids and the
 * skill with the invincible effect. The other methods read or reset what it stored, so it has to
 * run before them.
 */
#include "rules/records/PlayerSkills.h"

#include <algorithm>

#include "data/config/BaseConfigManager.h"
#include "engine/core/Math.h"
#include "foundation/logging/Log.h"
#include "rules/BattlePlayer.h"
#include "rules/SkillManager.h"

namespace Corvane::Ironvale::Common {

namespace {

// For these types AddSkill reads the first of the effect's DParams as a weapon id.
bool BringsWeapon(EffectType type) {
    return type == EffectType::LaunchWeapon || type == EffectType::LaunchSmokeBomb ||
           type == EffectType::ChangeMainWeapon;
}

} // namespace

Ptr<Skill> PlayerSkills::AddSkill(std::int32_t type, std::int32_t skillId, std::int32_t level,
                                  std::int32_t pos) {
    if (!SkillManager::GetSkillPrototype(skillId)) {
        logger->ErrorFormat("Invalid skill {0} or cannot found level:{1}", skillId, level);
        return nullptr;
    }
    const Ptr<Skill> skill = MakePtr<Skill>(type, skillId, level, pos);
    SkillById.Add(skillId, skill);
    for (const Ptr<EffectPrototype>& effect : skill->Effects) {
        std::vector<Ptr<Skill>>& there = SkillsByPos[effect->EffectPos];
        if (std::ranges::find(there, skill) == there.end()) there.push_back(skill);
        if (BringsWeapon(effect->Type)) {
            const std::vector<double>& ids = effect->Parameters.DParams;
            // An effect without numbers gives id 0, which goes through the same component check as
            // the others.
            const std::int32_t weaponId = ids.empty() ? 0 : Engine::ToInteger(ids[0]);
            if (BaseConfigManager::Instance()->GetComponent(weaponId))
                WeaponIdBySkill.insert(weaponId);
            else
                logger->ErrorFormat("武器技能:{0}  EffectId:{1} 配置错误武器Id：{2}", skillId, effect->Id,
                                    weaponId);
        } else if (effect->Type == EffectType::AddInvincible) {
            // A later skill with such an effect takes the place of an earlier one.
            Invincibleskill = skill;
        }
    }
    return skill;
}

Ptr<Skill> PlayerSkills::GetSkill(std::int32_t id) const {
    const Ptr<Skill>* skill = SkillById.Find(id);
    return skill ? *skill : nullptr;
}

const std::vector<Ptr<Skill>>& PlayerSkills::GetSkills(EffectPos position) const {
    // Static, so that the reference stays valid after the return.
    static const std::vector<Ptr<Skill>> none;
    const auto place = SkillsByPos.find(position);
    return place == SkillsByPos.end() ? none : place->second;
}

void PlayerSkills::ResetCd() {
    // The count of uses stays, so a skill with a use limit gets no new uses here.
    for (const auto& [id, skill] : SkillById)
        skill->LastUsedAt = 0;
}

bool PlayerSkills::HasInvincibleSkill(const BattlePlayer& player, std::int64_t now) const {
    return Invincibleskill && Invincibleskill->CanUse(now, player.Anger, player.RespawnAt) == 0;
}

} // namespace Corvane::Ironvale::Common
