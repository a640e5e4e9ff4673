#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "data/records/items/ItemList.h"
#include "proto/hotfix.pb.h"

namespace Corvane::Ironvale::Common::Prototype {

enum class GoodType : std::int32_t { CoinGood = 1 }; // paid with items
enum class GoodPushType : std::int32_t { None = 0, Dynamic = 1, Force = 2 };
// How the beginning of a sale is given: as a moment, or counted from the day on which the player registered.
enum class SaleTimeType : std::int32_t { None = 0, NaturalDays = 1, Regist = 2 };

// Something that a shop sells. Times are milliseconds since 1970 by the server's clock.
class Good {
public:
    Good() = default;
    explicit Good(const Pb::PbGoodPrototype& pb); // without its price
    virtual ~Good() = default;
    Pb::PbGoodPrototype ToPbGood() const; // without price and tanks

    std::int64_t GetInitBeginAt(std::int64_t playerRegAt) const;
    // With a RefreshInterval the sale repeats.
    std::int64_t GetCurrentBeginAt(std::int64_t playerRegAt, std::int64_t now) const;
    // Begin and end; an end of 0 never comes.
    std::pair<std::int64_t, std::int64_t> GetSaleTime(std::int64_t playerRegAt, std::int64_t now) const;
    bool OnSale(std::int64_t playerRegAt, std::int64_t now) const;

    std::int32_t GoodId = 0;
    GoodType Type = GoodType::CoinGood;
    std::string GoodName; // internal
    std::int32_t ShopId = 0;
    std::int32_t Quality = 0;
    std::int32_t Order = 0;
    std::int32_t ShowType = 0; // 1 for a layout of its own
    bool MultiBuy = false;     // several at once
    std::vector<std::int32_t> Pos;
    std::string Icon; // atlas and sprite, with a slash between
    std::string Background;
    bool IsHot = false;
    bool IsNew = false;
    bool SoldDisappear = false;
    std::string DiscountIcon;
    GoodPushType PushType = GoodPushType::None;
    std::int32_t PreGoodId = 0; // has to be bought first
    Prototype::SaleTimeType SaleTimeType = Prototype::SaleTimeType::None;
    std::int64_t SaleTime = 0;
    std::int64_t SaleDuration = 0;    // 0 for no end
    std::int64_t RefreshInterval = 0; // 0 for one sale only
    ItemList OriginalPriceShow;       // before a discount
    std::int32_t CanBuyTimes = 0;     // how often in one sale; below 0 without limit
    ItemList Items;
    std::vector<std::int32_t> Tanks; // those among the items, chests' contents included
    ItemList AdditionalItems;
    std::int32_t AdditionalTimes = 0;
    std::int64_t AdditionalResetAt = 0;
    std::string AdditionalShow;
    std::string I18NName;
    std::string I18NDesc;
    std::string I18NDetail;
    std::string I18NPanelDesc;
};

struct GoodPrice {
    std::int32_t BuyTimes = 0;
    ItemList Items;
    std::int32_t Discount = 0;
};

class CoinGood : public Good {
public:
    using Good::Good;
    // Throws std::out_of_range without a price.
    const ItemList& GetPrice() const { return Prices.at(0).Items; }

    std::vector<GoodPrice> Prices;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::CoinGood;
using Corvane::Ironvale::Common::Prototype::Good;
using Corvane::Ironvale::Common::Prototype::GoodPrice;
using Corvane::Ironvale::Common::Prototype::GoodPushType;
using Corvane::Ironvale::Common::Prototype::GoodType;
using Corvane::Ironvale::Common::Prototype::SaleTimeType;
