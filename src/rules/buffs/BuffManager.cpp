/*
 * Keeps the buffs of one player, at most one for each id, and drives them through start, updates
 * and end. A new record either starts a buff or is weighed against the running one, which it may
 * replace, prolong or leave alone. OnUpdate catches up on the periods that are due, then removes
 * what has expired; Clear sorts the buffs at a death or respawn. Handlers may change the buffs
 * while they run, so these loops work on a copy of the ids.
 */
#include "rules/buffs/BuffManager.h"

#include <algorithm>
#include <unordered_map>

#include "data/config/BaseConfigManager.h"
#include "engine/core/Math.h"
#include "engine/core/Sandbox.h"
#include "foundation/timing/Date.h"
#include "rules/BattlePlayer.h"

namespace Corvane::Ironvale::Common {

namespace {

std::unordered_map<BuffId, Ptr<BuffHandler>>& BuffHandlers() {
    static std::unordered_map<BuffId, Ptr<BuffHandler>> handlers;
    return Engine::Sandbox::Own(handlers);
}

// When the buff is next updated: at the first multiple of the period after the last update that was due. 0,
// which ends the updates, without a period.
std::int64_t NextUpdate(const Buff& buff, std::int64_t now) {
    const float period = buff.HasData(1) ? *buff.Data().rbegin() : 0;
    const std::int64_t length = Engine::ToInteger(period);
    if (length < 1) return 0;
    // With an update due at 5300, a period of 1000 and now at 7400, the last one due was at 7300
    // and the next falls on 8000. Rounding to multiples puts client and server on the same grid.
    const std::int64_t last = buff.UpdateAt() + (buff.PassedPeriods(now, period) - 1) * length;
    return (last / length + 1) * length;
}

} // namespace

void BuffManager::Regist(BuffId id, Ptr<BuffHandler> handler) { BuffHandlers()[id] = std::move(handler); }

Ptr<BuffHandler> BuffManager::GetHandler(BuffId id) {
    const auto place = BuffHandlers().find(id);
    return place == BuffHandlers().end() ? nullptr : place->second;
}

Ptr<BuffPrototype> BuffManager::GetBuffPrototype(BuffId id) {
    const Ptr<BuffPrototype> prototype = BaseConfigManager::Instance()->BattleConfigMgr->GetBuff(id);
    // Filled in once and then kept in the shared record: a handler registered later for this id
    // doesn't reach a prototype that already has one.
    if (prototype && !prototype->Handler) prototype->Handler = GetHandler(id);
    return prototype;
}

Ptr<BuffPrototype> BuffManager::GetBuffPrototype(std::int32_t id) {
    return GetBuffPrototype(static_cast<BuffId>(id));
}

// True when the record was accepted, even if it left the running buff unchanged; false for an
// unknown, weaker or refused one.
bool BuffManager::AddBuff(const Pb::PbBuff& record) {
    const Ptr<BuffPrototype> prototype = GetBuffPrototype(record.id());
    if (!prototype) return false;
    const Ptr<Buff> old = GetBuff(prototype->Id);
    if (!old) {
        AddBuff(MakePtr<Buff>(record, Owner), true);
        return true;
    }
    if (prototype->PileType == BuffPileType::NoneOverlappingNoneReset) return false;
    const std::int32_t order = CompareBuffValue(*old, record);
    if (order > 0) return false;
    if (order < 0) {
        const Ptr<Buff> buff = MakePtr<Buff>(record, Owner);
        // The old buff takes back its effect before the stronger one starts, or both would count.
        // Voice and effects aren't played again.
        if (const Ptr<BuffHandler> handler = old->Handler()) handler->OnEnd(*old, record.created_at());
        AddBuff(buff, false);
        return true;
    }
    // Adds the new buff's length to the old end: an expiry at 10000 and a record from 7000 to
    // 12000 give 15000.
    if (prototype->PileType == BuffPileType::TimeOverlapping) {
        // Special values of the expiry stay as they are.
        if (old->ExpiredAt() > 0 && record.expired_at() > 0)
            old->SetExpiredAt(old->ExpiredAt() + record.expired_at() - record.created_at());
    } else if (prototype->PileType == BuffPileType::NoneOverlappingReset) {
        old->SetExpiredAt(std::max(old->ExpiredAt(), record.expired_at()));
    }
    return true;
}

void BuffManager::AddBuff(const Ptr<Buff>& buff, bool playFx) {
    HitBuffs.Set(buff->Id(), buff);
    ++HistoryBuffs[buff->Id()];
    const Ptr<BuffHandler> handler = buff->Handler();
    if (!handler) return;
    handler->OnStart(*buff, buff->CreatedAt());
    if (!playFx) return;
    handler->OnPlayVoice(*buff);
    handler->OnPlayFX(*buff);
}

// Compares number by number, and the first difference decides: [0.3, 5] beats [0.2, 9]. Numbers
// that only one side has are ignored.
std::int32_t BuffManager::CompareBuffValue(const Buff& old, const Pb::PbBuff& record) {
    // The period at the end of a periodic buff says nothing about its strength.
    const int count = std::min(old.Data().size() - (old.UpdateAt() != 0 ? 1 : 0), record.data_size());
    for (int i = 0; i < count; ++i) {
        if (old.Data()[i] > record.data(i)) return 1;
        if (old.Data()[i] < record.data(i)) return -1;
    }
    return 0;
}

// Takes the pointer by value, which keeps the buff alive for its handler after it has left the
// map. Erasing first also means that a handler removing the same buff again gets false instead of
// a second end.
bool BuffManager::RemoveBuff(Ptr<Buff> buff, std::int64_t now) {
    if (!HitBuffs.Erase(buff->Id())) return false;
    if (const Ptr<BuffHandler> handler = buff->Handler()) {
        handler->OnEnd(*buff, now);
        handler->OnEndFX(*buff);
    }
    return true;
}

bool BuffManager::RemoveBuff(BuffId id, std::int64_t now) {
    const Ptr<Buff> buff = GetBuff(id);
    return buff && RemoveBuff(buff, now);
}

void BuffManager::RemoveBuffs(const std::vector<std::int32_t>& ids) {
    const std::int64_t now = Date::NowTimestamp();
    for (const std::int32_t id : ids)
        RemoveBuff(static_cast<BuffId>(id), now);
}

void BuffManager::OnUpdate(std::int64_t now) {
    if (HitBuffs.empty()) return;
    _removeBuffs.clear();
    for (const BuffId id : ActiveIds()) { // handlers may add and remove buffs
        // An update may have destroyed the tank; the remaining buffs then no longer act.
        if (Owner->Tank->Destroyed) break;
        const Ptr<Buff> buff = GetBuff(id);
        if (!buff) continue;
        // Client and server run this at different moments but have to count the same updates: those up to the
        // buff's end.
        const std::int64_t until = buff->IsExpired(now) ? buff->ExpiredAt() : now;
        // Each pass moves the next update forward or sets it to 0, so the loop ends.
        while (buff->UpdateAt() > 0 && until >= buff->UpdateAt() && buff->Handler())
            Update(buff, until);
        if (buff->IsExpired(now)) {
            RemoveBuff(buff, now);
            _removeBuffs.push_back(static_cast<std::int32_t>(id));
        }
    }
    if (!_removeBuffs.empty() && Owner->OnRemoveBuffs) Owner->OnRemoveBuffs(*Owner, &_removeBuffs);
}

void BuffManager::Update(const Ptr<Buff>& buff, std::int64_t now) {
    // The handler runs before the next update is set, since PassedPeriods counts from the one that
    // was due.
    buff->Handler()->OnUpdate(*buff, now);
    buff->SetUpdateAt(NextUpdate(*buff, now));
    if (buff->Damage == 0 || !Owner->OnBuffDamage) return;
    Owner->OnBuffDamage(*Owner, buff);
    buff->Damage = 0;
}

// Ends the buffs that don't outlast this death or respawn. Listeners get nullptr instead of a list
// of ids.
void BuffManager::Clear(std::int64_t now, bool rebirth) {
    for (const BuffId id : ActiveIds())
        if (const Ptr<Buff> buff = GetBuff(id); buff && !buff->IsSurvival(rebirth)) RemoveBuff(buff, now);
    if (Owner->OnRemoveBuffs) Owner->OnRemoveBuffs(*Owner, nullptr);
}

Ptr<Buff> BuffManager::GetBuff(BuffId id) const {
    const Ptr<Buff>* buff = HitBuffs.Find(id);
    return buff ? *buff : nullptr;
}

// Asks the clock too, so a buff that has run out but awaits its removal in OnUpdate no longer
// counts.
bool BuffManager::BuffExist(BuffId id) const {
    const Ptr<Buff> buff = GetBuff(id);
    return buff && (buff->ExpiredAt() < 0 || Date::NowTimestamp() < buff->ExpiredAt());
}

std::vector<Ptr<Buff>> BuffManager::GetBreakdownDebufs() const {
    std::vector<Ptr<Buff>> broken;
    for (const auto& [id, buff] : HitBuffs)
        if (Buff::IsBreakdownDebuff(static_cast<std::int32_t>(id))) broken.push_back(buff);
    return broken;
}

std::vector<BuffId> BuffManager::ActiveIds() const {
    std::vector<BuffId> ids;
    ids.reserve(HitBuffs.size());
    for (const auto& [id, buff] : HitBuffs)
        ids.push_back(id);
    return ids;
}

} // namespace Corvane::Ironvale::Common
