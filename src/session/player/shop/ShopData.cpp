/*
 * Joins the server's current offers with the goods of the tables and answers whether a good can be
 * bought, what it costs, what it contains and which red dot a shop gets. SetPBShops rebuilds
 * pbShops from the server's message, and shopBuyInfos holds one purchase record per good. Nearly
 * every answer goes through GetGoodbuyTimes, which counts purchases of the current sale period
 * only. Some checks also write: those for extra awards and free goods reset outdated counts, and
 * the one for new goods clears marks in the preferences.
 */
#include "session/player/shop/ShopData.h"

#include <algorithm>
#include <iterator>

#include "data/config/ConfigManager.h"
#include "data/records/chests/ChestPrototypes.h"
#include "data/records/items/ItemKinds.h"
#include "engine/core/EngineLog.h"
#include "foundation/prefs/PreferenceKey.h"
#include "foundation/prefs/PreferenceManager.h"
#include "foundation/util/Numbers.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/service/OnlineManager.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/preview/ShopChestDisPlayController.h"

using Client::UI::MainTabMenu;
using Client::UI::MainUIMenuManager;

namespace {

// A good is new from 12 hours after its sale began.
constexpr std::int64_t kNewAfter = 43'200'999;

ShopConfig& Shops() { return *ConfigManager::Instance()->ShopConfigMgr; }

bool IsShop(const ShopStructData& block, ShopType type) {
    return block.shopId == static_cast<std::int32_t>(type);
}

// An item is known if the tables have it and also what it stands on: the tank for a tank, the crew
// member for crew material. The cast comes before the null check, which is fine because
// dynamic_cast of a null pointer gives null.
bool IsKnown(const Pb::PlayerItem& item) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<ItemPrototype> known = tables.TryGetItem(item.id());
    const auto* files = dynamic_cast<const CrewMaterialPrototype*>(known.Get());
    return known && (!known->IsTank() || tables.GetTank(known->Id)) &&
           (!files || tables.GetCrew(files->CrewId()));
}

bool IsChest(const Pb::PlayerItem& item) {
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    return prototype && ClientExtensions::IsChest(*prototype);
}

} // namespace

// --- what the server tells

void ShopData::SetLoginShopData(const Ptr<Pb::PlayerShopData>& data) {
    // Without data the old offers and records stay, whereas SetPBShops empties the offers when it
    // gets null.
    if (!data) return;
    SetPBShops({data, data->mutable_shop_infos()});
    shopBuyInfos = PartsOf(data, data->mutable_buy_infos());
}

void ShopData::SetPBShops(const Ptr<Pb::ShopInfos>& infos) {
    pbShops.clear();
    if (!infos) return;
    for (Pb::PbShopGoods& shop : *infos->mutable_shops())
        if (!shop.goods().empty()) AddBlock(infos, shop);
}

// A special shop gets one block for each good, any other shop one block for all its goods: three
// goods make three blocks or one. A shop the tables don't know is left out.
void ShopData::AddBlock(const Ptr<Pb::ShopInfos>& infos, Pb::PbShopGoods& shop) {
    const Ptr<ShopPrototype> prototype = Shops().GetShop(shop.shop_id());
    if (!prototype) return;
    const auto newBlock = [&] {
        const auto block = MakePtr<ShopStructData>();
        block->shopId = shop.shop_id();
        block->shopProt = prototype;
        block->IsDynamic = true;
        return block;
    };

    const bool isSpecial = shop.shop_id() == static_cast<std::int32_t>(ShopType::Special);
    const bool isHonor = shop.shop_id() == static_cast<std::int32_t>(ShopType::Honor);
    const bool hasHonor = isHonor && PlayerData::Instance().ItemEntities->IsHasItem(ItemId::HonorPoint);
    // For a special shop the block is made inside the loop, once a good has passed the checks, so
    // no empty block arises there.
    Ptr<ShopStructData> block = isSpecial ? nullptr : newBlock();
    for (Pb::PbGood& pbGood : *shop.mutable_goods()) {
        const Ptr<Good> good = Shops().GetGood(pbGood.good_id());
        // One unknown item drops the whole good, with a log entry, and the rest of the shop is
        // still built.
        if (!good || !CheckIsKnown({infos, &pbGood}, *good)) {
            Engine::EngineLog::Error("商城数据错误：{0}", pbGood.good_id());
            continue;
        }
        // Honour goods appear only for a player who has honour points, and only while he may still
        // buy them.
        if (isHonor && !(hasHonor && CheckIsOwnBuyTimes(*good))) continue;
        if (isSpecial) block = newBlock();
        // The two lists grow together, so pbGoods[i] is the offer of goods[i]. CheckShopState and
        // the lookup by good id rely on this pairing, so never add to one without the other.
        block->pbGoods.emplace_back(infos, &pbGood);
        block->goods.push_back(good);
        if (isSpecial) pbShops.push_back(block);
    }
    // Added even if all its goods were dropped, so CheckShopIsOpenByType still finds the shop
    // while CheckShopTypeIsCanBuy says no.
    if (!isSpecial) pbShops.push_back(block);
}

