// Leaderboards, shops and notices.
#include "data/config/BaseConfigManager.h"
#include "data/config/ConfigReader.h"
#include "data/config/JsonReading.h"
#include "foundation/logging/Log.h"
#include "foundation/util/StringUtils.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

// The tanks among the items of a good, those in fixed chests too.
std::vector<std::int32_t> TanksOf(const ItemList& items) {
    // The items have to be loaded before the goods, because an id the tables don't know is passed
    // over silently and its tank would be missing from the result.
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    std::vector<std::int32_t> tanks;
    for (const Pb::PlayerItem& entry : items) {
        const Ptr<ItemPrototype> item = tables.GetItem(entry.id());
        if (!item) continue;
        // Nothing is made unique: a tank that is listed on its own and lies in a chest of the same
        // good too is added twice.
        if (item->IsTank()) tanks.push_back(item->Id);
        if (!item->IsFixedChest()) continue;
        // Only one level is opened. For a good with tank 5 and chest 9, where chest 9 holds tank 6
        // and another chest 10, the result is 5 and 6; what chest 10 holds isn't looked at.
        for (const Pb::PlayerItem& content : item.As<FixedChestPrototype>()->Items())
            if (const Ptr<ItemPrototype> inside = tables.GetItem(content.id()); inside && inside->IsTank())
                tanks.push_back(inside->Id);
    }
    return tanks;
}

} // namespace

RecordList<RankCategoryPrototype>
ConfigReader::LoadRankCategoryPrototypes(RecordsById<RankCategoryPrototype>& dict) {
    return DbReadList("SelectRankCategoryPrototypes", [&](Row& row) {
        const Ptr<RankCategoryPrototype> category = MakePtr<RankCategoryPrototype>();
        category->CategoryId = GetInt(row, "category_id");
        category->Name = GetString(row, "name");
        category->I18NName = GetString(row, "i18n_name");
        category->Order = GetInt(row, "order");
        category->isTank = GetFlag(row, "is_tank");
        category->isDisplay = GetFlag(row, "is_display");
        category->tip = GetString(row, "tip");
        category->I18NTip = GetString(row, "i18n_tip");
        category->Icon = GetString(row, "icon");
        // The dictionary and the returned list share one object, so a change made through one of
        // them shows in the other.
        dict.Set(category->CategoryId, category);
        return category;
    });
}

void ConfigReader::LoadRankPrototypes(RecordGroups<RankPrototype>& dict,
                                      RecordsById<RankPrototype>& proDict) {
    DbWhileRead("SelectRankPrototypes", [&](Row& row) {
        const Ptr<RankPrototype> rank = MakePtr<RankPrototype>();
        rank->CategoryId = GetInt(row, "category");
        rank->RankId = GetInt(row, "rank_id");
        rank->Desc = GetString(row, "desc");
        rank->Order = GetInt(row, "order");
        rank->isDisplay = GetFlag(row, "is_display");
        rank->DataType = GetEnum<Pb::RankDataType>(row, "data_type");
        rank->ObjectType = GetEnum<Pb::RankObjectType>(row, "object_type");
        rank->RefreshType = GetEnum<Pb::RankRefreshType>(row, "time_type");
        rank->Delayed = GetInt(row, "delayed");
        rank->ShowNumber = GetInt(row, "shownumber");
        rank->AlterScore = GetFlag(row, "alter");
        // The group of a category is made on its first rank, and its ranks stay in the order of
        // the rows. Order is only stored here, so sorting by it is left to the query or to the
        // reader of the groups.
        dict[rank->CategoryId].push_back(rank);
        // This second index goes by rank id alone, for callers that don't know the category. Both
        // indexes point to the same record.
        proDict.Set(rank->RankId, rank);
    });
}

void ConfigReader::LoadRankRewardPrototypes(RecordGroups<RankRewardPrototype>& dict) {
    DbWhileRead("SelectRankRewardPrototypes", [&](Row& row) {
        const Ptr<RankRewardPrototype> reward = MakePtr<RankRewardPrototype>();
        reward->RankId = GetInt(row, "rank_id");
        reward->MinRank = GetInt(row, "min_rank");
        reward->MaxRank = GetInt(row, "max_rank");
        reward->MailTemplate = GetInt(row, "mail_template");
        // The attachments of the mail come as one text in a single column and are split into items
        // here, once, so that giving out rewards needs no parsing.
        reward->Enclosures = GetSplitPlayerItems(GetString(row, "mail_enclosures"));
        // Rows with the same rank id gather under that id, each with its own MinRank and MaxRank.
        // They keep the order of the rows, and the bounds are taken as the table has them.
        dict[reward->RankId].push_back(reward);
    });
}

