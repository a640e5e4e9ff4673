/*
 * Shows the price of a good in the widgets shared by the previews. Only a CoinGood has one here;
 * for another good the widgets stay as they are.
 */
#include "ui/shop/preview/PreviewPresenter.h"

#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "ui/shop/ShopLooks.h"

namespace Client::UI::Shop {

void PreviewPresenter::ShowCost(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood) {
    const Ptr<CoinGood> priced = good.As<CoinGood>();
    if (!priced) return;
    const PriceTag tag{*costObj, *costImg, *costNumTxt, *moneyCostTxt->GetObject(), *moneyCostTxt};
    tag.Show(PlayerData::Instance().ShopData->GetItemCost(*priced, pbGood));
}

} // namespace Client::UI::Shop
