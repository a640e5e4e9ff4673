/*
 * Passes a player's buffs on to his BuffManager and keeps them running with one repeating timer.
 * The methods that add buffs end in StartUpdatesIfNeeded, which starts that timer when a buff is
 * active. Each tick updates the manager, tells OnUpdateBuffs and stops the timer once no buff is
 * left. The Create methods only fill in records, which take effect when they are passed to AddBuff
 * or AddBuffs.
 */
#include "engine/core/Math.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "rules/BattlePlayer.h"
#include "rules/PlayerTimerKind.h"
#include "rules/SkillManager.h"
#include "rules/buffs/BuffManager.h"

namespace Corvane::Ironvale::Common {

namespace {

Pb::PbBuff MakeBuff(BuffId id, std::int64_t producer, std::int64_t now, std::int64_t length) {
    Pb::PbBuff buff;
    buff.set_id(static_cast<std::int32_t>(id));
    buff.set_producer(producer);
    buff.set_created_at(now);
    buff.set_expired_at(now + length);
    return buff;
}

} // namespace

const OrderedMap<BuffId, Ptr<Buff>>& BattlePlayer::HitBuffs() const { return _buffMgr->HitBuffs; }

bool BattlePlayer::AddBuff(const Pb::PbBuff& buff) {
    const bool added = _buffMgr->AddBuff(buff);
    // Runs for a refused buff as well, because the timer depends on whether any buff is active,
    // not on this one.
    StartUpdatesIfNeeded();
    return added;
}

void BattlePlayer::AddBuffs(const PbBuffs& buffs) {
    for (const Pb::PbBuff& buff : buffs)
        _buffMgr->AddBuff(buff);
    // Once for the whole batch. Which of the buffs were refused isn't reported.
    if (!buffs.empty()) StartUpdatesIfNeeded();
}

bool BattlePlayer::RemoveBuff(BuffId id, std::int64_t now) { return _buffMgr->RemoveBuff(id, now); }

bool BattlePlayer::BuffExist(BuffId id) const { return _buffMgr->BuffExist(id); }

Ptr<Buff> BattlePlayer::GetBuff(BuffId id) const { return _buffMgr->GetBuff(id); }

std::vector<Ptr<Buff>> BattlePlayer::GetBreakdownDebufs() const { return _buffMgr->GetBreakdownDebufs(); }

void BattlePlayer::ClearBuffers(std::int64_t now, bool rebirth) { _buffMgr->Clear(now, rebirth); }

bool BattlePlayer::OnBuffChanged(const google::protobuf::RepeatedPtrField<Pb::PbBuffChanged::Info>& changes,
                                 std::int64_t now, PbBuffs* added) {
    if (changes.empty()) return false;
    for (const Pb::PbBuffChanged::Info& change : changes) {
        if (change.removed_buff_id() != 0) {
            RemoveBuff(static_cast<BuffId>(change.removed_buff_id()), now);
        } else if (change.has_add_buff()) {
            _buffMgr->AddBuff(change.add_buff());
            if (added) *added->Add() = change.add_buff();
        }
    }
    StartUpdatesIfNeeded();
    return true;
}

void BattlePlayer::StartUpdatesIfNeeded() {
    if (_buffMgr->HasBuff()) AddUpdateBuffTimer();
}

void BattlePlayer::AddUpdateBuffTimer() {
    // Timer is none after Clear. A timer that already runs is left alone, so a further buff
    // doesn't upset its rhythm.
    if (!Timer || Timer->IsTimerExist(PlayerTimerKind::UpdateBuff)) return;
    // The callback holds a plain pointer to the player; the destructor releases the timer through
    // Clear.
    Timer->AddRepeatTimer(PlayerTimerKind::UpdateBuff, 0, -1, PlayerTimeout::UpdateBuffTimeout,
                          [this](const Value&, const Value&) { UpdateUpdateBuffCb(); });
}

void BattlePlayer::RemoveUpdateBuffTimer() {
    if (Timer) Timer->RemoveTimerOfKind(PlayerTimerKind::UpdateBuff);
}

void BattlePlayer::UpdateUpdateBuffCb() {
    _buffMgr->OnUpdate(Date::NowTimestamp());
    if (OnUpdateBuffs) OnUpdateBuffs();
    // Comes last so that it sees what both the update and OnUpdateBuffs did to the buffs.
    if (!_buffMgr->HasBuff()) RemoveUpdateBuffTimer();
}

Pb::PbBuff BattlePlayer::CreateFireDebuBuff(std::int64_t producer, std::int64_t now) const {
    constexpr std::int32_t kPeriod = 1000;
    const std::int64_t seconds = Engine::ToInteger(Tank->GetProperty(TankPropertyId::FireTime));
    // FireTime is made whole seconds before it becomes ms. With 5 seconds and now = 10'000, the
    // fire ends at 15'000 and has its first update at 11'000.
    Pb::PbBuff fire = MakeBuff(BuffId::DebuffFire, producer, now, seconds * 1000);
    fire.set_update_at(now + kPeriod);
    // The data has no names, only an order: the damage first, then the period in ms.
    fire.add_data(Tank->GetProperty(TankPropertyId::FireDamage));
    fire.add_data(kPeriod);
    return fire;
}

Pb::PbBuff BattlePlayer::CreateVibrateDebuff(std::int64_t producer, std::int64_t now,
                                             std::int32_t seconds) const {
    logger->DebugFormat("CreateVibrateDebuff ={0} vertigo={1}", producer, seconds);
    // Widened before the multiplication, as 32 bits would overflow from 2'147'484 seconds on.
    return MakeBuff(BuffId::DebuffVibrate, producer, now, std::int64_t{seconds} * 1000);
}

Pb::PbBuff BattlePlayer::CreateBreakdownDebuBuff(ModuleType type, std::int64_t producer, std::int64_t now,
                                                 float repairSeconds) const {
    // Multiplied before the rounding, so parts of a second count: 2.5 seconds become 2500 ms.
    return MakeBuff(SkillManager::GetBreandownDebuffId(type), producer, now,
                    Engine::ToInteger(repairSeconds * 1000));
}

} // namespace Corvane::Ironvale::Common
