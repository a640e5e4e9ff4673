/*
 * Shows one reward of a gift, with frame, amount and picture, and opens its tip on a click. The
 * static ItemsOf prepares the list that the gift controllers walk through, calling FlushGiftIcon
 * for each entry.
 */
#include "ui/shop/offers/ShopGiftIconController.h"

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"
#include "ui/items/CommonItemTipUi.h"
#include "ui/shop/offers/ByQuality.h"

namespace Client::UI::PopUpBox {

// Keeps the order of the goods and merges nothing: an item that two goods give appears twice.
std::vector<Pb::PlayerItem> ShopGiftIconController::ItemsOf(const RecordList<Good>& goods) {
    const ShopData& shops = *PlayerData::Instance().ShopData;
    std::vector<Pb::PlayerItem> items;
    for (const Ptr<Good>& good : goods)
        for (const Pb::PlayerItem& one : shops.GetDisPlayItems(shops.GetPbGoodByShopId(good->GoodId), *good))
            items.push_back(one);
    return items;
}

void ShopGiftIconController::FlushGiftIcon(const Pb::PlayerItem& reward, std::int32_t) {
    item = ConfigManager::Instance()->GetItem(reward.id());
    // An unknown item hides the icon, and the remaining views stay as they were.
    if (!item) return GetObject()->SetActive(false);
    frameImg->SetSprite(ByQuality(frameArr, item->Quality));
    frameImg->SetNativeSize();
    numTxt->SetText(AmountText(reward.value()));
    const Ptr<Engine::Sprite> picture = ClientUtil::GetItemProtSprite(item->Id);
    // Tank pictures are fitted to a size of 300; other pictures use the default of SetImageScale.
    if (item->IsTank())
        imageScale->SetImageScale(picture, Engine::Vector2(300));
    else
        imageScale->SetImageScale(picture);
    ShowMaterialChip(*chipImg, item.Get());
}

void ShopGiftIconController::OnItemClick() {
    // Uses the prototype that FlushGiftIcon stored, so the icon must be filled before it can be
    // clicked.
    Common::CommonItemTipUi::ShowCommonItemTip(item, GetObject()->Position(), 0);
}

} // namespace Client::UI::PopUpBox