RecordList<ShopNavigationPrototype> ConfigReader::LoadShopNavigationPrototypes() {
    return DbReadList("SelectShopNavigationPrototypes", [](Row& row) {
        const Ptr<ShopNavigationPrototype> entry = MakePtr<ShopNavigationPrototype>();
        entry->Id = GetInt(row, "id");
        entry->Name = GetString(row, "name");
        entry->I18NName = GetString(row, "i18n_name");
        entry->Order = GetInt(row, "order");
        entry->Link = GetInt(row, "link");
        // Only the ids of the shops are kept, not the shops themselves, so this can be loaded
        // before or after them.
        entry->Shops = GetIntList(row, "shops");
        return entry;
    });
}

RecordList<ShopPrototype> ConfigReader::LoadShopPrototypes(ShopConfig& config) {
    return DbReadList("SelectShopPrototypes", [&](Row& row) {
        const Ptr<ShopPrototype> shop = MakePtr<ShopPrototype>();
        shop->Id = GetInt(row, "id");
        // An empty column means that the shop names no template. It is tested first because there
        // would be no name to look up, and ShowTemplate then keeps its default.
        if (!GetString(row, "show_template").empty())
            shop->ShowTemplate = GetNamed<ShopTemplate>(row, "show_template");
        shop->Name = GetString(row, "name");
        shop->KeyName = GetString(row, "keyname");
        shop->Order = GetInt(row, "order");
        shop->Icon = GetString(row, "icon");
        shop->Closed = GetFlag(row, "closed");
        shop->Limit = GetFlag(row, "limit");
        shop->IsDynamic = GetFlag(row, "is_dynamic_shop");
        shop->DynamicGoodCount = GetInt(row, "dynamic_good_count");
        shop->RefreshType = GetEnum<DynamicRefreshType>(row, "refresh_type");
        shop->I18NName = GetString(row, "i18n_name");
        shop->I18NDesc = GetString(row, "i18n_desc");
        // Each rule is itself a list, of which the first two whole numbers are taken in order:
        // "[[1,50],[2,30]]" gives the rules {1,50} and {2,30}.
        for (const Json& rule : GetList(row, "rules"))
            shop->Rules.push_back({JsonWhole(rule, 0), JsonWhole(rule, 1)});
        // The config gets the same object that goes into the returned list. Goods that are added
        // to the shop afterwards are therefore seen through both.
        config.ShopDict.Set(shop->Id, shop);
        return shop;
    });
}

void ConfigReader::LoadGoodPrototypes(ShopConfig& config) {
    // Shops must be in the config by now, since each good is hung into its shop as soon as its row
    // is read. The items must be there too, for the search for tanks.
    DbWhileRead("SelectGoodPrototypes", [&](Row& row) {
        const std::int32_t id = GetInt(row, "id");
        // The type is checked before anything is built. A row with any type but CoinGood is logged
        // and left out, and reading goes on with the next row, so one unknown good doesn't cost
        // the others.
        const auto type = GetEnum<GoodType>(row, "good_type");
        if (type != GoodType::CoinGood)
            return logger->ErrorFormat("LoadGoodPrototypes invalid good Type:[{0}]", type);
        const Ptr<CoinGood> good = MakePtr<CoinGood>();
        good->GoodId = id;
        good->Type = type;
        good->ShopId = GetInt(row, "shop_id");
        // A good read here has exactly one price, made of all its pay_items together; the numbers
        // on either side of them stay 0.
        good->Prices.push_back({0, GetItems(row, "pay_items"), 0});
        good->GoodName = GetString(row, "name");
        good->Quality = GetInt(row, "quality");
        good->I18NName = GetString(row, "i18n_name");
        good->I18NDesc = GetString(row, "i18n_desc");
        good->I18NDetail = GetString(row, "i18n_detail");
        good->I18NPanelDesc = GetString(row, "i18n_panel_desc");
        good->IsHot = GetFlag(row, "hot");
        good->IsNew = GetFlag(row, "is_new");
        good->SoldDisappear = GetFlag(row, "sold_disappear");
        good->DiscountIcon = GetString(row, "discount_icon");
        good->Order = GetInt(row, "order");
        good->ShowType = GetInt(row, "show_type");
        good->MultiBuy = GetFlag(row, "multi_buy");
        good->Pos = GetIntList(row, "pos");
        good->PushType = GetEnum<GoodPushType>(row, "push_type");
        good->PreGoodId = GetInt(row, "pre_good_id");
        good->SaleTimeType = GetEnum<SaleTimeType>(row, "sale_time_type");
        good->SaleTime = GetLong(row, "sale_time");
        good->SaleDuration = GetDuration(row, "sale_duration");
        good->CanBuyTimes = GetInt(row, "can_buy_times");
        good->RefreshInterval = GetLong(row, "refresh_interval");
        good->Icon = GetString(row, "icon");
        good->Background = GetString(row, "background");
        good->OriginalPriceShow = GetItems(row, "original_price_show");
        good->AdditionalItems = GetItems(row, "additional_items");
        good->AdditionalTimes = GetInt(row, "additional_times");
        good->AdditionalResetAt = GetLong(row, "additional_reset_at");
        good->AdditionalShow = GetString(row, "additional_show");
        good->Items = GetItems(row, "items");
        // This has to follow the reading of Items, from which it is worked out. Tanks among
        // AdditionalItems aren't counted. The result is stored so that later questions about tanks
        // need no walk through items and chests.
        good->Tanks = TanksOf(good->Items);
        // The good is indexed by id before its shop is looked up. If the shop is unknown, the good
        // can still be found by id but stands in no shop's list.
        config.GoodsById.Set(id, good);
        if (const Ptr<ShopPrototype> shop = config.GetShop(good->ShopId)) shop->Goods.push_back(good);
    });
    // This must wait until the last row is read, for only then does each shop have all its goods.
    // Calling it within the loop would let it work on half-filled shops.
    config.UpdateShopGoods();
}

