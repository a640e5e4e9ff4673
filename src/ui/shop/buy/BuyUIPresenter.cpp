/*
 * Fills the purchase panel from one offer: the texts and the picture come ready from the caller,
 * while the currency's picture is looked up by the price's id.
 */
#include "ui/shop/buy/BuyUIPresenter.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Buy {

void BuyUIPresenter::InitUI(const std::string& uiName, const Ptr<Engine::Sprite>& iconSp,
                            const std::string& iconName, const std::string& iconDes,
                            const Pb::PlayerItem& playerItem) {
    uiNameTxt->SetText(uiName);
    iconImg->SetSprite(iconSp);
    iconNameTxt->SetText(iconName);
    iconDesTxt->SetText(iconDes);
    moneyIcon->SetSprite(ClientUtil::GetCurrencySprite(playerItem.id()));
    // Has to follow SetSprite, as the size is taken from the sprite.
    moneyIcon->SetNativeSize();
    costTxt->SetText(std::to_string(playerItem.value()));
}

} // namespace Client::UI::Buy
