/*
 * Holds the rules for when a skill may be used. The constructor copies the limits of the level and
 * collects the effects; CanUse checks them against the time and the player's state, and Use
 * records a use without checking, so CanUse has to be asked before it.
 */
#include "rules/records/Skill.h"

#include <algorithm>

#include "data/records/ErrorCode.h"
#include "rules/SkillManager.h"

namespace Corvane::Ironvale::Common {

Skill::Skill(std::int32_t type, std::int32_t skillId, std::int32_t level, std::int32_t pos)
    : Prototype(SkillManager::GetSkillPrototype(skillId)),
      LevelEffect(Prototype->GetLevelEffect(level)),
      UsageTimes(LevelEffect->UsageTimes),
      CdTime(LevelEffect->CdTime),
      Type(type),
      Level(level),
      Pos(pos),
      isRebirth(LevelEffect->Rebirth != 0) {
    for (const std::int32_t id : LevelEffect->EffectIds) {
        const Ptr<EffectPrototype> effect = SkillManager::GetEffectPrototype(id);
        if (!effect) continue;
        Effects.push_back(effect);
        Permanent |= effect->EffectPos == EffectPos::BattleBegin;
    }
}

std::int64_t Skill::GetCdTime(std::int64_t now) const {
    // With a CdTime of 30000 and 12000 ms since the last use, 18000 are left.
    return std::max<std::int64_t>(0, CdTime - (now - LastUsedAt));
}

std::uint16_t Skill::CanUse(std::int64_t now, std::int32_t anger, std::int64_t lastRebirthAt) const {
    if (RequiredAnger() != 0 && anger < RequiredAnger()) return ErrorCode::ErrSkillAngerNotFull;
    // A use later than the last rebirth belongs to the present life and blocks another one.
    if (isRebirth && LastUsedAt > lastRebirthAt) return ErrorCode::ErrSkillReachUseLimit;
    if (!HasUsageTimes()) return ErrorCode::ErrSkillReachUseLimit;
    if (CdTime > 0 && now - LastUsedAt < CdTime) return ErrorCode::ErrSkillCdNotReady;
    return ErrorCode::None;
}

void Skill::Use(std::int64_t now) {
    LastUsedAt = now;
    ++UsedTimes;
}

} // namespace Corvane::Ironvale::Common
