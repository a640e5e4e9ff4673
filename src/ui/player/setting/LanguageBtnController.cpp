/*
 * Gives a language's button its key, callback, text and look. Each call overwrites all of these,
 * so the same button can be filled again for another language.
 */
#include "ui/player/setting/LanguageBtnController.h"

#include <utility>

#include "data/config/ConfigManager.h"

namespace Client::UI::Setting {

void LanguageBtnController::SetLanguageBtnData(const std::string& newKey, bool chosen, BackFunc action) {
    key = newKey;
    backFunc = std::move(action);
    btnNameTxt->SetText(ConfigManager::Instance()->GetLocalization(key));
    btnNameTxt->SetColor(chosen ? selectColor : normalColor);
    selectObj->SetActive(chosen);
    normalObj->SetActive(!chosen);
}

} // namespace Client::UI::Setting
