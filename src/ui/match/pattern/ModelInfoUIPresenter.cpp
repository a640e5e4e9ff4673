/*
 * Fills the details panel from a battle's mode record, and supplies the mode name that the slot
 * cells show as well.
 */
#include "ui/match/pattern/ModelInfoUIPresenter.h"

#include "data/config/ConfigManager.h"
#include "data/records/battles/Survival.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::BattlePatternUI {

// Outside the storm the name comes from the mode's record, so the battle must have its
// ModePrototype set.
std::string ModeName(const BattlePrototype& battle) {
    if (IsSurvival(battle.ModeId())) return Engine::Phrases::Get("L412-SurvivalMode");
    return ConfigManager::Instance()->GetLocalization(battle.ModePrototype->I18NName);
}

void ModelInfoUIPresenter::ShowBattle(const BattlePrototype& battle) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const BattleModePrototype& mode = *battle.ModePrototype;
    modelIcon->SetSprite(ClientUtil::GetSprite("modelSelect", mode.Icon));
    modelNameTxt->SetText(ModeName(battle));
    modelVsTxt->SetText(tables.GetLocalization(mode.I18NTitle));
    modelInfoTxt->SetText(tables.GetLocalization(mode.I18NDetail));
}

} // namespace Client::UI::BattlePatternUI
