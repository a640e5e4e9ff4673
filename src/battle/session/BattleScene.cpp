#include "battle/session/BattleScene.h"

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"

bool Client::Battle::IsOnSnow() {
    const Ptr<BattlePrototype> battle =
        BattleManager::Instance ? BattleManager::Instance->BattlePrototype : nullptr;
    const auto scene = battle ? ConfigManager::Instance()->GetScene(battle->SceneId) : nullptr;
    return scene && scene->KeyName == "SnowStation";
}
