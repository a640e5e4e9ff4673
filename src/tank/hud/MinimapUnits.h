#pragma once

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"

namespace Client::Tank {

// A length of the battlefield on its minimap, which is 426 wide.
inline float OnMinimap(float length) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<BattlePrototype> battle = tables.GetBattle(PlayerData::Instance().BattleId);
    const Ptr<BattleScenePrototype> map = battle ? tables.GetScene(battle->SceneId) : nullptr;
    return map && map->RangeX > 0 ? length * 426 / static_cast<float>(map->RangeX) : 0;
}

} // namespace Client::Tank