// Stops at the first offer that has ended and leaves the answer to renewal, which is given that
// end time. An end of 0 means that the offer has none.
bool ShopData::TakeRenewal() {
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    for (const Ptr<ShopStructData>& block : pbShops)
        for (const Ptr<Pb::PbGood>& offer : block->pbGoods)
            if (offer->end_at() > 0 && offer->end_at() <= now) return renewal.Take(offer->end_at());
    return false;
}

// --- purchases

Ptr<Pb::GoodBuyInfo> ShopData::GetGoodBuyInfo(std::int32_t goodId) const {
    return FindRecord(shopBuyInfos, [&](const auto& info) { return info->good_id() == goodId; });
}

// Looks for a good's id, not a shop's, in spite of the name. Null means that the server doesn't
// offer the good now.
Ptr<Pb::PbGood> ShopData::GetPbGoodByShopId(std::int32_t goodId) const {
    for (const Ptr<ShopStructData>& block : pbShops)
        for (std::size_t i = 0; block->IsDynamic && i < block->goods.size(); ++i)
            if (block->goods[i]->GoodId == goodId && i < block->pbGoods.size()) return block->pbGoods[i];
    return nullptr;
}

// The start of the sale that purchases are counted in. An offer of the server goes first;
// otherwise the tables work it out from the account's creation and the time now. An unknown good
// gives 0, so any dated purchase counts.
std::int64_t ShopData::PeriodStart(std::int32_t goodId) const {
    if (const Ptr<Pb::PbGood> pbGood = GetPbGoodByShopId(goodId)) return pbGood->begin_at();
    const Ptr<Good> good = Shops().GetGood(goodId);
    return good ? good->GetCurrentBeginAt(PlayerData::Instance().Data->created_at(),
                                          OnlineManager::ServerNowTimestamp())
                : 0;
}

std::int32_t ShopData::GetGoodbuyTimes(std::int32_t goodId) const {
    const Ptr<Pb::GoodBuyInfo> info = GetGoodBuyInfo(goodId);
    // Purchases from before the period count as none, without changing the record. With a start at
    // 1000 and 3 purchases, a latest one at 900 gives 0 and one at 1200 gives 3.
    return info && info->latest_buy_at() > PeriodStart(goodId) ? info->buy_times() : 0;
}

void ShopData::SetGoodBuyInfo(std::int32_t goodId) {
    // Must be read before the time of the latest purchase is set. After 3 purchases in an earlier
    // period this gives 0, and the new count is 1. Read later, the old purchases would seem to be
    // of this period and the count would be 4.
    const std::int32_t times = GetGoodbuyTimes(goodId);
    Ptr<Pb::GoodBuyInfo> info = GetGoodBuyInfo(goodId);
    if (!info) {
        info = MakePtr<Pb::GoodBuyInfo>();
        info->set_good_id(goodId);
        shopBuyInfos.push_back(info);
    }
    info->set_latest_buy_at(OnlineManager::ServerNowTimestamp());
    info->set_total_buy_times(SaturatingSum(info->total_buy_times(), 1));
    info->set_buy_times(SaturatingSum(times, 1));
}

