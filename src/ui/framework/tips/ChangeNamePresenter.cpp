#include "ui/framework/tips/ChangeNamePresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Text.h"
#include "engine/scene/Object.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Common {

void ChangeNamePresenter::ShowChangeNamePanel(const std::string& currentName, const std::string& title,
                                              const std::string& descripe, std::int32_t costItemId,
                                              std::int32_t costValue,
                                              std::function<void(const std::string&)> sureCallBack) {
    GetObject()->SetActive(true);
    currentNameTxt->SetText(currentName);
    titleTxt->SetText(title);
    descripeTxt->SetText(descripe);
    costTxt->SetText(std::to_string(costValue));
    costImg->SetSprite(ClientExtensions::GetCurrencySprite(*ConfigManager::Instance()->GetItem(costItemId)));
    costImg->SetNativeSize();
    callBack = std::move(sureCallBack);
}

void ChangeNamePresenter::CloseChangeNamePanel() {
    GetObject()->SetActive(false);
    ifName->SetText("");
}

void ChangeNamePresenter::OnclikSure() {
    // Blanks alone would be a name that nobody sees.
    const std::string name(Engine::Trimmed(ifName->GetText()));
    if (const auto action = callBack) action(name); // which may show the panel anew
}

} // namespace Client::UI::Common
