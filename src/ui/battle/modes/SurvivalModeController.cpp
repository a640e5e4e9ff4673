/*
 * Fills the panel at first from the tanks in the battle; after that each FlushAlivePlayer
 * notification brings the new number.
 */
#include "ui/battle/modes/SurvivalModeController.h"

#include <set>

#include "battle/session/BattleManager.h"
#include "tank/GameTank.h"

namespace Client::UI::Battle {

void SurvivalModeController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "FlushAlivePlayer",
                                                    &SurvivalModeController::FlushAlivePlayer);
}

void SurvivalModeController::FlushModelData() {
    // A set, so that a side counts once: tanks of alliances 1, 1 and 2 give 2.
    std::set<std::int64_t> sides;
    for (const Engine::Ref<GameTank>& tank : BattleManager::Instance->AllTanks())
        if (tank) sides.insert(tank->Alliance());
    const bool teams = BattleManager::Instance->GetModeId() == BattleModeId::Survival;
    Presenter().SetTitle(teams ? "L413-ResidueTeam" : "L95-ResidueTank");
    Presenter().SetTankNum(static_cast<std::int32_t>(sides.size()));
}

} // namespace Client::UI::Battle
