#pragma once

namespace Corvane::Ironvale::Common {

class BattlePlayer;

// Which side of the hit that is being worked out a player is on. Effects and conditions ask before they act.
class HitSides {
public:
    static bool IsHandlingAtker(const BattlePlayer& player);
    static bool IsHandlingAtkee(const BattlePlayer& player);
    // There is no hit: a buff acts.
    static bool IsHandlingBuff(const BattlePlayer& player);
    // 1 the player himself, 2 the other one of the hit, else none.
    static BattlePlayer* GetTargetPlayer(BattlePlayer& player, double selector);
};

} // namespace Corvane::Ironvale::Common
