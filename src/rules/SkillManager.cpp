/*
 * Carries a skill from the request to its effects. A release walks through the skill's effects;
 * one that fits the moment, passes its roll and meets its conditions runs the handler registered
 * for its type, and the skill counts as used only when at least one took place. The moments of a
 * hit take the same path for both players, after their buffs have acted. Handlers, the parameters
 * lent to the table records and the error code of the conditions are shared state, so registration
 * comes first and releases can't overlap.
 */
#include "rules/SkillManager.h"

#include <algorithm>

#include "data/config/BaseConfigManager.h"
#include "data/records/ErrorCode.h"
#include "engine/core/Math.h"
#include "engine/core/Sandbox.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Util.h"
#include "rules/BattlePlayer.h"
#include "rules/buffs/BuffIdAttribute.h"
#include "rules/buffs/BuffManager.h"

namespace Corvane::Ironvale::Common {

namespace {

// Holds the handler objects next to the functions they supplied, so that a function which refers
// back to its object stays valid for as long as it is registered.
struct Registered {
    Ptr<CliEffctHandler> effectHandler;
    Ptr<EffectConditionHandler> conditionHandler;
    std::unordered_map<EffectType, OnEffectHandler> effects;
    std::unordered_map<EffectConditionType, OnEffectConditionHandler> conditions;
};

Registered& Handlers() {
    static Registered registered;
    return Engine::Sandbox::Own(registered);
}

// Puts the parameters of a release into a record of the tables, for as long as this lives.
class Lent {
public:
    Lent(SkillManager::Parameters& place, const SkillManager::Parameters& values) : place(place) {
        place = values;
    }
    // Empties the record on every way out, exceptions included, so that the choices made for one
    // release can't show up in the next. A copy would empty it too early, which is why copying is
    // deleted.
    ~Lent() { place.clear(); }
    Lent(const Lent&) = delete;
    Lent& operator=(const Lent&) = delete;

private:
    SkillManager::Parameters& place;
};

struct Breakdown {
    ModuleType module;
    BuffId buff;
};

// Searched in both directions. LeftSuspension finds DebuffLeftSuspensionBreakdown, its first
// entry, while DebuffLeftWheelBreakdown still leads back to LeftSuspension.
constexpr Breakdown kBreakdowns[] = {
    {ModuleType::Gun, BuffId::DebuffGunbreakdown},
    {ModuleType::Engine, BuffId::DebuffEngineBreakdown},
    {ModuleType::HullFuel, BuffId::DebuffFuelBreakdown},
    {ModuleType::TurretRotator, BuffId::DebuffRotatorBreakdown},
    {ModuleType::TurretDevice, BuffId::DebuffDeviceBreakdown},
    {ModuleType::LeftSuspension, BuffId::DebuffLeftSuspensionBreakdown},
    {ModuleType::RightSuspension, BuffId::DebuffRightSuspensionBreakdown},
    // These come last: a module's first entry counts.
    {ModuleType::LeftSuspension, BuffId::DebuffLeftWheelBreakdown},
    {ModuleType::RightSuspension, BuffId::DebuffRightWheelBreakdown},
};

} // namespace

Ptr<Prototype::SkillPrototype> SkillManager::GetSkillPrototype(std::int32_t skillId) {
    return BaseConfigManager::Instance()->BattleConfigMgr->GetSkill(skillId);
}

Ptr<Prototype::EffectPrototype> SkillManager::GetEffectPrototype(std::int32_t effectId) {
    return BaseConfigManager::Instance()->BattleConfigMgr->GetEffect(effectId);
}

void SkillManager::RegistEffectHandlers(const Ptr<CliEffctHandler>& handler) {
    // The functions are replaced first, so the old ones are gone before the reference to the
    // object that supplied them is dropped.
    Handlers().effects = handler->Operations();
    Handlers().effectHandler = handler;
}

void SkillManager::RegistConditionHandlers(const Ptr<EffectConditionHandler>& handler) {
    Handlers().conditions = handler->Checks();
    Handlers().conditionHandler = handler;
}

// Takes away the presenter as well, so a presenter has to be installed after this call. The same
// goes for special handlers of single buffs: registered earlier, they would be overwritten by the
// plain ones.
void SkillManager::RegistBuffHandlers() {
    BuffHandler::SetPresenter(nullptr);
    for (const BuffIdAttribute& buff : BuffIdAttribute::All())
        BuffManager::Regist(buff.Id, buff.Handler());
}

void SkillManager::RegistAllHandlers(const Ptr<CliEffctHandler>& handler) {
    RegistConditionHandlers(MakePtr<EffectConditionHandler>());
    RegistEffectHandlers(handler);
    RegistBuffHandlers();
}

// Returns a reference into the registered map, or to a static empty function, so a lookup copies
// nothing. Registering again replaces the map; don't keep the reference beyond that.
const OnEffectHandler& SkillManager::GetEffectHandler(EffectType type) {
    static const OnEffectHandler none;
    const auto place = Handlers().effects.find(type);
    return place == Handlers().effects.end() ? none : place->second;
}

const OnEffectConditionHandler& SkillManager::GetConditionHandler(EffectConditionType type) {
    static const OnEffectConditionHandler none;
    const auto place = Handlers().conditions.find(type);
    return place == Handlers().conditions.end() ? none : place->second;
}

// A dry run that neither rolls nor changes the skill. The first failing condition of any effect
// refuses the whole skill, while a release drops just the effect concerned. Conditions without a
// handler are passed over here, and no parameters of a release are lent to them.
std::uint16_t SkillManager::CanReleaseSkill(BattlePlayer& player, const Skill& skill, std::int64_t now) {
    if (const std::uint16_t error = skill.CanUse(now, player.Anger, player.RespawnAt)) return error;
    EffectConditionHandler::ErrCode = 0;
    for (const Ptr<EffectPrototype>& effect : skill.Effects)
        for (const EffectCondition& condition : effect->Conditions) {
            const OnEffectConditionHandler& check = GetConditionHandler(condition.Type);
            if (check && !check(player, condition)) return EffectConditionHandler::ErrCode;
        }
    return 0;
}

std::uint16_t SkillManager::PlayerReleaseSkill(BattlePlayer& player, std::int32_t skillId, std::int64_t now,
                                               const Parameters& parameters) {
    const Ptr<Skill> skill = player.Skills->GetSkill(skillId);
    if (!skill) return ErrorCode::ErrSkillNotFind;
    if (const std::uint16_t error = skill->CanUse(now, player.Anger, player.RespawnAt)) return error;
    // The code is shared by all players, so one left by an earlier check has to go before this
    // release can be judged by it.
    EffectConditionHandler::ErrCode = 0;
    if (ReleasePlayerSkill(player, *skill, EffectPos::OnClick, now, parameters)) return 0;
    // Nothing took place. Without a code, for example after a missed roll, that is no error; any
    // code a condition left is reported as the general ErrSkillNotMeetCond.
    return EffectConditionHandler::ErrCode == 0 ? 0 : ErrorCode::ErrSkillNotMeetCond;
}

void SkillManager::ReleaseSkills(BattlePlayer& attacker, BattlePlayer* attackee, EffectPos position,
                                 Pb::PbPlayerChangedList* changed, const Parameters& parameters) {
    if (!changed) return;
    const std::int64_t now = Date::NowTimestamp();
    for (BattlePlayer* const player : {&attacker, attackee}) {
        if (!player) continue;
        // Buffs first: they change the hit, and a skill asks whether it is a deadly one.
        const bool haveBuffsActed = ReleasePlayerBuffs(*player, position, now, parameters);
        // The skills stand to the left of the || on purpose: the buffs always report true, and the
        // other way round the skills would never run.
        if (ReleasePlayerSkills(*player, position, now, parameters) || haveBuffsActed)
            AddPbPlayerChanged(*changed, *player);
    }
}

bool SkillManager::ReleasePlayerSkills(BattlePlayer& player, EffectPos position, std::int64_t now,
                                       const Parameters& parameters) {
    bool isAnyReleased = false;
    // CanUse is asked anew for each skill, because a release before it in this loop may have used
    // up the anger. The |= lets every usable skill act, even after one has succeeded.
    for (const Ptr<Skill>& skill : player.Skills->GetSkills(position))
        if (skill->CanUse(now, player.Anger, player.RespawnAt) == 0)
            isAnyReleased |= ReleasePlayerSkill(player, *skill, position, now, parameters);
    return isAnyReleased;
}

bool SkillManager::ReleasePlayerBuffs(BattlePlayer& player, EffectPos position, std::int64_t now,
                                      const Parameters& /*parameters*/) {
    std::vector<BuffId> ids; // a buff may add and remove others
    for (const auto& [id, buff] : player.HitBuffs())
        ids.push_back(id);
    for (const BuffId id : ids) {
        // Looked up again by id, since a buff that acted earlier in this loop may have removed or
        // replaced this one.
        const Ptr<Buff> buff = player.GetBuff(id);
        if (!buff || !buff->Prototype || buff->Prototype->EffectPos != position) continue;
        const Ptr<BuffHandler> handler = BuffManager::GetHandler(id);
        if (handler && handler->OnEffect(*buff, now)) break;
    }
    return true;
}

// A player's record of changes grows with every moment of a hit, so a later one replaces the earlier one.
void SkillManager::AddPbPlayerChanged(Pb::PbPlayerChangedList& changed, BattlePlayer& player) {
    const Ptr<Pb::PbPlayerChanged> changes = player.GetChangedInfo();
    if (!changes) return;
    // Keeps one entry for each player id: a player who changes at three moments of a hit appears
    // once, with the state of the third.
    const auto place = std::ranges::find(*changed.mutable_players(), player.PlayerId(),
                                         [](const Pb::PbPlayerChanged& entry) { return entry.player_id(); });
    (place == changed.mutable_players()->end() ? *changed.add_players() : *place) = *changes;
}

// Needs the parameters already lent to the effect by TakesPlace and passes them on to each
// condition for the length of its check. Stops at the first condition that fails.
bool SkillManager::IsMeetEffectConditions(BattlePlayer& player, EffectPrototype& effect) {
    return std::ranges::all_of(effect.Conditions, [&](EffectCondition& condition) {
        const Lent lent(condition.TargetParams, effect.Parameters.TargetParams);
        return GetConditionHandler(condition.Type)(player, condition); // an empty one throws
    });
}

// Tests the moment, the roll and the conditions in that order, then lets the handler decide
// whether the effect really happened. With None the moment and the conditions are skipped, but the
// roll still counts. An effect type without a handler never takes place.
bool SkillManager::TakesPlace(BattlePlayer& player, EffectPrototype& effect, EffectPos position,
                              const Parameters& parameters) {
    if (position != EffectPos::None && effect.EffectPos != position) return false;
    // Rolling before the conditions are asked means that a missed roll leaves no error code
    // behind.
    if (Util::RandomRange(0, 100) > effect.Probability) return false;
    const Lent lent(effect.Parameters.TargetParams, parameters);
    if (position != EffectPos::None && !IsMeetEffectConditions(player, effect)) return false;
    const OnEffectHandler& handler = GetEffectHandler(effect.Type);
    return handler && handler(player, effect.Parameters);
}

bool SkillManager::ReleasePlayerSkill(BattlePlayer& player, Skill& skill, EffectPos position,
                                      std::int64_t now, const Parameters& parameters) {
    // An exception, such as the one for a condition without a handler, ends this skill only; the
    // loop over the player's other skills goes on.
    try {
        std::vector<std::int32_t> effects;
        for (const Ptr<EffectPrototype>& effect : skill.Effects)
            if (TakesPlace(player, *effect, position, parameters)) effects.push_back(effect->Id);
        if (effects.empty()) return false;
        // Reached only when an effect took place, so a release without any result neither uses the
        // skill nor costs anger.
        skill.Use(now);
        if (skill.RequiredAnger() > 0) player.CleanAnger();
        player.AddReleasedSkill(skill.Id(), effects);
        return true;
    } catch (const std::exception& error) {
        logger->DebugFormat("{0} Release Skill ={1},Exception={2}", player.PlayerId(), skill.Id(),
                            error.what());
        return false;
    }
}

// For example, [id, 5, 1, 0.2] at time 20000 gives an update at 21000, an expiry at 25000 and the
// data [0.2, 1000].
Ptr<Pb::PbBuff> SkillManager::CreateBuff(std::int64_t producer, const std::vector<float>& values) {
    const std::int32_t id = Engine::ToInteger(values.at(0));
    if (!BaseConfigManager::Instance()->BattleConfigMgr->GetBuff(static_cast<BuffId>(id))) {
        logger->ErrorFormat("Create Buff Err:{0}", id);
        return nullptr;
    }
    const float seconds = values.at(1);
    const std::int64_t period = Engine::ToInteger(values.at(2)) * std::int64_t{1000};
    const std::int64_t now = Date::NowTimestamp();
    const Ptr<Pb::PbBuff> buff = MakePtr<Pb::PbBuff>();
    buff->set_id(id);
    buff->set_producer(producer);
    buff->set_created_at(now);
    buff->set_update_at(period == 0 ? 0 : now + period);
    // Negative seconds aren't a duration but one of the special expiry values of Buff: -1 is
    // stored as -1, not added to the clock.
    buff->set_expired_at(seconds < 0 ? Engine::ToInteger(seconds) : now + Engine::ToInteger(seconds * 1000));
    // The at(2) above has already thrown for a list of fewer than three values, so this range
    // can't start beyond the end. Exactly three values give no data.
    buff->mutable_data()->Add(values.begin() + 3, values.end());
    // The period goes last and in milliseconds, because BuffManager reads it from the end of the
    // data to plan the next update.
    if (period != 0) buff->add_data(static_cast<float>(period));
    return buff;
}

bool SkillManager::IsDebuff(std::int32_t buffId) { return Buff::IsDebuff(buffId); }

bool SkillManager::IsBreandownDebuff(std::int32_t buffId) { return Buff::IsBreakdownDebuff(buffId); }

// Both ammunition bays share one buff, so they are handled outside the table. That buff has no
// single module to lead back to, and GetModuleType answers None for it.
BuffId SkillManager::GetBreandownDebuffId(ModuleType module) {
    if (module == ModuleType::HullAmmobays || module == ModuleType::TurretAmmobays)
        return BuffId::DebuffAmmobaysBreakdown;
    const auto* const place = std::ranges::find(kBreakdowns, module, &Breakdown::module);
    return place == std::end(kBreakdowns) ? BuffId{} : place->buff;
}

ModuleType SkillManager::GetModuleType(BuffId buffId) {
    const auto* const place = std::ranges::find(kBreakdowns, buffId, &Breakdown::buff);
    return place == std::end(kBreakdowns) ? ModuleType::None : place->module;
}

} // namespace Corvane::Ironvale::Common
