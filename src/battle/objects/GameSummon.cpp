/*
 * Gives a summon a tank's bar, minimap mark and remote movement, and on its end removes the mark
 * and hides the bar.
 */
#include "battle/objects/GameSummon.h"

#include "battle/session/BattleManager.h"
#include "tank/drive/TankRemoteMoveController.h"
#include "tank/effects/TankFXController.h"
#include "tank/hud/TankHUDController.h"
#include "tank/hud/TankMiniMapController.h"

namespace Client::Battle {

void GameSummon::Initialize() {
    BattleManager::Instance->AddGameObject(PlayerId(), this);
    AddComponent<Tank::TankHUDController>();
    AddComponent<Tank::TankMiniMapController>();
    AddComponent<Tank::TankRemoteMoveController>();
    InitializeSpotedStatus();
    // Bar and mark both follow spoted, so its starting value has to be settled before.
    Hud()->ShowHud(spoted);
    MiniMapCtrl()->Show(spoted);
    if (FXCtrl()) FXCtrl()->ChangeTankMeshLayer();
}

void GameSummon::Rebirth() {
    Hud()->ShowHud(spoted);
    Hud()->InitializeHud();
}

void GameSummon::Dead(std::int32_t reason) {
    // VLCreater takes a wreck whose record comes again as reborn.
    IsWreck = true;
    MiniMapCtrl()->DestroyItem();
    FXCtrl()->OnTankBoom(reason);
    Hud()->HideHud();
}

} // namespace Client::Battle
