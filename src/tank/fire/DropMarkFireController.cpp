/*
 * Looks up this tank's master in the battle before the base controller starts; without a battle
 * manager the master stays unset.
 */
#include "tank/fire/DropMarkFireController.h"

#include "battle/session/BattleManager.h"
#include "tank/GameTank.h"

namespace Client::Tank {

void DropMarkFireController::OnStart() {
    Initialize();
    TankBaseFireController::OnStart();
}

void DropMarkFireController::Initialize() {
    if (!Battle::BattleManager::Instance) return;
    const Battle::BattleManager& battle = *Battle::BattleManager::Instance;
    master = battle.GetTankOrSummonNPC(battle.GetNpcMasterId(tank()->PlayerId()));
}

} // namespace Client::Tank
