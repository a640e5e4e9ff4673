/*
 * Draws a shop cell: picture, name, amount, price, material bar and the remaining time of honour
 * goods. ShowGood draws a whole good with its price, ShowItem one item without a price; both start
 * with SetSize, which also clears marks that only ShowPrice switches on. Cells are reused, so the
 * steps set visibility both ways instead of relying on the earlier state. isExtra is shared
 * between them: it has to be settled before ShowPicture, which reads it for the amount and its
 * colour.
 */
#include "ui/shop/goods/ShopAwardIconPresenter.h"

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemKinds.h"
#include "engine/core/Format.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/FXManager.h"
#include "foundation/util/Numbers.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"
#include "ui/shop/MaterialBar.h"
#include "ui/shop/ShopLooks.h"
#include "ui/shop/goods/AwardDisplayController.h"

using Engine::Vector2;
using Engine::Vector3;

namespace Client::UI::Shop {

namespace {

// Gives null for an unknown crew.
Ptr<Engine::Sprite> CrewPicture(std::int32_t crewId) {
    const Ptr<CrewPrototype> crew = ConfigManager::Instance()->GetCrew(crewId);
    return crew ? ClientUtil::GetSprite("LittleCrewIcon", crew->Icon) : nullptr;
}

Ptr<Engine::Sprite> PictureIn(const ShopAwardIconPresenter::Place& place, const Good& good,
                              const ItemPrototype& item) {
    // Outside the Special shop the picture is the good's, whatever item is shown. Inside it, crew
    // material shows its crew member, and a crew item gets the crew picture only in the layout
    // with one item above.
    if (place.shop != ShopType::Special) return PictureOf(good);
    if (const auto* files = dynamic_cast<const CrewMaterialPrototype*>(&item))
        return CrewPicture(files->CrewId());
    return place.isSpecial && item.IsCrew() ? CrewPicture(item.Id) : ClientUtil::GetItemProtSprite(item.Id);
}

float ScaleIn(const ShopAwardIconPresenter::Place& place, const ItemPrototype& item) {
    // Place's index defaults to 1, so a caller that leaves it out never gets the scales of the top
    // item. A crew item in the special layout is drawn at 1.8 on top and at 1.4 below.
    const bool isFirst = place.isSpecial && place.index == 0;
    if (item.IsCrew()) {
        if (place.isSpecial) return isFirst ? 1.8f : 1.4f;
        return place.shop == ShopType::Free ? 1.5f : 0.85f;
    }
    if (isFirst) return ClientExtensions::IsChest(item) ? 0.8f : 1.5f;
    return AwardDisplayController::GetItemScale(item, place.shop);
}

} // namespace

void ShopAwardIconPresenter::OnCreate() {
    // Started once and loops on its own; ShowPrice only switches the image's object on and off.
    Engine::Tweens::Alpha(
        freeGetImg, 0.2f,
        {.seconds = 1.5f, .ease = Engine::Ease::Linear, .loop = Engine::Loop::BackAndForth});
}

void ShopAwardIconPresenter::SetSize(const Vector2& size) {
    bgRectTran->SetSize(size);
    bgRect->SetSize(size);
    // The shop's tall cells, 785 high, get 1.3; those of 394 or 396 get 1.05.
    pictureTran->SetLocalScale(Vector3(size.y > 500 ? 1.3f : 1.05f));
    // ShowPrice turns these on again where needed. Without the reset, a cell reused for an item,
    // which has no price, would keep the mask or the gift effect.
    maskTran->SetActive(false);
    freeGetImg->GetObject()->SetActive(false);
    effectParent->SetActive(false);
}

void ShopAwardIconPresenter::ShowGood(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood, ShopType shop,
                                      const Vector2& size) {
    SetSize(size);
    ShowLabel(*extraTxt, *extraBgRect, good->AdditionalShow);
    isExtra = Own::Shops().CheckIsShowExtrAward(*good);
    extraObj->SetActive(isExtra);
    if (const Ptr<CoinGood> priced = good.As<CoinGood>()) ShowPrice(priced, pbGood);
    // The server's items take precedence over the configured ones. Without them the good needs at
    // least one configured item.
    const Pb::PlayerItem& item = pbGood && !pbGood->items().empty() ? pbGood->items(0) : good->Items.Get(0);
    ShowPicture(*good, item, {.shop = shop});
    gbImg->GetObject()->SetActive(shop != ShopType::Special);
    priceObj->SetActive(shop != ShopType::Special);
    ShowOwnedCount(item.id(), pbGood != nullptr);
    ShowMaterial(item);
    ShowHonorTime(shop, pbGood);
}

void ShopAwardIconPresenter::ShowItem(const Good& good, const Pb::PlayerItem& item, const Place& place,
                                      const Vector2& size) {
    SetSize(size);
    isExtra = false;
    gbImg->GetObject()->SetActive(false);
    priceObj->SetActive(false);
    ShowPicture(good, item, place);
    // Has to follow ShowPicture, which can switch the extra label on, and always switches the
    // name's background on or off by shop. The lines below hide that background for the same
    // reason.
    extraObj->SetActive(false);
    ShowOwnedCount(item.id(), true);
    ShowMaterial(item);
    itemNameBg->GetObject()->SetActive(false);
    honorBgObj->SetActive(false);
    honorObj->SetActive(false);
}

// Has to follow ShowGood, which makes these parts visible. The next fill of the cell decides on
// them anew.
void ShopAwardIconPresenter::HidePicture() {
    iconImg->GetObject()->SetActive(false);
    numTxt->GetObject()->SetActive(false);
    itemNameBg->GetObject()->SetActive(false);
}

void ShopAwardIconPresenter::ShowPicture(const Good& good, const Pb::PlayerItem& item, const Place& place) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<ItemPrototype> prototype = tables.GetItem(item.id());
    iconImg->GetObject()->SetActive(true);
    iconImg->SetSprite(PictureIn(place, good, *prototype));
    iconImg->SetNativeSize();
    iconImg->GetObject()->SetLocalScale(Vector3(ScaleIn(place, *prototype)));
    iconImg->GetRectangle().SetAnchoredPosition(prototype->IsCrewMaterial() ? Vector2(-5, 15)
                                                                            : Vector2(0, 5));

