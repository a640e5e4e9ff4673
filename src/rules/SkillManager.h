#pragma once

#include <cstdint>
#include <vector>

#include "data/records/skills/BuffId.h"
#include "data/records/tanks/TankTypes.h"
#include "proto/battle_event.pb.h"
#include "rules/records/Skill.h"
#include "rules/skills/CliEffctHandler.h"
#include "rules/skills/EffectConditionHandler.h"

namespace Corvane::Ironvale::Common {

class BattlePlayer;

// Decides whether skills may be released, and releases them. Client and battle server differ in the handlers
// that they register before their first battle. Times are milliseconds on the server's clock; the parameters
// of a release are what the player chose for it, such as ids of players. One release at a time.
class SkillManager {
public:
    using Parameters = std::vector<std::int64_t>;

    // Records of the battle tables; none when there is no such id, which for a skill is logged.
    static Ptr<Prototype::SkillPrototype> GetSkillPrototype(std::int32_t skillId);
    static Ptr<Prototype::EffectPrototype> GetEffectPrototype(std::int32_t effectId);

    // These replace what was registered before.
    static void RegistEffectHandlers(const Ptr<CliEffctHandler>& handler);
    static void RegistConditionHandlers(const Ptr<EffectConditionHandler>& handler);
    static void RegistBuffHandlers(); // the plain rules of every buff, which show nothing
    static void RegistAllHandlers(const Ptr<CliEffctHandler>& handler);
    // The handler of the type; empty when there is none.
    static const OnEffectHandler& GetEffectHandler(EffectType type);
    static const OnEffectConditionHandler& GetConditionHandler(EffectConditionType type);

    // 0, or the error code that the player sees; 0 too for a condition that fails without a code.
    static std::uint16_t CanReleaseSkill(BattlePlayer& player, const Skill& skill, std::int64_t now);
    static std::uint16_t PlayerReleaseSkill(BattlePlayer& player, std::int32_t skillId, std::int64_t now,
                                            const Parameters& parameters);
    // Lets the skills and buffs of both players act at a moment of the hit that is worked out. The list
    // collects the players who changed; without a list nothing happens.
    static void ReleaseSkills(BattlePlayer& attacker, BattlePlayer* attackee, EffectPos position,
                              Pb::PbPlayerChangedList* changed, const Parameters& parameters = {});
    // Lets one skill's effects of that moment act; for None all of them, whatever their conditions say. True
    // when any of them took place.
    static bool ReleasePlayerSkill(BattlePlayer& player, Skill& skill, EffectPos position, std::int64_t now,
                                   const Parameters& parameters);

    // Makes a buff from [buff id, seconds, seconds of a period, data...], as the tables have it. None, and a
    // line in the log, for a buff without a record. Throws std::out_of_range for a shorter list.
    static Ptr<Pb::PbBuff> CreateBuff(std::int64_t producer, const std::vector<float>& values);

    static bool IsDebuff(std::int32_t buffId);
    static bool IsBreandownDebuff(std::int32_t buffId);
    static BuffId GetBreandownDebuffId(ModuleType module); // 0 for a module that doesn't break
    static ModuleType GetModuleType(BuffId buffId); // None for a buff that doesn't belong to one module

private:
    static bool TakesPlace(BattlePlayer& player, EffectPrototype& effect, EffectPos position,
                           const Parameters& parameters);
    // Throws for a condition without a handler.
    static bool IsMeetEffectConditions(BattlePlayer& player, EffectPrototype& effect);
    // What one player's skills and buffs do at a moment of the hit. True when he may have changes to tell;
    // after his buffs he always may.
    static bool ReleasePlayerSkills(BattlePlayer& player, EffectPos position, std::int64_t now,
                                    const Parameters& parameters);
    static bool ReleasePlayerBuffs(BattlePlayer& player, EffectPos position, std::int64_t now,
                                   const Parameters& parameters);
    static void AddPbPlayerChanged(Pb::PbPlayerChangedList& changed, BattlePlayer& player);
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::SkillManager;
