/*
 * Fills one icon of an offer, either from a good with its price or from a bare item. Both
 * FlushIconData overloads set the picture first and then call SetIconData for the parts they
 * share. The overload for goods afterwards replaces the amount and adds the label and the cost.
 */
#include "ui/shop/offers/PopUpShopIconController.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "foundation/util/Numbers.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/ShopLooks.h"

using Engine::Format;
using Engine::Ref;

namespace Client::UI::PopUpBox {

Ref<PopUpShopIconController> PopUpShopIconController::CreatePopUpShopIcon(const Ref<Engine::Object>& parent) {
    return ClientUtil::Create("UI/PopUpBox/PopUpShopIcon", parent)->Get<PopUpShopIconController>();
}

void PopUpShopIconController::FlushIconData(const Good& good, std::int32_t index) {
    ShopData& shops = *PlayerData::Instance().ShopData;
    // The server may give another amount than the tables.
    const Ptr<Pb::PbGood> offer = shops.GetPbGoodByShopId(good.GoodId);
    // The server's first item wins over the table's. Without an offer, or with an empty one, the
    // good itself must hold an item.
    const Pb::PlayerItem& item = offer && !offer->items().empty() ? offer->items(0) : good.Items.Get(0);
    const bool isExtra = shops.CheckIsShowExtrAward(good);

    itemNameBgObj->SetActive(false);
    costObj->SetActive(true);
    // Must come before SetIconData, which sizes the image by the sprite it has then.
    itemIconImg->SetSprite(Shop::PictureOf(good));
    SetIconData(item, isExtra, index);
    Shop::ShowLabel(*extraAwardTxt, *extraAwardRect, good.AdditionalShow);
    // Replaces the plain amount from SetIconData, so it has to follow that call. An item of 100
    // with an extra 20 shows ×120, in the highlight colour.
    const std::int32_t amount =
        SaturatingSum(item.value(), isExtra ? good.AdditionalItems.Get(0).value() : 0);
    awardNumTxt->SetText(ClientUtil::SetTextColor(isExtra ? "FFDA10" : "ffffff", Format("×{0}", amount)));
    // Only a CoinGood carries a price; for another kind of good the price views aren't touched.
    if (const auto* const priced = dynamic_cast<const CoinGood*>(&good)) SetItemCost(*priced, offer);
}

void PopUpShopIconController::FlushIconData(const Pb::PlayerItem& item, std::int32_t index) {
    itemIconImg->SetSprite(ClientUtil::GetItemProtSprite(item.id()));
    SetIconData(item, false, index);
    // The reverse of the overload for goods: the name gets its background, and the cost is hidden.
    itemNameBgObj->SetActive(true);
    costObj->SetActive(false);
}

void PopUpShopIconController::SetIconData(const Pb::PlayerItem& item, bool isExtra, std::int32_t index) {
    const auto place = static_cast<std::size_t>(index);
    // The background goes by place, not by the item's quality. A place beyond the list clears the
    // sprite.
    qualityImg->SetSprite(place < bgSpArr.size() ? bgSpArr[place] : nullptr);
    qualityImg->SetNativeSize();
    itemIconImg->SetNativeSize();
    itemIconImg->GetObject()->SetLocalScale(Engine::Vector3(ClientUtil::GetItemProtScale(item.id())));
    awardNumTxt->SetText(Format("×{0}", item.value()));
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    // An item that the tables don't know gets an empty name.
    itemNameTxt->SetText(prototype ? ConfigManager::Instance()->GetLocalization(prototype->I18NName) : "");
    // Decides whether the chip is active, which the next step reads, so the two can't be swapped.
    TankChipIcon->ShowFor(item);
    // The chip shows the amount, too.
    awardNumTxt->GetObject()->SetActive(!TankChipIcon->GetObject()->IsActive());
    extraAwardObj->SetActive(isExtra);
}

void PopUpShopIconController::SetItemCost(const CoinGood& good, const Ptr<Pb::PbGood>& offer) {
    Shop::PriceTag{*priceObj, *itemCostImg, *itemCostTxt, *freeTxt->GetObject(), *freeTxt}.Show(
        PlayerData::Instance().ShopData->GetItemCost(good, offer));
}

} // namespace Client::UI::PopUpBox
