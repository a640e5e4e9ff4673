#pragma once

#include <cstdint>
#include <vector>

#include "data/records/items/ItemList.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common::Prototype {

// What one level costs.
struct ItemUpgradedCost {
    std::int32_t Level = 0;
    std::int32_t ItemCount = 0;      // copies of the item's upgrade material
    std::int32_t TotalItemCount = 0; // from the start up to and including this level
    Pb::PlayerItem Cost;             // in a currency
};

// The upgrade costs of one item family and quality.
struct ItemUpgradedConfig {
    Ptr<ItemUpgradedCost> GetConfig(std::int32_t level) const; // none for a level that isn't there
    std::int32_t GetLevel(std::int32_t itemCount) const;       // the highest that so many copies reach

    std::int32_t ItemFamilyId = 0;
    std::int32_t Quality = 0;
    std::int32_t MaxLevel = 0;
    std::vector<Ptr<ItemUpgradedCost>> UpgradedCosts; // level 1 first
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::ItemUpgradedConfig;
using Corvane::Ironvale::Common::Prototype::ItemUpgradedCost;
