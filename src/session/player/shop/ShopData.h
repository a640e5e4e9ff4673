#pragma once

#include <cstdint>
#include <functional>

#include "data/config/RecordLists.h"
#include "data/records/items/ItemList.h"
#include "data/records/shops/ShopPrototype.h"
#include "engine/core/Ptr.h"
#include "proto/shop.pb.h"
#include "session/player/Renewal.h"
#include "session/player/shop/ShopStructData.h"

// What the shops offer the player now, and what he has bought. Times are those of the server's clock. Main
// thread only.
class ShopData {
public:
    enum class ShopRedDotType : std::int32_t { None = 0, Free = 1, New = 2 };

    void SetLoginShopData(const Ptr<Pb::PlayerShopData>& data); // does nothing without data
    void SetPBShops(const Ptr<Pb::ShopInfos>& infos);           // empties the shops without infos
    void SetGoodBuyInfo(std::int32_t goodId);                   // counts one purchase
    void ReSetGoodBuyTimes(std::int32_t goodId);
    bool TakeRenewal(); // whether to ask the server for new offers now, since one has ended

    const RecordList<ShopStructData>& PbShopList() const { return pbShops; }
    Ptr<Pb::GoodBuyInfo> GetGoodBuyInfo(std::int32_t goodId) const;
    std::int32_t GetGoodbuyTimes(std::int32_t goodId) const; // in the present sale
    Ptr<Pb::PbGood> GetPbGoodByShopId(std::int32_t goodId) const;
    bool CheckIsOwnBuyTimes(const Good& good) const; // whether it can still be bought
    bool CheckIsCanBuy(const Ptr<Good>& good) const; // the same; true without a good
    bool CheckIsOffered(const Good& good) const;     // false for a good that the server doesn't offer now
    ItemList GetItemCost(const CoinGood& coinGood, const Ptr<Pb::PbGood>& pbGood) const;
    // What the buyer gets, with the content of fixed chests in their place.
    ItemList GetDisPlayItems(const Ptr<Pb::PbGood>& pbGood, const Good& good) const;
    // Whether the good has any content, and the tables know all of it. Shops leave out all others, since no
    // screen could show them.
    bool CheckIsKnown(const Ptr<Pb::PbGood>& pbGood, const Good& good) const;
    bool CheckIsShowExtrAward(const Good& good);
    bool CheckGoodIsNew(const Pb::PbGood& pbGood, const Good& good) const;
    void SetGoodWatchTime(const Good& good); // the player has looked at it

    // Opens the view that shows best what is inside: models, or a chest's description. Does nothing for a
    // good that needs neither. "onBuy" buys one piece.
    void DisPlayModel(const Ptr<Pb::PbGood>& pbGood, const Ptr<Good>& good,
                      const std::function<void()>& onBuy) const;
    bool IsOutput3DMode(const ItemList& items) const; // whether one of them has a model
    bool ShowChestItem(const ItemList& items) const;  // whether there are several, with a chest among them

    bool CheckShopIsFree(const ShopStructData& block);
    std::int32_t CheckShopState(const RecordList<ShopStructData>& blocks); // a ShopRedDotType, like the next
    std::int32_t GetShopRedDotType();
    std::int32_t GetShopTypeRedDot(const ShopNavigationPrototype& navigation);

    RecordList<ShopStructData> ConstructionPbShopData(const RecordList<ShopPrototype>& shops) const;
    std::int32_t GetDynamicShopCount() const; // special blocks whose goods can all be bought
    bool CheckShopIsOpenByType(std::int32_t shopId) const;
    bool CheckShopTypeIsCanBuy(std::int32_t shopId) const;
    bool CheckPbGoodIsDisPlay(const Ptr<Good>& good) const;

    std::int64_t askedAt = 0; // when the player last asked to buy something

private:
    void AddBlock(const Ptr<Pb::ShopInfos>& infos, Pb::PbShopGoods& shop);
    std::int64_t PeriodStart(std::int32_t goodId) const;

    RecordList<Pb::GoodBuyInfo> shopBuyInfos; // one for each good
    RecordList<ShopStructData> pbShops;
    Renewal renewal;
};
