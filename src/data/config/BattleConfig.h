#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "data/records/battles/BattleLocations.h"
#include "data/records/battles/BattleModePrototype.h"
#include "data/records/battles/BattleModeSlotPrototype.h"
#include "data/records/battles/BattlePrototype.h"
#include "data/records/battles/BattleScenePrototype.h"
#include "data/records/skills/BuffPrototype.h"
#include "data/records/skills/EffectPrototype.h"
#include "data/records/skills/SkillPrototype.h"
#include "data/records/tanks/TankTables.h"
#include "engine/core/Lazy.h"

namespace Corvane::Ironvale::Common {

// Where, how and with which skills battles are fought. The tables are read by the constructor, those of
// skills, effects and buffs at their first use; a broken one throws.
class BattleConfig {
public:
    BattleConfig();
    BattleConfig(const BattleConfig&) = delete;
    BattleConfig& operator=(const BattleConfig&) = delete;

    // None for an unknown id, and for the first two a line in the log.
    Ptr<SkillPrototype> GetSkill(std::int32_t skillId) const;
    Ptr<BuffPrototype> GetBuff(BuffId buffId) const;
    Ptr<EffectPrototype> GetEffect(std::int32_t effId) const;

    RecordList<PropertyPrototype> TankProperties;
    RecordsById<PropertyPrototype> TankPropertyDict;
    RecordList<BattleScenePrototype> BattleScenes;
    RecordsById<BattleScenePrototype> BattleSceneDict;
    RecordsById<BattleSceneCapture> SceneCaptureDict; // by battle
    RecordList<BattleModePrototype> BattleModes;
    RecordsById<BattleModeSlotPrototype> BattleModeSlots; // those that are open
    RecordList<BattleModeSlotPrototype> BattleModeSlotList;
    RecordList<BattlePrototype> Battles;
    RecordsById<BattlePrototype> BattleDict; // BaseConfigManager's GetBattle reads their parameters too

    Lazy<OrderedMap<BuffId, Ptr<BuffPrototype>>> BuffDict;
    Lazy<RecordsById<EffectPrototype>> EffectDict;
    Lazy<RecordsById<SkillPrototype>> SkillDict;
    Lazy<std::int32_t> BossModelSlotId; // the slot with the battles against bosses; 0 for none
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BattleConfig;
