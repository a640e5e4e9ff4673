/*
 * Looks up the two players of a kill by id and hands them to the presenter, with a handler that
 * passes this controller back to the caller at the end.
 */
#include "ui/battle/tips/KillTipIconController.h"

#include "battle/session/BattleManager.h"

namespace Client::UI::Battle {

void KillTipIconController::SetIconData(std::int64_t attackerId, std::int64_t victimId,
                                        std::int32_t victimPoints, Pb::DeadReason reason, Hidden hidden) {
    const BattleManager& battle = *BattleManager::Instance;
    const Ptr<BattlePlayer> attacker = reason == Pb::StormCircle ? nullptr : battle.GetPlayerData(attackerId);
    const Ptr<BattlePlayer> victim = battle.GetPlayerData(victimId);
    // Without a known victim nothing is shown, and hidden is not called.
    if (!victim) return;
    Presenter().SetAttackTipsData(attacker, victim, victimPoints, reason,
                                  [this, hidden = std::move(hidden)] { hidden(this); });
}

} // namespace Client::UI::Battle
