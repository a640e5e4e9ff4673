/*
 * Checks skill conditions and leaves the reason for a refusal in ErrCode. Condition 1 is decided
 * by the base rules, condition 9 by the loading state of the main weapon. ErrCode is written only
 * on failure, so a success leaves an earlier value standing.
 */
#include "battle/buffs/ClientEffectCondHandler.h"

#include "battle/session/BattleManager.h"
#include "data/records/ErrorCode.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"

namespace Client::Battle {

bool ClientEffectCondHandler::CheckCondition_1(Corvane::Ironvale::Common::BattlePlayer& player,
                                               const EffectCondition& condition) {
    if (EffectConditionHandler::CheckCondition_1(player, condition)) return true;
    ErrCode = ErrorCode::ErrSkillNotMeetCond;
    return false;
}

bool ClientEffectCondHandler::CheckCondition_9(Corvane::Ironvale::Common::BattlePlayer& player,
                                               const EffectCondition&) {
    if (BattleManager::Instance->GetTank(player.PlayerId())->FireCtrl()->MainWeapon->IsLoading()) return true;
    ErrCode = ErrorCode::ErrSkillNotLoading;
    return false;
}

} // namespace Client::Battle
