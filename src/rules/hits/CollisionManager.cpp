/*
 * Pairs the two reports of one collision by their swapped ids: the first is kept and gives null,
 * the second takes it out and returns it.
 */
#include "rules/hits/CollisionManager.h"

#include <algorithm>

namespace Corvane::Ironvale::Common {

Ptr<Pb::UnderAttackPacket> CollisionManager::GetCachedPkg(const Ptr<Pb::UnderAttackPacket>& report,
                                                          std::int64_t now) {
    // Done before the search, so that an old report can't pair with a later collision of the same
    // tanks; exactly 1500 ms still counts.
    std::erase_if(_cachedPackets, [&](const auto& cached) { return !IsCollisionAtSameTime(cached, now); });
    const auto mirror = std::ranges::find_if(_cachedPackets, [&](const CachedCollisionPacket& cached) {
        return cached.UnderAttackPlayerId() == report->attack_player_id() &&
               cached.AttackPlayerId() == report->under_attack_player_id();
    });
    if (mirror == _cachedPackets.end()) {
        _cachedPackets.push_back({now, report});
        return nullptr;
    }
    const Ptr<Pb::UnderAttackPacket> found = mirror->Packet;
    _cachedPackets.erase(mirror);
    return found;
}

} // namespace Corvane::Ironvale::Common
