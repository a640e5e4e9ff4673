/*
 * Finds the sides of a hit by comparing addresses, and its packets by way of the victim.
 */
#include "rules/skills/HitSides.h"

#include "engine/core/Math.h"
#include "rules/BattlePlayer.h"

namespace Corvane::Ironvale::Common {

bool HitSides::IsHandlingAtker(const BattlePlayer& player) { return player.Atker == &player; }

bool HitSides::IsHandlingAtkee(const BattlePlayer& player) { return player.Atkee == &player; }

Pb::DamagePacket* HitSides::GetDamageResult(const BattlePlayer& player) {
    return player.Atkee ? player.Atkee->UnderDamage.Get() : nullptr;
}

// The report hangs on the victim, so attacker and victim get the same one through Atkee.
const Pb::UnderAttackPacket* HitSides::GetUnderAttack(const BattlePlayer& player) {
    return player.Atkee ? player.Atkee->UnderAttack.Get() : nullptr;
}

// No victim and a victim without a report both count as no hit.
bool HitSides::IsHandlingBuff(const BattlePlayer& player) { return !GetUnderAttack(player); }

BattlePlayer* HitSides::GetTargetPlayer(BattlePlayer& player, double selector) {
    switch (Engine::ToInteger(selector)) {
    case 1: return &player;
    case 2: return player.GetEnemy();
    default: return nullptr;
    }
}

} // namespace Corvane::Ironvale::Common