// Clears the count for the period; the total and the time of the latest purchase stay.
void ShopData::ReSetGoodBuyTimes(std::int32_t goodId) {
    if (const Ptr<Pb::GoodBuyInfo> info = GetGoodBuyInfo(goodId)) info->set_buy_times(0);
}

bool ShopData::CheckIsOwnBuyTimes(const Good& good) const {
    // A negative limit means that there is none. With a limit of 2, the good can be bought after
    // one purchase but not after two.
    return good.CanBuyTimes < 0 || GetGoodbuyTimes(good.GoodId) < good.CanBuyTimes;
}

// A null good passes, so callers without a table record aren't held back.
bool ShopData::CheckIsCanBuy(const Ptr<Good>& good) const { return !good || CheckIsOwnBuyTimes(*good); }

// Goods of fixed shops, or of shops the tables don't know, are always on offer. For a dynamic shop
// the server must have the good in its current offers.
bool ShopData::CheckIsOffered(const Good& good) const {
    const Ptr<ShopPrototype>* const shop = Shops().ShopDict.Find(good.ShopId);
    return !shop || !(*shop)->IsDynamic || GetPbGoodByShopId(good.GoodId);
}

// --- price and content

ItemList ShopData::GetItemCost(const CoinGood& coinGood, const Ptr<Pb::PbGood>& pbGood) const {
    const ItemList& price = coinGood.GetPrice();
    // The early return also keeps price.Get(0) below from being asked of an empty list.
    if (!pbGood || price.empty()) return price;

    // For a material without an amount in the tables, the server sets the amount, and the price is per piece.
    const auto isOpenAmount = [](const Pb::PlayerItem& item) {
        const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->TryGetItem(item.id());
        return item.value() == 0 && prototype && (prototype->IsTankMaterial() || prototype->IsCrewMaterial());
    };
    const auto material = std::ranges::find_if(coinGood.Items, isOpenAmount);
    if (material == coinGood.Items.end()) return price;
    const auto offered = std::ranges::find_if(
        pbGood->items(), [&](const Pb::PlayerItem& item) { return item.id() == material->id(); });
    if (offered == pbGood->items().end()) return price;

    const Pb::PlayerItem& unit = price.Get(0);
    // The first item of the price is the one charged per piece. The others are copied as they are,
    // and the total for the first is added at the end: 5 per piece with 200 pieces offered gives
    // 1000.
    ItemList cost;
    for (const Pb::PlayerItem& item : price)
        if (item.id() != unit.id()) *cost.Add() = item;
    Pb::PlayerItem& total = *cost.Add();
    total.set_id(unit.id());
    // Multiplied in 64 bits, since an amount times a price can exceed 32 bits.
    total.set_value(SaturatingSum(0, std::int64_t{unit.value()} * offered->value()));
    return cost;
}

ItemList ShopData::GetDisPlayItems(const Ptr<Pb::PbGood>& pbGood, const Good& good) const {
    ItemList shown;
    // The server's items replace those of the tables entirely, they aren't merged. A fixed chest
    // is shown as its contents.
    for (const Pb::PlayerItem& item : pbGood ? pbGood->items() : good.Items) {
        const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->TryGetItem(item.id());
        if (const auto chest = prototype.As<FixedChestPrototype>())
            shown.MergeFrom(chest->Open());
        else
            *shown.Add() = item;
    }
    return shown;
}

bool ShopData::CheckIsKnown(const Ptr<Pb::PbGood>& pbGood, const Good& good) const {
    const ItemList items = GetDisPlayItems(pbGood, good);
    // The check for an empty list is needed because all_of is true for one, and a good without
    // content must not be shown.
    return !items.empty() && std::ranges::all_of(items, IsKnown);
}

bool ShopData::IsOutput3DMode(const ItemList& items) const {
    return std::ranges::any_of(items, &Client::ClientUtil::ChckIs3DMode);
}

bool ShopData::ShowChestItem(const ItemList& items) const {
    return items.size() > 1 && std::ranges::any_of(items, IsChest);
}

