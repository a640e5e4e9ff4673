// What is sold for items.

#include <algorithm>
#include <map>
#include <utility>

#include "data/records/Constants.h"
#include "data/records/items/ItemKinds.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Numbers.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

namespace {

constexpr std::int32_t kMaterialsOffered = 10; // at most, where the table leaves the amount open

const ShopConfig& Shops() { return *BaseConfigManager::Instance()->ShopConfigMgr; }

const Pb::GoodBuyInfo* Bought(const Player& player, std::int32_t goodId) {
    const auto& infos = player.shop.buy_infos();
    const auto found = std::ranges::find(infos, goodId, &Pb::GoodBuyInfo::good_id);
    return found == infos.end() ? nullptr : &*found;
}

std::int64_t Zone() { return Date::ServerUtcOffset() * 3'600'000ll; }

// Tables write dates on this machine's clock, as if it showed UTC.
std::int64_t ZoneOf(const Good& good) { return good.SaleTimeType == SaleTimeType::NaturalDays ? Zone() : 0; }

// Begin and end of the present sale.
std::pair<std::int64_t, std::int64_t> SaleOf(const Player& player, const Good& good) {
    const std::int64_t zone = ZoneOf(good);
    const auto [begin, end] = good.GetSaleTime(player.data.created_at(), World::Now() + zone);
    return {begin - zone, end == 0 ? 0 : end - zone};
}

// How often he has bought it in its present sale.
std::int32_t TimesBought(const Player& player, const Good& good) {
    const Pb::GoodBuyInfo* info = Bought(player, good.GoodId);
    return info && info->latest_buy_at() > SaleOf(player, good).first ? info->buy_times() : 0;
}

// He has no use for a tank that he owns, parts for a tank at its top level, or experience after the last
// level of the pass.
bool IsOfNoUse(const Player& player, const Pb::PlayerItem& item) {
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    const Ptr<ItemPrototype> prototype = tables.TryGetItem(item.id());
    if (const auto crate = prototype.As<FixedChestPrototype>())
        return std::ranges::any_of(crate->Open(), [&](const auto& each) {
            const Ptr<ItemPrototype> inside = tables.TryGetItem(each.id());
            return inside && IsOwnedOnce(*inside) && IsOfNoUse(player, each); // the rest still brings gold
        });
    if (item.id() == ItemId::BattlePassExp)
        return tables.SeasonConfigMgr->GetSeasonPassLevel(player.items.GetItemCount(item.id())) >=
               tables.SeasonConfigMgr->BattlePassMaxLevel;
    return prototype && RoomFor(player, *prototype) <= 0;
}

bool IsOffered(const Player& player, const Good& good) {
    return good.OnSale(player.data.created_at(), World::Now() + ZoneOf(good)) &&
           (good.PreGoodId == 0 || Bought(player, good.PreGoodId)) &&
           std::ranges::none_of(good.Items, [&](const auto& item) { return IsOfNoUse(player, item); });
}

// The amount of a material for which the table leaves it open: no more than he can use. Otherwise 0.
std::int32_t OpenAmount(const Player& player, const Pb::PlayerItem& item) {
    const Ptr<ItemPrototype> prototype = BaseConfigManager::Instance()->TryGetItem(item.id());
    const bool isOpen =
        item.value() == 0 && prototype && (prototype->IsTankMaterial() || prototype->IsCrewMaterial());
    return isOpen ? std::clamp(RoomFor(player, *prototype), 0, kMaterialsOffered) : 0;
}

ItemList Content(const Player& player, const Good& good) {
    ItemList items = good.Items;
    for (Pb::PlayerItem& item : items)
        if (const std::int32_t amount = OpenAmount(player, item)) item.set_value(amount);
    return items;
}

// The price as clients work it out: where the amount is open, the table has the price of one piece.
ItemList PriceOf(const Player& player, const CoinGood& good) {
    ItemList price = good.GetPrice();
    const auto open =
        std::ranges::find_if(good.Items, [&](const auto& item) { return OpenAmount(player, item) > 0; });
    if (!price.empty() && open != good.Items.end())
        price[0].set_value(SaturatingSum(0, std::int64_t{price[0].value()} * OpenAmount(player, *open)));
    return price;
}

bool IsSamePrice(const ItemList& a, const ItemList& b) {
    return std::ranges::is_permutation(a, b, [](const Pb::PlayerItem& one, const Pb::PlayerItem& other) {
        return one.id() == other.id() && one.value() == other.value();
    });
}

// Goods with the same Order take turns at one place in the shop, a day each, the same for everybody.
Pb::PbShopGoods GoodsOf(const Player& player, const ShopPrototype& shop) {
    const std::int64_t now = World::Now();
    const std::int64_t day = (now + Zone()) / Constants::DayMilliSeconds;
    std::map<std::int32_t, RecordList<Good>> places;
    for (const Ptr<Good>& good : Shops().GetShopGoods(shop.Id))
        if (IsOffered(player, *good)) places[good->Order].push_back(good);

    Pb::PbShopGoods goods;
    goods.set_shop_id(shop.Id);
    for (const auto& [order, turns] : places) {
        if (shop.DynamicGoodCount > 0 && goods.goods_size() == shop.DynamicGoodCount) break;
        const Good& good = *turns[static_cast<std::size_t>(day) % turns.size()];
        auto [begin, end] = SaleOf(player, good);
        const std::int64_t midnight = (day + 1) * Constants::DayMilliSeconds - Zone();
        if (turns.size() > 1) end = end == 0 ? midnight : std::min(end, midnight);
        Pb::PbGood& offer = *goods.add_goods();
        offer.set_good_id(good.GoodId);
        offer.set_begin_at(begin);
        offer.set_end_at(end);
        *offer.mutable_items() = Content(player, good);
    }
    return goods;
}

bool IsInShop(const Player& player, const Good& good) {
    const Ptr<ShopPrototype> shop = Shops().GetShop(good.ShopId);
    if (!shop || shop->Closed) return false;
    if (!shop->IsDynamic) return true;
    const Pb::PbShopGoods goods = GoodsOf(player, *shop);
    return std::ranges::find(goods.goods(), good.GoodId, &Pb::PbGood::good_id) != goods.goods().end();
}

Reply BuyGood(World& world, Player& player, const Pb::BuyGoodRequest& request) {
    const auto found = Shops().GetGood(request.good_id()).As<CoinGood>();
    if (!found) throw Refusal{ErrorCode::ErrShopGoodNotExist};
    const CoinGood& good = *found;
    const std::int32_t count = request.count();
    if (count < 1 || count > 1000) throw Refusal{ErrorCode::ErrInvalidBuyCount};
    if (count > 1 && !good.MultiBuy) throw Refusal{ErrorCode::ErrShopCanNotMultiBuy};
    if (!IsInShop(player, good)) throw Refusal{ErrorCode::ErrGoodNotInList};
    if (!IsOffered(player, good)) throw Refusal{ErrorCode::ErrNotOnSale};
    const std::int32_t times = TimesBought(player, good);
    if (good.CanBuyTimes >= 0 && times + count > good.CanBuyTimes) throw Refusal{ErrorCode::ErrNotEnough};
    const ItemList price = PriceOf(player, good);
    // The tables or his own stock may have changed since he was shown the price.
    if (request.has_price() && !IsSamePrice(request.price().items(), price))
        throw Refusal{ErrorCode::ErrGoodNotInList};

    Deal deal(world, player, Pb::BuyGood);
    const ItemList content = Content(player, good);
    deal.Pay(price, count);
    deal.Give(content, count);
    deal.Give(good.AdditionalItems, std::clamp(good.AdditionalTimes - times, 0, count));

    auto& infos = *player.shop.mutable_buy_infos();
    const auto place = std::ranges::find(infos, good.GoodId, &Pb::GoodBuyInfo::good_id);
    Pb::GoodBuyInfo& info = place == infos.end() ? *infos.Add() : *place;
    info.set_good_id(good.GoodId);
    info.set_total_buy_times(info.total_buy_times() + count);
    info.set_buy_times(times + count);
    info.set_latest_buy_at(World::Now());
    return deal.Done<Pb::BuyGoodResponse>();
}

Reply GetShopInfo(World&, Player& player, const Pb::GetShopInfoRequest& request) {
    return MakePtr<Pb::ShopInfos>(ShopsOf(player, {request.shop_ids().begin(), request.shop_ids().end()}));
}

} // namespace

Pb::ShopInfos ShopsOf(const Player& player, const std::vector<std::int32_t>& ids) {
    Pb::ShopInfos infos;
    for (const Ptr<ShopPrototype>& shop : Shops().Shops)
        if (shop->IsDynamic && !shop->Closed &&
            (ids.empty() || std::ranges::find(ids, shop->Id) != ids.end()))
            *infos.add_shops() = GoodsOf(player, *shop);
    return infos;
}

void AddShopCommands(World& world) {
    world.On("Player.BuyGood", BuyGood);
    world.On("Player.GetShopInfo", GetShopInfo);
}

} // namespace LocalWorld
