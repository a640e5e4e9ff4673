/*
 * Answers the questions about time and kind that decide how long a buff stays and how often it
 * acts.
 */
#include "rules/buffs/Buff.h"

#include "engine/core/Math.h"
#include "rules/BattlePlayer.h"
#include "rules/buffs/BuffManager.h"

namespace Corvane::Ironvale::Common {

Buff::Buff(const Pb::PbBuff& record, BattlePlayer* owner)
    : Owner(owner),
      Prototype(BuffManager::GetBuffPrototype(record.id())),
      _pbBuff(record) {}

// With an update due at 5300, a period of 1000 and now at 7400, 2100 / 1000 + 1 gives 3: those of
// 5300, 6300 and 7300.
std::int64_t Buff::PassedPeriods(std::int64_t now, float period) const {
    const std::int64_t length = Engine::ToInteger(period);
    return length < 1 ? 1 : (now - UpdateAt()) / length + 1;
}

// A timed buff ends at a death but stays at a respawn; BuffSurvivalDead is the reverse.
bool Buff::IsSurvival(bool rebirth) const {
    if (ExpiredAt() == BuffSurvivalBattle) return true;
    return (ExpiredAt() == BuffSurvivalDead) != rebirth;
}

// The special values are negative and so never expire here.
bool Buff::IsExpired(std::int64_t now) const { return ExpiredAt() >= 1 && now >= ExpiredAt(); }

bool Buff::IsDebuff(std::int32_t id) {
    return id > static_cast<std::int32_t>(BuffId::MinDebuffId) &&
           id < static_cast<std::int32_t>(BuffId::MaxDebuffId);
}

bool Buff::IsBreakdownDebuff(std::int32_t id) {
    return id > static_cast<std::int32_t>(BuffId::DebuffMinBreakdown) &&
           id < static_cast<std::int32_t>(BuffId::DebuffMaxBreakdown);
}

} // namespace Corvane::Ironvale::Common