// The good must not be null even if there is an offer. The 3D view is tried first and is the one
// that gets onBuy. Otherwise a chest opens the description page, and anything else opens nothing.
void ShopData::DisPlayModel(const Ptr<Pb::PbGood>& pbGood, const Ptr<Good>& good,
                            const std::function<void()>& onBuy) const {
    const ItemList& items = pbGood ? pbGood->items() : good->Items;
    if (items.empty()) return;
    const ItemList shown = GetDisPlayItems(pbGood, *good);
    if (IsOutput3DMode(shown)) {
        Client::UI::Shop::ShopChestDisPlayController::ShowChestDisPlay(pbGood, good, onBuy);
        return;
    }
    const Ptr<ItemPrototype> first = ConfigManager::Instance()->GetItem(items[0].id());
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    // Among several items the page also gets the offer and the good. For a single chest it gets
    // just the chest itself.
    if (ShowChestItem(shown))
        menus.ChangeToMainTabMenu(MainTabMenu::BoxDes, MenuType::BoxDes, {first, pbGood, good});
    else if (IsChest(items[0]))
        menus.ChangeToMainTabMenu(MainTabMenu::BoxDes, MenuType::BoxDes, {first});
}

bool ShopData::CheckIsShowExtrAward(const Good& good) {
    if (good.AdditionalTimes <= 0 || good.AdditionalItems.empty()) return false;
    const Ptr<Pb::GoodBuyInfo> info = GetGoodBuyInfo(good.GoodId);
    if (!info) return true;
    // The reset must come before the count is read below. If the last purchase was at 900, the
    // reset is at 1000 and it is now 1100, the count goes to 0 and the extra award is shown again.
    if (info->latest_buy_at() < good.AdditionalResetAt &&
        OnlineManager::ServerNowTimestamp() >= good.AdditionalResetAt)
        ReSetGoodBuyTimes(good.GoodId);
    return GetGoodbuyTimes(good.GoodId) < good.AdditionalTimes; // counted anew in every sale
}

// --- marks

bool ShopData::CheckGoodIsNew(const Pb::PbGood& pbGood, const Good& good) const {
    // A good with no purchases left is never new, whether or not the player has seen it.
    if (!CheckIsOwnBuyTimes(good)) return false;
    PreferenceManager& seen = PreferenceManager::Instance();
    // Past the 12 hours, the good is new until SetGoodWatchTime has stored a time for it; a
    // missing entry reads as less than 1.
    if (OnlineManager::ServerNowTimestamp() - kNewAfter > pbGood.begin_at())
        return seen.GetPreferenceDic(PreferenceKey::ShopNew, good.GoodId) < 1;
    // Forgets that the player has seen the good in an earlier sale.
    seen.RemovePreferenceDic(PreferenceKey::ShopNew, good.GoodId);
    return false;
}

void ShopData::SetGoodWatchTime(const Good& good) {
    PreferenceManager& seen = PreferenceManager::Instance();
    // Keeps the first time the good was seen. Later views don't overwrite it.
    if (seen.GetPreferenceDic(PreferenceKey::ShopNew, good.GoodId) < 1)
        seen.SetPreferenceDic(PreferenceKey::ShopNew, good.GoodId, OnlineManager::ServerNowTimestamp());
}

bool ShopData::CheckShopIsFree(const ShopStructData& block) {
    for (std::size_t i = 0; i < block.pbGoods.size() && i < block.goods.size(); ++i) {
        // Free means an empty price, which only goods of this kind can have here; the others are
        // passed over.
        const Ptr<CoinGood> good = block.goods[i].As<CoinGood>();
        if (!good) continue;
        const Ptr<Pb::GoodBuyInfo> info = GetGoodBuyInfo(good->GoodId);
        // This check reads buy_times directly and not through GetGoodbuyTimes, so a count from
        // before this offer has to be cleared first. Otherwise a free good claimed in the last
        // sale would still seem sold out.
        if (info && info->latest_buy_at() < block.pbGoods[i]->begin_at()) ReSetGoodBuyTimes(good->GoodId);
        const bool isSoldOut = good->CanBuyTimes >= 1 && info && info->buy_times() >= good->CanBuyTimes;
        if (!isSoldOut && GetItemCost(*good, block.pbGoods[i]).empty()) return true;
    }
    return false;
}

