/*
 * Turns the missiles flying at the own tank into sign angles each frame and hands them to the
 * presenter, or switches the warning off when there are none or no own tank.
 */
#include "ui/battle/signs/MissileWarningController.h"

#include "battle/projectiles/AttackingPlayerMissileCollecter.h"
#include "battle/projectiles/Missile.h"
#include "battle/session/BattleManager.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "ui/battle/signs/ViewAngle.h"

namespace Client::UI::Battle {

void MissileWarningController::Initialize() { AttackingPlayerMissileCollecter::Instance().Clear(); }

void MissileWarningController::OnFrame() {
    const auto* missiles =
        AttackingPlayerMissileCollecter::Instance().GetAttackingMissiles(PlayerData::OwnId());
    const auto own = BattleManager::Instance ? BattleManager::Instance->PlayerGameTank() : nullptr;
    const bool warned = missiles && !missiles->empty() && own;
    // This must come before RefreshSignsRotation, which does nothing while the warning is off.
    Presenter().SetActive(warned);
    if (!warned) return;
    angles.clear();
    for (const auto& missile : *missiles)
        if (missile)
            angles.push_back(
                -ViewAngle(GetWorld(), missile->GetObject()->Position() - own->GetObject()->Position()));
    Presenter().RefreshSignsRotation(angles);
}

} // namespace Client::UI::Battle
