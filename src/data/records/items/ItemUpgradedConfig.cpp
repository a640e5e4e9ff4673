/*
 * Looks up upgrade costs by level, and the level by copies, with linear scans.
 */
#include "data/records/items/ItemUpgradedConfig.h"

namespace Corvane::Ironvale::Common::Prototype {

Ptr<ItemUpgradedCost> ItemUpgradedConfig::GetConfig(std::int32_t level) const {
    for (const Ptr<ItemUpgradedCost>& cost : UpgradedCosts)
        if (cost->Level == level) return cost;
    return nullptr;
}

std::int32_t ItemUpgradedConfig::GetLevel(std::int32_t itemCount) const {
    std::int32_t level = 0;
    for (const Ptr<ItemUpgradedCost>& cost : UpgradedCosts) {
        // Needs totals that rise with the level: with 0, 2 and 6, five copies give level 2.
        if (cost->TotalItemCount > itemCount) break;
        level = cost->Level;
    }
    return level;
}

} // namespace Corvane::Ironvale::Common::Prototype
