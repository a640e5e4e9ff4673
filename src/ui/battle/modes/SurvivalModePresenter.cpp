/*
 * Writes the localized title and the count into their texts; each setter replaces what was there
 * before.
 */
#include "ui/battle/modes/SurvivalModePresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"

namespace Client::UI::Battle {

void SurvivalModePresenter::SetTitle(const std::string& key) {
    titleTxt->SetText(ConfigManager::Instance()->GetLocalization(key));
}

void SurvivalModePresenter::SetTankNum(std::int32_t count) {
    tankNumTxt->SetText(Engine::Format("{0}", count));
}

} // namespace Client::UI::Battle
