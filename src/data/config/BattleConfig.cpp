/*
 * Gathers the tables that battles need and finds skills, buffs and effects in them. The
 * constructor reads scenes, modes, slots and battles at once, in an order that later readers
 * depend on, as they are handed the half-filled object. Buffs, effects, skills and the boss slot
 * are Lazy and are worked out at first use.
 */
#include "data/config/BattleConfig.h"

#include "data/config/ConfigReader.h"
#include "data/config/Stopwatch.h"
#include "foundation/logging/Log.h"
#include "foundation/util/EnumText.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common {

namespace {

// Judges a slot by its first team battle alone. Slots without team battles, or whose first battle
// is unknown, are passed over, and the first match in list order wins.
std::int32_t FindBossSlot(const BattleConfig& config) {
    for (const Ptr<BattleModeSlotPrototype>& slot : config.BattleModeSlotList) {
        if (slot->TeamBattleIds.empty()) continue;
        const Ptr<BattlePrototype>* battle = config.BattleDict.Find(slot->TeamBattleIds[0]);
        if (battle && (*battle)->ModeId() == BattleModeId::Boss) return slot->Id;
    }
    return 0;
}

} // namespace

// The boss slot can't be found before the slots and battles are read, so its loader must not be
// used until this constructor is done.
BattleConfig::BattleConfig()
    : BuffDict(ConfigReader::LoadBuffes),
      EffectDict(ConfigReader::LoadEffects),
      SkillDict(ConfigReader::LoadSkills),
      BossModelSlotId([this] { return FindBossSlot(*this); }) {
    Stopwatch watch;
    TankProperties = ConfigReader::LoadTankProperties(TankPropertyDict);
    logger->InfoFormat("load Ship Properties:{0} time:{1}", TankProperties.size(), watch.Lap());
    BattleScenes = ConfigReader::LoadBattleScenes(BattleSceneDict);
    logger->InfoFormat("load Battle Scenes:{0} time:{1}", BattleSceneDict.size(), watch.Lap());
    SceneCaptureDict = ConfigReader::LoadSceneCatpures();
    logger->InfoFormat("load Battle Scene Captures:{0} time:{1}", SceneCaptureDict.size(), watch.Lap());
    BattleModes = ConfigReader::LoadBattleModes();
    logger->InfoFormat("load Battle Modes:{0} time:{1}", BattleModes.size(), watch.Lap());
    // Gets this object, so whatever it takes from it must have been read above.
    BattleModeSlots = ConfigReader::LoadBattleModeSlots(*this);
    logger->InfoFormat("load battle mode slots:{0} time:{1}", BattleModeSlots.size(), watch.Lap());
    Battles = ConfigReader::LoadBattles(*this); // needs the modes
    logger->InfoFormat("load Battle:{0}/{1} time:{2}", Battles.size(), BattleDict.size(), watch.Lap());
}

Ptr<SkillPrototype> BattleConfig::GetSkill(std::int32_t skillId) const {
    const Ptr<SkillPrototype> skill = Util::GetValueOrDefault(*SkillDict, skillId);
    if (!skill) logger->ErrorFormat("GetSkill failed, invalid skill id:[{0}]", skillId);
    return skill;
}

// The first call may read the whole buff table, and an exception from that passes to the caller.
Ptr<BuffPrototype> BattleConfig::GetBuff(BuffId buffId) const {
    const Ptr<BuffPrototype> buff = Util::GetValueOrDefault(*BuffDict, buffId);
    if (!buff) logger->ErrorFormat("GetBuff failed, invalid buffId:[{0}]", EnumText(buffId));
    return buff;
}

Ptr<EffectPrototype> BattleConfig::GetEffect(std::int32_t effId) const {
    return Util::GetValueOrDefault(*EffectDict, effId);
}

} // namespace Corvane::Ironvale::Common
