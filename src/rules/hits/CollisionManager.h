#pragma once

#include <cstdint>
#include <vector>

#include "data/records/Enumerations.h"
#include "engine/core/Ptr.h"
#include "proto/battle_event.pb.h"

namespace Corvane::Ironvale::Common {

// A report of ramming that waits for the other tank's.
struct CachedCollisionPacket {
    std::int64_t UnderAttackPlayerId() const { return Packet->under_attack_player_id(); }
    std::int64_t AttackPlayerId() const { return Packet->attack_player_id(); }

    std::int64_t AttackedAt = 0; // ms on the server's clock
    Ptr<Pb::UnderAttackPacket> Packet;
};

// Two tanks that ram each other both report that the other one hit them. Brings these reports together; one a
// battle, on the side that decides hits.
class CollisionManager {
public:
    static constexpr std::int64_t longestWait = 1500;

    static bool IsCollisionPkg(const Pb::UnderAttackPacket& report) {
        return report.weapon_type() == static_cast<std::int32_t>(WeaponType::Collision);
    }
    static bool IsCollisionAtSameTime(const CachedCollisionPacket& cached, std::int64_t now) {
        return now - cached.AttackedAt <= longestWait;
    }
    // The other tank's report of the same collision; none when this one has to wait for it.
    Ptr<Pb::UnderAttackPacket> GetCachedPkg(const Ptr<Pb::UnderAttackPacket>& report, std::int64_t now);

private:
    std::vector<CachedCollisionPacket> _cachedPackets; // in the order of their arrival
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::CachedCollisionPacket;
using Corvane::Ironvale::Common::CollisionManager;
