#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "data/records/shops/ShopPrototype.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common::Prototype {

// What is sold for items. The server's table patches replace shops and goods. Look-ups by an unknown id give
// none and write a line into the log.
class ShopConfig {
public:
    ShopConfig();

    Ptr<ShopPrototype> GetShop(std::int32_t shopId) const;
    Ptr<Good> GetGood(std::int32_t goodId) const;
    const RecordList<Good>& GetShopGoods(std::int32_t shopId) const; // empty for an unknown shop
    // To be called after the goods of the shops have changed.
    void UpdateShopGoods();

    RecordList<ShopNavigationPrototype> ShopNavigation;
    RecordList<ShopPrototype> Shops;
    RecordsById<ShopPrototype> ShopDict;
    RecordsById<Good> GoodsById;
    OrderedMap<std::int32_t, Ptr<RecordList<Good>>> ShopGoods; // by shop id: the shop's own list
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::ShopConfig;
