#pragma once

#include <cstdint>
#include <vector>

#include "data/records/skills/EffectPrototype.h"
#include "data/records/skills/SkillPrototype.h"

namespace Corvane::Ironvale::Common {

// A skill that a battle player has. Times are milliseconds on the server's clock.
class Skill {
public:
    // The type is that of a linked skill: 1 of the tank, 2 of a crew member. Throws NoneError for an id
    // without a record.
    Skill(std::int32_t type, std::int32_t skillId, std::int32_t level, std::int32_t pos);

    std::int32_t Id() const { return Prototype->Id; }
    std::int32_t RequiredAnger() const { return LevelEffect->Anger; }
    bool HasUsageTimes() const { return UsageTimes == -1 || UsedTimes < UsageTimes; }
    std::int64_t GetCdTime(std::int64_t now) const; // still to wait; 0 when ready

    // 0, or the code of the first thing that is in the way: anger, once a life, use count, cooldown.
    std::uint16_t CanUse(std::int64_t now, std::int32_t anger, std::int64_t lastRebirthAt) const;
    void Use(std::int64_t now);

    Ptr<SkillPrototype> Prototype;
    Ptr<SkillEffect> LevelEffect;
    std::int32_t UsageTimes = 0; // -1 for no limit
    std::int32_t CdTime = 0;
    std::int32_t Type = 0;
    std::int32_t UsedTimes = 0;
    std::int32_t Level = 0;
    std::int64_t LastUsedAt = 0; // 0 for never
    std::vector<Ptr<EffectPrototype>> Effects;
    std::int32_t Pos = 0;
    bool Permanent = false; // an effect of it acts from the begin of the battle
    bool isRebirth = false; // it can be used once a life
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::Skill;
