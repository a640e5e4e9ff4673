/*
 * Resolves a battle id into display names, an icon and a mode id through the configuration tables.
 * All the work is in the constructor, which checks each lookup by itself, so a missing mode
 * doesn't stop the search for the map.
 */
#include "ui/match/end/BattleTitle.h"

#include "data/config/ConfigManager.h"
#include "data/records/battles/BattleModePrototype.h"
#include "data/records/battles/BattleScenePrototype.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Account {

BattleTitle::BattleTitle(std::int32_t battleId) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<BattlePrototype> battle = tables.GetBattle(battleId);
    // Mode and scene are both reached through the battle, so without it modeId stays 0 too.
    if (!battle) return;
    if (const Ptr<BattleModePrototype>& prototype = battle->ModePrototype) {
        modeId = prototype->Id;
        mode = tables.GetLocalization(prototype->I18NName);
        icon = ClientUtil::GetSprite("modelSelect", prototype->Icon);
    }
    if (const Ptr<BattleScenePrototype> scene = tables.GetScene(ClientUtil::GetModeSeceneId(battle)))
        map = tables.GetLocalization(scene->I18NName);
}

} // namespace Client::UI::Account
