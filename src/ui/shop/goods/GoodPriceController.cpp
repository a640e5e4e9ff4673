/*
 * Shows what a good costs now and what it cost before, for goods that are a CoinGood; for others
 * the tag is left untouched.
 */
#include "ui/shop/goods/GoodPriceController.h"

#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "ui/shop/ShopLooks.h"

namespace Client::UI::Shop {

void GoodPriceController::ShowCostData(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood) {
    const Ptr<CoinGood> priced = good.As<CoinGood>();
    if (!priced) return;
    const ItemList cost = PlayerData::Instance().ShopData->GetItemCost(*priced, pbGood);
    // An empty cost list means that the good is free, which picks the second sprite.
    freeBg->SetSprite(freeSpArr.at(cost.empty() ? 1 : 0));
    PriceTag{*itemCostObj, *costItemImg, *itemCostNumTxt, *moneyCostObj, *moneyCostNumTxt}.Show(cost);
    ShowFormerPrice(*oldItemCostObj, *oldItemCostImg, *oldItemCostTxt, *good);
}

} // namespace Client::UI::Shop
