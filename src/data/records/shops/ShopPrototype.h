#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/shops/Good.h"
#include "engine/core/Ptr.h"
#include "proto/hotfix.pb.h"

namespace Corvane::Ironvale::Common::Prototype {

// How a shop lays out its page.
enum class ShopTemplate : std::int32_t { None = 0, Big = 1, Small = 2, Mix = 3 };
enum class DynamicRefreshType : std::int32_t { None = 0, RealTime = 1, NaturalDay = 2 };

struct RandomRule {
    std::int32_t BankId = 0;
    std::int32_t Count = 0;
};

class ShopPrototype {
public:
    ShopPrototype() = default;
    explicit ShopPrototype(const Pb::PbShopPrototype& pb);

    // Sorts the goods by how they are offered.
    void Refresh();

    std::int32_t Id = 0;
    std::string Name;
    std::string KeyName;
    std::int32_t Order = 0;
    std::string Icon;
    ShopTemplate ShowTemplate = ShopTemplate::None;
    bool Closed = false;
    bool Limit = false;
    bool IsDynamic = false; // the server chooses its goods
    std::int32_t DynamicGoodCount = 0;
    DynamicRefreshType RefreshType = DynamicRefreshType::None;
    std::vector<RandomRule> Rules;
    std::string I18NName;
    std::string I18NDesc;
    std::vector<Ptr<Good>> Goods;
    std::vector<Ptr<Good>> DynamicGoods;
    std::vector<Ptr<Good>> ForceGoods;
};

// An entry of the shop screen's navigation.
struct ShopNavigationPrototype {
    std::int32_t Id = 0;
    std::int32_t Order = 0;
    std::string Name;
    std::string I18NName;
    std::vector<std::int32_t> Shops; // ids, in the order in which they are shown
    std::int32_t Link = 0;           // id of the shop to open
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::DynamicRefreshType;
using Corvane::Ironvale::Common::Prototype::RandomRule;
using Corvane::Ironvale::Common::Prototype::ShopNavigationPrototype;
using Corvane::Ironvale::Common::Prototype::ShopPrototype;
using Corvane::Ironvale::Common::Prototype::ShopTemplate;
