#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common::Prototype {

// The levels of a thing, of which the first is level 1. Services may be newer than the tables, and name a
// level that these lack.
template <class Level>
bool HasLevel(const std::vector<Ptr<Level>>& levels, std::int32_t level) {
    return level >= 1 && level <= std::ssize(levels);
}

// The given level, or the nearest one. Throws std::out_of_range when there is none at all.
template <class Level>
const Ptr<Level>& NearestLevel(const std::vector<Ptr<Level>>& levels, std::int32_t level) {
    const auto place = static_cast<std::size_t>(std::max(level, 1)) - 1;
    return levels.at(levels.empty() ? 0 : std::min(place, levels.size() - 1));
}

} // namespace Corvane::Ironvale::Common::Prototype
