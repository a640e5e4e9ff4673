/*
 * Describes a chest, either alone or as part of a good that can be bought. Refresh takes the
 * arguments, ShowGood lists the good's items and selects its first chest, and OnItemClick moves
 * the selection and describes another chest. The selected id and cell are kept together for this.
 * OnBuy checks the purchase, leaves the menu and sends the request.
 */
#include "ui/shop/preview/BoxDescribeController.h"

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/CommonItemTipUi.h"

using Client::UI::Common::CommonItemTipUi;

namespace Client::UI::Shop {

void BoxDescribeController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    curSelectId = 0;
    Ptr<ItemPrototype> chest = args.at(0).As<Ptr<ItemPrototype>>();
    // One argument is a chest to look at; three are the chest, the server's offer and the good,
    // which also bring the buy button.
    const bool isGood = args.size() > 1;
    if (isGood) {
        pbGood = args.at(1).As<Ptr<Pb::PbGood>>();
        good = args.at(2).As<Ptr<Good>>();
        // The good's first chest replaces the one passed in, so the description matches the
        // selected cell. A good without a chest keeps the passed one.
        if (const Ptr<ItemPrototype> first = ShowGood()) chest = first;
    }
    Presenter().FlushUI(*chest);
    Presenter().SetBuyObjActive(isGood);
}

Ptr<ItemPrototype> BoxDescribeController::ShowGood() {
    const ItemList items = PlayerData::Instance().ShopData->GetDisPlayItems(pbGood, *good);
    Ptr<ItemPrototype> chest;
    for (const Pb::PlayerItem& item : items) {
        const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
        // Only the first chest counts, but each item must be known to the tables, as the prototype
        // is read without a check.
        if (!chest && ClientExtensions::IsChest(*prototype)) chest = prototype;
    }
    // Set before ShowItems, which gets the id to select. Without a chest it stays 0 from Refresh.
    if (chest) curSelectId = chest->Id;
    curSelectCtrl = DisPlayIconController::ShowItems(
        disPlayIcons, Presenter().iconParent(), items, curSelectId,
        [this](const Pb::PlayerItem& item, const DisPlayIconController::Cell& cell) {
            OnItemClick(item, cell);
        });
    Presenter().ShowCost(good, pbGood);
    return chest;
}

void BoxDescribeController::OnItemClick(const Pb::PlayerItem& item, const DisPlayIconController::Cell& cell) {
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    const bool isChest = ClientExtensions::IsChest(*prototype);
    // Chests, crew and items with a 3D view open no tip.
    if (isChest || prototype->IsCrew() || ClientUtil::ChckIs3DMode(item))
        CommonItemTipUi::RevertRecordPos();
    else
        CommonItemTipUi::ShowCommonItemTip(prototype, cell->GetObject()->Position(), 130);
    // Stands after the tip, so a second click on the selected item still opens it. The selection
    // goes by id: of two cells with the same item, a click on the other one doesn't move it.
    if (item.id() == curSelectId) return;
    curSelectId = item.id();
    if (isChest) Presenter().FlushUI(*prototype);
    // The old mark is removed before the new one is set, so one cell at most is marked. There may
    // be no old cell.
    if (curSelectCtrl) curSelectCtrl->SetSelectObjActive(false);
    cell->SetSelectObjActive(true);
    curSelectCtrl = cell;
}

void BoxDescribeController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command == "buy") OnBuy();
}

void BoxDescribeController::OnBuy() {
    // Null when the good has no coin price; the check below then stops the purchase.
    const Ptr<CoinGood> priced = good.As<CoinGood>();
    const ShopData& shops = *PlayerData::Instance().ShopData;
    if (!priced || !shops.CheckIsCanBuy(good)) return;
    const ItemList cost = shops.GetItemCost(*priced, pbGood);
    // An empty cost skips the check, so a free good passes. Otherwise the first entry of the cost
    // must be covered.
    if (!cost.empty() && !ClientUtil::CheckItemIsEnought(&cost.Get(0), true)) return;
    // The menu is left before the request goes out; the good and its cost are held in locals, so
    // the call below doesn't read this controller's fields.
    MainUIMenuManager::Instance().Back(true);
    ServiceUtil::BuyGoods(priced->GoodId, 1, cost);
}

} // namespace Client::UI::Shop
