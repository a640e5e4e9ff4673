#pragma once

#include <cstdint>

#include "data/config/RecordLists.h"
#include "data/records/shops/ShopPrototype.h"
#include "engine/core/Ptr.h"
#include "proto/shop.pb.h"

enum class ShopType : std::int32_t {
    Special = 1,
    Free = 2,
    DoubleToken = 3,
    Chest = 4,
    Credit = 5,
    Gold = 6,
    CDK = 7,
    Honor = 8,
};

enum class ShopNavgationType : std::int32_t { None = 0, Special = 1, DailySift = 2, Honor = 3, Resource = 4 };

// A block of goods as the shop shows it.
struct ShopStructData {
    std::int32_t shopId = 0; // a ShopType
    Ptr<ShopPrototype> shopProt;
    bool IsDynamic = false;         // made of what the server offers; otherwise of the tables alone
    RecordList<Pb::PbGood> pbGoods; // the server's records for "goods", in the same order; may be empty
    RecordList<Good> goods;
};
