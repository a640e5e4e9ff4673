/*
 * Copies the icon template for each reward and shows or hides the bundle's badge.
 */
#include "ui/shop/offers/PopUpShopGiftPresenter.h"

#include "data/config/ConfigManager.h"
#include "engine/templates/Template.h"

namespace Client::UI::PopUpBox {

Engine::Ref<ShopGiftIconController> PopUpShopGiftPresenter::AddIcon() {
    const Engine::Ref<Engine::Object> icon = Engine::Instantiate(iconObj, iconParent);
    // Makes the copy visible even where its template is switched off.
    icon->SetActive(true);
    return icon->Get<ShopGiftIconController>();
}

void PopUpShopGiftPresenter::ShowBadge(const std::string& key) {
    extraAwardObj->SetActive(!key.empty());
    // An empty key is never looked up; the text is cleared instead.
    awardNumTxt->SetText(key.empty() ? "" : ConfigManager::Instance()->GetLocalization(key));
}

} // namespace Client::UI::PopUpBox
