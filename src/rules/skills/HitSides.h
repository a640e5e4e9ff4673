#pragma once

#include "proto/battle_event.pb.h"

namespace Corvane::Ironvale::Common {

class BattlePlayer;

// Which side of the hit that is being worked out a player is on. Effects and conditions ask before they act.
class HitSides {
public:
    static bool IsHandlingAtker(const BattlePlayer& player);
    static bool IsHandlingAtkee(const BattlePlayer& player);
    // What the hit does to the victim, and its report, on whichever side the player is. None without a hit.
    static Pb::DamagePacket* GetDamageResult(const BattlePlayer& player);
    static const Pb::UnderAttackPacket* GetUnderAttack(const BattlePlayer& player);
    // Whether a buff acts and there is no hit.
    static bool IsHandlingBuff(const BattlePlayer& player);
    // 1 the player himself, 2 the other one of the hit, else none.
    static BattlePlayer* GetTargetPlayer(BattlePlayer& player, double selector);
};

} // namespace Corvane::Ironvale::Common
