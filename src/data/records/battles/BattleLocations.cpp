/*
 * Sorts respawn groups by side and tank type as they are added, and looks up the points an area
 * gains.
 */
#include "data/records/battles/BattleLocations.h"

#include <algorithm>

namespace Corvane::Ironvale::Common::Prototype {

void RespawnLocations::Add(const Ptr<RespawnGroup>& group) {
    Locations.push_back(group);
    LocationsByOrder[group->Order][group->ShipType].push_back(group);
    std::vector<Pb::SenceLocation>& side = LocationsByAlliance[group->Order];
    side.insert(side.end(), group->Locations.begin(), group->Locations.end());
}

std::int32_t CaptureAreaConfig::GetIncrement(std::int32_t playerCount) const {
    if (playerCount < 1) return 0;
    const std::size_t count = std::min(static_cast<std::size_t>(playerCount), IncrementPoints.size());
    // Increments {2, 3, 5} give 3 for two players and 5 for seven.
    return IncrementPoints.at(count - 1);
}

} // namespace Corvane::Ironvale::Common::Prototype