RecordList<PopupPrototype> ConfigReader::LoadPopupPrototypes() {
    return DbReadList("SelectPopupPrototypes", [](Row& row) {
        const Ptr<PopupPrototype> popup = MakePtr<PopupPrototype>();
        popup->BeginAt = GetLong(row, "begin_at");
        popup->EndAt = GetLong(row, "end_at");
        // The popup keeps only the id of its property, which is the key used in PopupPropertyDict.
        // The two loads therefore don't depend on each other's order.
        popup->PopupPropertyId = GetInt(row, "popup_property_id");
        popup->PopupWay = GetEnum<PopupWay>(row, "popup_way");
        popup->Priority = GetInt(row, "priority");
        return popup;
    });
}

RecordList<PopupPropertyPrototype> ConfigReader::LoadPopupPropertyPrototypes(PopupConfig& config) {
    return DbReadList("SelectPopupPropertyPrototypes", [&](Row& row) {
        const Ptr<PopupPropertyPrototype> property = MakePtr<PopupPropertyPrototype>();
        property->Id = GetInt(row, "id");
        property->Type = GetEnum<PopupType>(row, "type");
        property->I18NTitle = GetString(row, "i18n_title");
        property->I18NDesc = GetString(row, "i18n_desc");
        property->Condition1 = GetString(row, "condition1");
        // The second condition is JSON and is parsed once on loading, while the first one stays
        // plain text. Whoever checks the popup gets a value that is ready to use.
        property->Condition2 = MakePtr<Json>(ParseJson(GetString(row, "condition2")));
        property->Background = GetString(row, "background");
        property->Template = GetString(row, "template");
        config.PopupPropertyDict.Set(property->Id, property);
        return property;
    });
}

RecordList<MarqueePrototype> ConfigReader::LoadMarquees(MarqueeConfig& config) {
    return DbReadList("SelectMarquees", [&](Row& row) {
        const Ptr<MarqueePrototype> marquee = MakePtr<MarqueePrototype>();
        // The numbers keep their order, so their places carry meaning for whoever checks them:
        // "[3,10]" gives a Condition with 3 first and 10 second.
        for (const Json& number : GetList(row, "condition"))
            marquee->Condition.push_back(JsonInteger(number));
        marquee->Id = GetInt(row, "id");
        marquee->Type = GetEnum<MarqueeType>(row, "type");
        marquee->Priority = GetInt(row, "priority");
        marquee->LoopCount = GetInt(row, "loop_count");
        marquee->TemplateCN = GetString(row, "template_cn");
        marquee->Broadcast = GetInt(row, "broadcast");
        // Marquees of one type stay in the order of the rows, and Priority isn't applied here. The
        // group, the index by id and the returned list all hold the same object.
        config.MarqueeByTypes[marquee->Type].push_back(marquee);
        config.MarqueeById.Set(marquee->Id, marquee);
        return marquee;
    });
}

RecordList<LocalPushPrototype> ConfigReader::LoadLocalPushPrototypes(LocalPushConfig& config) {
    return DbReadList("SelectLocalPushPrototypes", [&](Row& row) {
        const Ptr<LocalPushPrototype> push = MakePtr<LocalPushPrototype>();
        push->Id = GetInt(row, "id");
        push->Category = GetEnum<PushCategory>(row, "category");
        push->ConditionType = GetEnum<PushConditionType>(row, "condition_type");
        push->Condition = GetIntList(row, "condition");
        push->I18NTitle = GetString(row, "i18n_title");
        push->I18NContent = GetString(row, "i18n_content");
        push->Cd = GetInt(row, "cd");
        push->TimeType = GetInt(row, "time_type");
        // Every text in the list is parsed as a duration and gives one entry in Time, in the same
        // order. The cast narrows the result to 32 bits, so a duration has to fit into that range.
        for (const Json& time : GetList(row, "time"))
            push->Time.push_back(static_cast<std::int32_t>(StringUtils::ParseDuration(JsonText(time))));
        // Grouping by condition type lets a caller fetch just the pushes that one kind of event
        // concerns, without going through the whole list.
        config.PushDictByConditionType[push->ConditionType].push_back(push);
        return push;
    });
}

} // namespace Corvane::Ironvale::Common::Prototype
