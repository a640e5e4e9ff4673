/*
 * Loads shops, navigation and goods, and answers look-ups by id from the maps. ShopGoods doesn't
 * copy goods: its entries point at the lists inside the shops. UpdateShopGoods therefore has to
 * run again whenever shops in ShopDict are replaced.
 */
#include "data/config/ShopConfig.h"

#include "data/config/ConfigReader.h"
#include "foundation/logging/Log.h"
#include "foundation/util/Util.h"

namespace Corvane::Ironvale::Common::Prototype {

ShopConfig::ShopConfig() {
    Shops = ConfigReader::LoadShopPrototypes(*this);
    ShopNavigation = ConfigReader::LoadShopNavigationPrototypes();
    // Comes last, so that the reader gets an object whose shops are already there.
    ConfigReader::LoadGoodPrototypes(*this);
}

Ptr<ShopPrototype> ShopConfig::GetShop(std::int32_t shopId) const {
    const Ptr<ShopPrototype> shop = Util::GetValueOrDefault(ShopDict, shopId);
    if (!shop) logger->ErrorFormat("GetShop failed, invalid shop id:[{0}]", shopId);
    return shop;
}

Ptr<Good> ShopConfig::GetGood(std::int32_t goodId) const {
    const Ptr<Good> good = Util::GetValueOrDefault(GoodsById, goodId);
    if (!good) logger->ErrorFormat("GetGood failed, invalid good id:[{0}]", goodId);
    return good;
}

const RecordList<Good>& ShopConfig::GetShopGoods(std::int32_t shopId) const {
    static const RecordList<Good> none;
    if (const Ptr<RecordList<Good>>* goods = ShopGoods.Find(shopId)) return **goods;
    logger->ErrorFormat("GetShopGoods failed, invalid shop id:[{0}]", shopId);
    return none;
}

void ShopConfig::UpdateShopGoods() {
    for (const auto& [id, shop] : ShopDict) {
        // The pointer leads to the shop's Goods but shares ownership of the shop, so the list
        // stays valid as long as this entry holds it.
        ShopGoods.Set(id, Ptr<RecordList<Good>>(shop, &shop->Goods));
        shop->Refresh();
    }
}

} // namespace Corvane::Ironvale::Common::Prototype