    // A good with more than one position fills a tall cell, which has its own background and a
    // light on it.
    const bool isLarge = good.Pos.size() > 1;
    const Ptr<Engine::Sprite> light = isLarge ? BackgroundOf(good, "_04") : nullptr;
    lightImg->SetSprite(light);
    lightImg->GetObject()->SetActive(light != nullptr);
    gbImg->SetSprite(BackgroundOf(good, isLarge || place.shop == ShopType::Honor ? "_03" : "_01"));

    itemNameBg->GetObject()->SetActive(place.shop != ShopType::Credit && place.shop != ShopType::Gold);
    // Crew items carry their name higher than others.
    itemNameBg->SetAnchoredPosition({0, prototype->IsCrew() ? 290 : 161});
    itemNameTxt->SetText(tables.GetLocalization(prototype->I18NName));
    const bool isGold = place.shop == ShopType::Gold;
    // In the Gold shop the discount label counts as an extra, but only for the colour: the amount
    // below is not raised.
    if (isGold && !good.DiscountIcon.empty()) {
        isExtra = true;
        extraObj->SetActive(true);
        ShowLabel(*extraTxt, *extraBgRect, good.DiscountIcon);
    }
    std::int32_t amount = item.value();
    // The extra is added to the amount, so 100 with 50 on top gives 150. The sum saturates instead
    // of overflowing. A good with isExtra set needs a first additional item here.
    if (amount > 1 && isExtra && !isGold) amount = SaturatingSum(amount, good.AdditionalItems.Get(0).value());
    numTxt->SetText(amount > 1 ? ClientUtil::SetTextColor(isExtra ? "fff600" : "ffffff", AmountText(amount))
                               : "");
}

