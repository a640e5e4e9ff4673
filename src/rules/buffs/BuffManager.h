#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "rules/buffs/Buff.h"

namespace Corvane::Ironvale::Common {

// The buffs that act on one battle player, at most one of each id, and the handlers of all ids. Times are
// milliseconds on the server's clock.
class BuffManager {
public:
    explicit BuffManager(BattlePlayer* owner) : Owner(owner) {}

    // The handlers belong to the process and are set before the first battle.
    static void Regist(BuffId id, Ptr<BuffHandler> handler);
    static Ptr<BuffHandler> GetHandler(BuffId id); // none for an id without one
    // The record with its handler; none, and a line in the log, for an id without a record.
    static Ptr<BuffPrototype> GetBuffPrototype(BuffId id);
    static Ptr<BuffPrototype> GetBuffPrototype(std::int32_t id);

    // Copies the record. When such a buff acts already, its prototype's pile type and the strength of both
    // decide what comes of the new one. False when it is refused.
    bool AddBuff(const Pb::PbBuff& record);
    // Starts the buff in place of the one that had its id.
    void AddBuff(const Ptr<Buff>& buff, bool playFx);
    // 1 when the old one is stronger, -1 when the new one is, 0 when both are equal.
    static std::int32_t CompareBuffValue(const Buff& old, const Pb::PbBuff& record);

    // False when no such buff acts.
    bool RemoveBuff(Ptr<Buff> buff, std::int64_t now); // by value: it may be the list's own
    bool RemoveBuff(BuffId id, std::int64_t now);
    void RemoveBuffs(const std::vector<std::int32_t>& ids);

    // Periodic actions and expiry.
    void OnUpdate(std::int64_t now);
    // Ends the buffs that don't survive the owner's death or, with "rebirth", his respawn.
    void Clear(std::int64_t now, bool rebirth);

    Ptr<Buff> GetBuff(BuffId id) const; // none when it doesn't act
    // Unlike GetBuff, false for a buff whose time is over and that only waits for the next update.
    bool BuffExist(BuffId id) const;
    bool HasBuff() const { return !HitBuffs.empty(); }
    std::vector<Ptr<Buff>> GetBreakdownDebufs() const;

    BattlePlayer* Owner;
    OrderedMap<BuffId, Ptr<Buff>> HitBuffs;
    OrderedMap<BuffId, std::int32_t> HistoryBuffs; // how often each came

private:
    std::vector<BuffId> ActiveIds() const;
    void Update(const Ptr<Buff>& buff, std::int64_t now);

    std::vector<std::int32_t> _removeBuffs; // ids of those that expired in the current update
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BuffManager;
