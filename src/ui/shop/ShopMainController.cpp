/*
 * Builds the strip of shops from the server's offers and the configured shops, and starts
 * purchases from it. Refresh and changed tables lead to AskForOffers; the strip is then rebuilt in
 * GetShopInfoSuccess, either on a notification or at once if no shop needs the server. The rebuild
 * filters the blocks, fills the icons, then hands tabs and positions to the presenter, in that
 * order, because each step uses what the one before has left. A click on an icon either buys
 * directly or goes through the confirm dialog, which calls back with the count.
 */
#include "ui/shop/ShopMainController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "session/player/Own.h"
#include "session/player/shop/ShopData.h"
#include "session/service/ServiceUtil.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/ConfirmBuyController.h"

namespace Client::UI::Shop {

namespace {

const ShopConfig& Shelves() { return *ConfigManager::Instance()->ShopConfigMgr; }

} // namespace

void ShopMainController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    // Both notifications only redraw from the model. Changed tables ask again, because they can
    // change which shops are open or dynamic.
    events.AddObserver(this, "GetShopInfoSuccess", &ShopMainController::GetShopInfoSuccess);
    events.AddObserver(this, "FlushShopUI", &ShopMainController::GetShopInfoSuccess);
    events.AddObserver(this, "TablesChanged", &ShopMainController::AskForOffers);
}

// The player may have looked into a good, which then isn't new any more.
void ShopMainController::Show() {
    MenuBaseController::Show();
    Presenter().ShowMarks();
}

void ShopMainController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    // 0 means that there is no good to scroll to.
    shopGoodId = args.empty() ? 0 : ClientExtensions::ToInt32(args[0]);
    // Must come before the offers arrive: it resets the place that IsElsewhere compares with.
    // Otherwise a tab tapped in an earlier visit would cancel the jump to the good.
    Presenter().ScrollToStart();
    AskForOffers();
}

void ShopMainController::AskForOffers() {
    const std::vector<std::int32_t> ids = GetSendServiceIds();
    if (!ids.empty()) return ServiceUtil::GetShopInfo(ids);
    Own::Shops().SetPBShops(nullptr); // a patch may have closed all shops with changing offers
    GetShopInfoSuccess();
}

std::vector<std::int32_t> ShopMainController::GetSendServiceIds() {
    std::vector<std::int32_t> ids;
    for (const Ptr<ShopPrototype>& shop : Shelves().Shops)
        if (!shop->Closed && shop->IsDynamic) ids.push_back(shop->Id);
    return ids;
}

void ShopMainController::GetShopInfoSuccess() {
    // Once the player has moved the strip himself, the wanted good is forgotten, so that later
    // rebuilds don't pull him back to it.
    if (Presenter().IsElsewhere()) shopGoodId = 0;
    const RecordList<ShopStructData> blocks = GetShopAllStructData();
    CreateShopIcon(blocks);
    // The tabs go first, since placing the blocks also selects the tab for the current position
    // and needs the new tabs for that.
    Presenter().CalculateBtnSizePos(GetOpenShopNavigation(blocks));
    Presenter().CalculateIconLeftPosition(PosList, blocks, shopIconList);
    if (shopGoodId > 0 && !blocks.empty()) Presenter().SetScrollRectProcess(IndexOfGood(blocks));
}

// --- what is shown

RecordList<ShopStructData> ShopMainController::GetShopAllStructData() {
    // The server's shops stay in front in the order they came; the configured ones follow, sorted
    // by Order among themselves, with equal ones in table order.
    RecordList<ShopStructData> blocks = RemoveNoBuyTimesShop(Own::Shops().PbShopList());
    RecordList<ShopPrototype> configured;
    for (const Ptr<ShopPrototype>& shop : Shelves().Shops)
        if (!shop->Closed && !shop->IsDynamic) configured.push_back(shop);
    std::ranges::stable_sort(configured, {}, [](const auto& shop) { return shop->Order; });
    for (const Ptr<ShopStructData>& block : Own::Shops().ConstructionPbShopData(configured))
        blocks.push_back(block);
    // A block gets its look from its first good, so it needs one.
    std::erase_if(blocks, [](const auto& block) { return block->goods.empty(); });
    return blocks;
}

// Drops what the player can't buy any more. A Special shop stands or falls with its first good, an
// Honor shop loses single goods, and other shops pass unchanged. The blocks aren't copied, so
// goods erased here are also gone from the blocks passed in.
RecordList<ShopStructData>
ShopMainController::RemoveNoBuyTimesShop(const RecordList<ShopStructData>& blocks) {
    RecordList<ShopStructData> left;
    for (const Ptr<ShopStructData>& block : blocks) {
        const auto shop = static_cast<ShopType>(block->shopId);
        if (shop == ShopType::Special) {
            if (Own::Shops().CheckIsOwnBuyTimes(*block->goods.at(0))) left.push_back(block);
            continue;
        }
        // Runs from the back, so that erasing a good doesn't shift those still to be checked: with
        // three goods, i is 2, 1, 0. For shops other than Honor the loop ends before its first
        // pass.
        for (std::size_t i = block->goods.size(); shop == ShopType::Honor && i-- > 0;) {
            if (Own::Shops().CheckIsOwnBuyTimes(*block->goods[i])) continue;
            const auto place = static_cast<std::ptrdiff_t>(i);
            block->goods.erase(block->goods.begin() + place);
            // Goods and pbGoods belong together by index, so both must lose the same place.
            block->pbGoods.erase(block->pbGoods.begin() + place);
        }
        left.push_back(block);
    }
    return left;
}

