/*
 * Fills the widgets of one shop block and sends its taps on as commands. SetIconData does the
 * whole fill from the block and the kind of shop, taking the block's first good for the frame and
 * the price. What the server says of that good decides the countdown, the sold-out mask and the
 * button to look inside. A sale with an end starts a repeating call that reads endTime until the
 * server's clock reaches it.
 */
#include "ui/shop/goods/ShopIconPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/ui/Phrases.h"
#include "session/player/Own.h"
#include "session/player/shop/ShopData.h"
#include "session/service/OnlineManager.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/ShopLooks.h"

namespace Client::UI::Shop {

namespace {

// What the server says of the block's first good.
Ptr<Pb::PbGood> FirstOffer(const ShopStructData& block) {
    // Null for a block that isn't dynamic or has no server data, so callers have to test it. Entry
    // 0 is read together with goods.at(0).
    return block.IsDynamic && !block.pbGoods.empty() ? block.pbGoods[0] : nullptr;
}

} // namespace

void ShopIconPresenter::OnCreate() { iconHight = bgRectTran->Height(); }

void ShopIconPresenter::SetIconSize(const Engine::Vector2& size) {
    // The height may be asked for before OnCreate has stored it; a 0 here would flatten the block.
    if (iconHight == 0) iconHight = bgRectTran->Height();
    bgRectTran->SetSize({size.x, iconHight});
}

void ShopIconPresenter::SetIconData(const Ptr<ShopStructData>& block, ShopType shop) {
    const Good& good = *block->goods.at(0);
    const bool isSpecial = shop == ShopType::Special, isCode = shop == ShopType::CDK;
    ShowFrame(good, isSpecial);
    cdkObj->SetActive(isCode);
    iconNameTxt->SetText(
        ConfigManager::Instance()->GetLocalization(isSpecial ? good.I18NName : block->shopProt->I18NName));
    // These three start hidden because ShowTitleTime is skipped for a code block and returns early
    // when there is no end time.
    timeObj->SetActive(false);
    newObj->SetActive(false);
    freeObj->SetActive(false);
    if (!isCode) ShowTitleTime(*block, shop);
    ShowCostData(*block, isSpecial);
    ShowBoxDisPlayBtn(*block);
}

void ShopIconPresenter::ShowFrame(const Good& good, bool isSpecial) {
    lightBgObj->SetActive(isSpecial);
    bgImg->GetObject()->SetActive(isSpecial);
    bgImg->SetSprite(BackgroundOf(good, "_03"));
    const Ptr<Engine::Sprite> light = BackgroundOf(good, "_04");
    lightImg->SetSprite(light);
    // Not every good has a light picture, and without one the image is switched off.
    lightImg->GetObject()->SetActive(light != nullptr);
    iconBgImg->SetEnabled(!isSpecial);
}

void ShopIconPresenter::ShowTitleTime(const ShopStructData& block, ShopType shop) {
    const bool isFree = Own::Shops().CheckShopIsFree(block);
    const Ptr<Pb::PbGood> offer = FirstOffer(block);
    freeObj->SetActive(isFree);
    // The free mark wins over the new mark, so the two don't show together.
    newObj->SetActive(!isFree && offer && shop == ShopType::Special &&
                      Own::Shops().CheckGoodIsNew(*offer, *block.goods.at(0)));

    // Comes before the early return, so that a block without an end doesn't keep the countdown of
    // the block shown before it.
    CancelCalls("TitleTime");
    endTime = offer && (shop == ShopType::Special || shop == ShopType::Free) ? offer->end_at() : 0;
    if (endTime < 1) return;
    timeObj->SetActive(true);
    timeTxt->SetText(ClientUtil::ShowRmainTime(endTime));
    // Rebuilt after the text is set, so that the layouts measure the new text.
    timeBgRect->RebuildLayout();
    topInfoRect->RebuildLayout();
    CallRepeatedly("TitleTime", 1, 1, [this] { OnTitleTime(); });
}

void ShopIconPresenter::OnTitleTime() {
    // With endTime 1000, the text is still renewed at 999; at 1000 the call stops itself and hides
    // the time and the new mark.
    if (OnlineManager::ServerNowTimestamp() < endTime) {
        timeTxt->SetText(ClientUtil::ShowRmainTime(endTime));
        return;
    }
    CancelCalls("TitleTime");
    timeObj->SetActive(false);
    newObj->SetActive(false);
}

void ShopIconPresenter::ShowCostData(const ShopStructData& block, bool isSpecial) {
    const Ptr<CoinGood> good = block.goods.at(0).As<CoinGood>();
    bottonBgImg->GetObject()->SetActive(isSpecial);
    costObj->SetActive(isSpecial);
    limitBuyObj->SetActive(false);
    maskObj->SetActive(false);
    overflowObj->SetActive(isSpecial && good && !good->DiscountIcon.empty());
    // The cast gives null for a good that isn't a CoinGood, which has no price to show here.
    if (!isSpecial || !good) return;
    if (!good->DiscountIcon.empty()) ShowLabel(*overflowTxt, *overflowBgRect, good->DiscountIcon);

    const Ptr<Pb::PbGood> offer = FirstOffer(block);
    const PriceTag tag{*itemCostObj, *costItemImg, *itemCostNumTxt, *moneyCostObj, *moneyCostNumTxt};
    tag.Show(Own::Shops().GetItemCost(*good, offer));
    ShowFormerPrice(*oldItemCostObj, *oldItemCostImg, *oldItemCostTxt, *good);

    maskObj->SetSiblingIndex(maskObj->Parent()->ChildCount() - 1);
    // Without server data a good isn't treated as sold out. The words go in after tag.Show, since
    // they take the place of the price it has just set.
    if (!offer || Own::Shops().CheckIsCanBuy(good)) return;
    maskObj->SetActive(true);
    tag.ShowWords("L546-HaveBuy");
}

void ShopIconPresenter::ShowBoxDisPlayBtn(const ShopStructData& block) {
    disPlayObj->SetActive(false);
    const Ptr<Pb::PbGood> offer = FirstOffer(block);
    const Ptr<CoinGood> good = block.goods.at(0).As<CoinGood>();
    if (!offer || !good) return;
    const ItemList items = Own::Shops().GetDisPlayItems(offer, *good);
    // One chest alone gets no button, but a chest and some coins do: it takes two items, at least
    // one of them a chest or shown in 3D. Items missing from the tables don't count towards that
    // one.
    disPlayObj->SetActive(items.size() > 1 && std::ranges::any_of(items, [](const Pb::PlayerItem& item) {
                              const Ptr<ItemPrototype> shown = ConfigManager::Instance()->GetItem(item.id());
                              return shown &&
                                     (ClientExtensions::IsChest(*shown) || ClientUtil::ChckIs3DMode(item));
                          }));
}

void ShopIconPresenter::OnBoxDisPlayClick() {
    if (!disPlayObj->IsActive()) return;
    // Only hides the mark in this view; the next fill asks CheckGoodIsNew again.
    HideNewMark();
    Send("display");
}

// An empty field is answered here with a tip and sends nothing; other text travels as the argument
// of the command.
void ShopIconPresenter::OnGetGiftClick() {
    if (iptField->GetText().empty())
        TipsUIController::ShowTips(Engine::Phrases::Get("L530-WriteCDK"));
    else
        Send("getgift", iptField->GetText());
}

} // namespace Client::UI::Shop
