/*
 * Switches the one material of covered enemies between two shaders; neither call does anything
 * while that material isn't set.
 */
#include "battle/objects/BattleGraphicsManager.h"

namespace Client::Battle {

Engine::Ref<BattleGraphicsManager> BattleGraphicsManager::Instance;

void BattleGraphicsManager::RevertEnemyOcclusionToNormal() {
    if (!enemyOcclusionMaterial) return;
    enemyOcclusionMaterial->shader = occlusionShader;
    enemyOcclusionMaterial->SetColor("_TeamColor", enemyOcclusionColor);
    // ChangeEnemyOcclusionToHeatMap put this texture there, and the plain look goes without it.
    enemyOcclusionMaterial->Remove("_Tex01");
}

void BattleGraphicsManager::ChangeEnemyOcclusionToHeatMap() {
    if (!enemyOcclusionMaterial) return;
    enemyOcclusionMaterial->shader = heatMapShader;
    enemyOcclusionMaterial->SetTexture("_Tex01", heatMapTex);
}

} // namespace Client::Battle