std::int32_t ShopData::CheckShopState(const RecordList<ShopStructData>& blocks) {
    ShopRedDotType state = ShopRedDotType::None;
    for (const Ptr<ShopStructData>& block : blocks) {
        if (!block->IsDynamic) continue;
        // Free outranks new and ends the search at once. A new good only sets the state, because a
        // later block may still have something free.
        if (CheckShopIsFree(*block)) return static_cast<std::int32_t>(ShopRedDotType::Free);
        if (!IsShop(*block, ShopType::Special)) continue;
        for (std::size_t i = 0; i < block->pbGoods.size(); ++i)
            if (CheckGoodIsNew(*block->pbGoods[i], *block->goods[i])) state = ShopRedDotType::New;
    }
    return static_cast<std::int32_t>(state);
}

std::int32_t ShopData::GetShopRedDotType() {
    // While the shop isn't open to the player, no block is looked at, so no count or mark changes
    // either.
    const bool isOpen = MainUIMenuManager::Instance().CheckUIIsOpen(&MenuType::Shop, false);
    return isOpen ? CheckShopState(pbShops) : static_cast<std::int32_t>(ShopRedDotType::None);
}

std::int32_t ShopData::GetShopTypeRedDot(const ShopNavigationPrototype& navigation) {
    RecordList<ShopStructData> blocks;
    // The blocks are shared, not copied, and go through the same rules as for the whole shop,
    // limited to the shops of this tab.
    for (const Ptr<ShopStructData>& block : pbShops)
        if (std::ranges::find(navigation.Shops, block->shopId) != navigation.Shops.end())
            blocks.push_back(block);
    return CheckShopState(blocks);
}

// --- shops

RecordList<ShopStructData> ShopData::ConstructionPbShopData(const RecordList<ShopPrototype>& shops) const {
    // Builds blocks from the tables alone, in spite of the name. They have no offers, so known
    // content is judged by the tables' items, and each shop gets a block even if no good is left
    // in it.
    RecordList<ShopStructData> blocks;
    for (const Ptr<ShopPrototype>& shop : shops) {
        const auto block = MakePtr<ShopStructData>();
        block->shopId = shop->Id;
        block->shopProt = shop;
        std::ranges::copy_if(Shops().GetShopGoods(shop->Id), std::back_inserter(block->goods),
                             [this](const auto& good) { return CheckIsKnown(nullptr, *good); });
        // Sorts the block's own list and leaves the tables alone. Goods with equal Order keep the
        // order they had there.
        std::ranges::stable_sort(block->goods, {}, [](const auto& good) { return good->Order; });
        blocks.push_back(block);
    }
    return blocks;
}

// A block of the special shop holds a single good, so this is the number of special offers the
// player can still buy.
std::int32_t ShopData::GetDynamicShopCount() const {
    return static_cast<std::int32_t>(std::ranges::count_if(pbShops, [this](const auto& block) {
        return IsShop(*block, ShopType::Special) &&
               std::ranges::all_of(block->goods,
                                   [this](const auto& good) { return CheckIsOwnBuyTimes(*good); });
    }));
}

bool ShopData::CheckShopIsOpenByType(std::int32_t shopId) const {
    return std::ranges::any_of(pbShops, [&](const auto& block) { return block->shopId == shopId; });
}

// Stricter than CheckShopIsOpenByType: the shop must have a good with purchases left, not just a
// block.
bool ShopData::CheckShopTypeIsCanBuy(std::int32_t shopId) const {
    return std::ranges::any_of(pbShops, [&](const auto& block) {
        return block->shopId == shopId && std::ranges::any_of(block->goods, [this](const auto& good) {
                   return CheckIsOwnBuyTimes(*good);
               });
    });
}

bool ShopData::CheckPbGoodIsDisPlay(const Ptr<Good>& good) const {
    return CheckIsCanBuy(good) &&
           std::ranges::any_of(pbShops, [](const auto& block) { return !block->pbGoods.empty(); });
}
