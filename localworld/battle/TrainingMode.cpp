/*
 * Decides what a hit on the last opponent does to anger and which fighters can die.
 */
#include "localworld/battle/TrainingMode.h"

#include <algorithm>

namespace LocalWorld {

void TrainingMode::OnHit(Fighter& attacker, Fighter& victim, Pb::DamagePacket& result) {
    if (victim.Id() != lastOpponent) return;
    // Anger already above the required amount isn't lowered.
    attacker.player->SetAnger(std::max(attacker.player->Anger, attacker.player->RequiredAnger));
    result.set_anger(attacker.player->Anger);
}

bool TrainingMode::CanDie(const Fighter& fighter) const {
    return !fighter.client && fighter.Id() != lastOpponent;
}

} // namespace LocalWorld
