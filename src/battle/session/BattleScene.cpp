/*
 * Finds the prototype of the map that the running battle is played on, null while there is no
 * manager or no battle, and tells a snowy map by its key name.
 */
#include "battle/session/BattleScene.h"

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"

namespace Client::Battle {

Ptr<BattleScenePrototype> SceneOfBattle() {
    const Ptr<BattlePrototype> battle =
        BattleManager::Instance ? BattleManager::Instance->BattlePrototype : nullptr;
    return battle ? ConfigManager::Instance()->GetScene(battle->SceneId) : nullptr;
}

bool IsOnSnow() {
    const Ptr<BattleScenePrototype> scene = SceneOfBattle();
    return scene && scene->KeyName == "SnowStation";
}

} // namespace Client::Battle