RecordList<ShopNavigationPrototype>
ShopMainController::GetOpenShopNavigation(const RecordList<ShopStructData>& blocks) {
    // A tab is only kept if at least one block belongs to it, so it has somewhere to lead.
    RecordList<ShopNavigationPrototype> tabs;
    for (const Ptr<ShopNavigationPrototype>& tab : Shelves().ShopNavigation)
        if (std::ranges::any_of(blocks, [&](const auto& block) {
                return std::ranges::find(tab->Shops, block->shopId) != tab->Shops.end();
            }))
            tabs.push_back(tab);
    std::ranges::stable_sort(tabs, {}, [](const auto& tab) { return tab->Order; });
    return tabs;
}

// Icons are reused between rebuilds: missing ones are created, surplus ones are hidden. The icon
// list can therefore be longer than the blocks, while PosList has exactly one entry for each
// block.
void ShopMainController::CreateShopIcon(const RecordList<ShopStructData>& blocks) {
    PosList.clear();
    float end = 0;
    for (std::size_t i = 0; i < blocks.size(); ++i) {
        if (i == shopIconList.size())
            shopIconList.push_back(
                ClientUtil::Create("UI/Shop/ShopIcon", Presenter().IconParent())->Get<ShopIconController>());
        ShopIconController& icon = *shopIconList[i];
        // Reading the first good relies on blocks without goods having been removed before.
        icon.GetObject()->SetName(std::to_string(blocks[i]->goods[0]->GoodId));
        icon.GetObject()->SetActive(true);
        icon.SetShopIconData(
            blocks[i], [this](const auto& good, const auto& pbGood) { OnShopIconClick(good, pbGood); },
            [this](const auto& block) { OnDynamicIconClick(block); });
        // The ends add up: blocks 300 and 200 wide with a space of 40 give 340 and 580.
        end += icon.GetItemSize(blocks[i]).x + Presenter().InvertSize();
        PosList.push_back(end);
    }
    for (std::size_t i = blocks.size(); i < shopIconList.size(); ++i)
        shopIconList[i]->GetObject()->SetActive(false);
}

// A good that isn't on offer gives 0, so the strip goes to the first block.
std::int32_t ShopMainController::IndexOfGood(const RecordList<ShopStructData>& blocks) const {
    const auto found = std::ranges::find_if(blocks, [this](const auto& block) {
        return std::ranges::any_of(block->goods,
                                   [this](const auto& good) { return good->GoodId == shopGoodId; });
    });
    return found == blocks.end() ? 0 : static_cast<std::int32_t>(found - blocks.begin());
}

// --- purchases

void ShopMainController::OnShopIconClick(const Ptr<Good>& good, const Ptr<Pb::PbGood>& pbGood) {
    const Ptr<CoinGood> priced = good.As<CoinGood>();
    if (!priced || !Own::Shops().CheckIsCanBuy(good)) return;
    // Without a cost there is nothing to confirm, so one piece is bought at once.
    if (Own::Shops().GetItemCost(*priced, pbGood).empty())
        ServiceUtil::BuyGoods(good->GoodId, 1, {});
    else
        ConfirmBuyController::ShowConfirmBuyUI(good, pbGood,
                                               [this, pbGood](const auto& bought, std::int32_t count) {
                                                   // The offer is captured by value, because the dialog
                                                   // answers after this method has returned.
                                                   OnGoodBuyClick(bought, count, pbGood);
                                               });
    Presenter().ShowMarks(); // a good that he has seen isn't new any more
}

void ShopMainController::OnDynamicIconClick(const Ptr<ShopStructData>& block) {
    // A click on the whole block stands for its first good and the offer at the same index.
    OnShopIconClick(block->goods.at(0), block->pbGoods.at(0));
}

void ShopMainController::OnGoodBuyClick(const Ptr<Good>& good, std::int32_t count,
                                        const Ptr<Pb::PbGood>& pbGood) {
    const Ptr<CoinGood> priced = good.As<CoinGood>();
    if (!priced) return;
    // Only checks whether one piece can be paid: the server decides about the rest.
    const ItemList& price = priced->GetPrice();
    // GetPrice decides whether the player can go on, and an empty price passes. The cost sent
    // along comes from GetItemCost, which also takes the server's offer into account.
    if (price.empty() || ClientUtil::CheckItemIsEnought(&price.Get(0), true))
        ServiceUtil::BuyGoods(good->GoodId, count, Own::Shops().GetItemCost(*priced, pbGood));
}

} // namespace Client::UI::Shop