void ShopAwardIconPresenter::ShowPrice(const Ptr<CoinGood>& good, const Ptr<Pb::PbGood>& pbGood) {
    const ItemList cost = Own::Shops().GetItemCost(*good, pbGood);
    const bool isFree = cost.empty();
    // The text for free goods doubles as the place for the sold-out words below.
    const PriceTag tag{*costObj, *newPriceImg, *newPriceTxt, *freeTxt->GetObject(), *freeTxt};
    tag.Show(cost);
    freeBg->SetSprite(freeSpArr.at(isFree ? 1 : 0));
    ShowFormerPrice(*oldPriceObj, *oldPriceImg, *oldPriceTxt, *good);

    // Without an offer from the server the good never counts as sold out.
    const bool isSoldOut = pbGood && !Own::Shops().CheckIsCanBuy(good);
    if (isSoldOut)
        tag.ShowWords(good->CanBuyTimes == 0 ? "L457-NoBuy" : isFree ? "L458-AllReadyGet" : "L546-HaveBuy");
    maskTran->SetActive(isSoldOut);
    // A free good that was already taken gets neither the pulsing image nor the effect.
    const bool isGift = isFree && !isSoldOut;
    freeGetImg->GetObject()->SetActive(isGift);
    effectParent->SetActive(isGift);
    if (isGift) PlayFreeEffect();
}

void ShopAwardIconPresenter::PlayFreeEffect() {
    // Created on first need and then replayed. If creation gives nothing, the cell goes without
    // the effect and the next gift tries again.
    if (!freeFx) freeFx = FXManager::Instance().CreateUIFX(freeEff, effectParent);
    if (freeFx) freeFx->Play();
}

void ShopAwardIconPresenter::ShowOwnedCount(std::int32_t itemId, bool isFromServer) {
    // Only these two items show the player's stock, and only when the good has no server offer.
    // ShowItem passes true and so always hides it.
    const bool isShown = !isFromServer && (itemId == ItemId::TokenDoublers || itemId == ItemId::Trumpet);
    titleObj->SetActive(isShown);
    if (!isShown) return;
    titleNumTxt->SetText(std::to_string(PlayerData::Instance().ItemEntities->GetItemCount(itemId)));
    // After the new text, as the number of digits can change its width.
    titleRect->RebuildLayout();
}

void ShopAwardIconPresenter::ShowMaterial(const Pb::PlayerItem& item) {
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    const bool isShown = prototype->IsTankMaterial() || prototype->IsCrewMaterial();
    chipObj->SetActive(isShown);
    // This also brings the amount back after HidePicture hid it for an earlier good.
    numTxt->GetObject()->SetActive(!isShown); // the bar has the amount beside it
    if (!isShown) return;
    chipImg->SetSprite(ClientUtil::GetItemMaterial(*prototype));
    chipAddNumTxt->SetText(Engine::Format("×{0}", item.value()));
    MaterialBar{*fillSld, *fillChipImg, *chipNumTxt, sldSpArr}.ShowItem(*prototype);
}

void ShopAwardIconPresenter::ShowHonorTime(ShopType shop, const Ptr<Pb::PbGood>& pbGood) {
    const bool isHonor = shop == ShopType::Honor;
    honorBgObj->SetActive(isHonor);
    honorObj->SetActive(isHonor);
    if (!isHonor) return;
    endTime = pbGood ? pbGood->end_at() : 0;
    // A reused cell may still have calls running; without this, two sets would update the text.
    CancelCalls("HonorTime");
    CallRepeatedly("HonorTime", 1, 1, [this] { OnHonorTime(); });
    // Shows the time at once. It has to come after the calls are set up, so that an end already
    // past cancels them right away.
    OnHonorTime();
}

void ShopAwardIconPresenter::OnHonorTime() {
    // An end of 0 stands for no offer: the text is left alone and the line below stops the calls,
    // as any server time has reached 0.
    if (endTime > 0) honorTimeTxt->SetText(ClientUtil::ShowRmainTime(endTime));
    if (OnlineManager::ServerNowTimestamp() >= endTime) CancelCalls("HonorTime");
}

} // namespace Client::UI::Shop
