#include "rules/SkillManager.h"

#include "data/config/BaseConfigManager.h"

namespace Corvane::Ironvale::Common {

Ptr<Prototype::SkillPrototype> SkillManager::GetSkillPrototype(std::int32_t skillId) {
    return BaseConfigManager::Instance()->BattleConfigMgr->GetSkill(skillId);
}

Ptr<Prototype::EffectPrototype> SkillManager::GetEffectPrototype(std::int32_t effectId) {
    return BaseConfigManager::Instance()->BattleConfigMgr->GetEffect(effectId);
}

} // namespace Corvane::Ironvale::Common
