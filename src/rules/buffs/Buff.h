#pragma once

#include <cstdint>

#include "data/records/skills/BuffPrototype.h"
#include "data/records/tanks/TankTypes.h"
#include "proto/battle_state.pb.h"
#include "rules/buffs/BuffHandler.h"

namespace Corvane::Ironvale::Common {

class BattlePlayer;

// What acts on a battle player for a while. Times are milliseconds on the server's clock.
class Buff {
public:
    // Special values for the moment of expiry: such a buff doesn't end by time.
    static constexpr std::int32_t BuffSurvivalLife = -1;   // until his death
    static constexpr std::int32_t BuffSurvivalBattle = -2; // until the end of the battle
    static constexpr std::int32_t BuffSurvivalDead = -3;   // until his respawn

    // The buff has a record of its own: times and data change while it runs. None for the prototype when the
    // tables have no such buff.
    Buff(const Pb::PbBuff& record, BattlePlayer* owner);

    BuffId Id() const { return static_cast<BuffId>(_pbBuff.id()); }
    std::int64_t Producer() const { return _pbBuff.producer(); } // player id of whoever caused it
    std::int64_t CreatedAt() const { return _pbBuff.created_at(); }
    std::int64_t UpdateAt() const { return _pbBuff.update_at(); } // 0 for a buff without periodic updates
    std::int64_t ExpiredAt() const { return _pbBuff.expired_at(); }
    void SetUpdateAt(std::int64_t moment) { _pbBuff.set_update_at(moment); }
    void SetExpiredAt(std::int64_t moment) { _pbBuff.set_expired_at(moment); }

    const google::protobuf::RepeatedField<float>& Data() const { return _pbBuff.data(); }
    // Buffs come from peers: a handler asks first whether all the numbers it reads are there.
    bool HasData(std::int32_t count) const { return _pbBuff.data_size() >= count; }
    void SetData(std::int32_t place, float value) { _pbBuff.set_data(place, value); }
    // How many periods have passed at an update, with those that a late timer missed; 1 without a period.
    std::int64_t PassedPeriods(std::int64_t now, float period) const;

    const Pb::PbBuff& GetPbBuff() const { return _pbBuff; }
    Ptr<BuffHandler> Handler() const { return Prototype ? Prototype->Handler : nullptr; }

    bool IsSurvival(bool rebirth) const; // whether it stays at a respawn or, without "rebirth", at a death
    bool IsExpired(std::int64_t now) const;
    static bool IsDebuff(std::int32_t id);
    static bool IsBreakdownDebuff(std::int32_t id);

    BattlePlayer* Owner; // outlives his buffs
    Ptr<BuffPrototype> Prototype;
    std::int32_t Damage = 0; // health that the last periodic update took, until it is reported
    bool Destroyed = false;

private:
    Pb::PbBuff _pbBuff;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::Buff;
