#pragma once

#include <cstdint>
#include <iterator>

#include "engine/core/OrderedMap.h"

namespace Corvane::Ironvale::Common::Prototype {

// The records of a season. After the last season of the tables, these begin again with their first one, so
// that seasons never end. None for a number before the first.
template <class Records>
const Records* FindSeason(const OrderedMap<std::int32_t, Records>& seasons, std::int32_t number) {
    const Records* const own = seasons.Find(number);
    if (own || seasons.empty() || number < seasons.begin()->first) return own;
    const std::int64_t place = std::int64_t{number} - seasons.begin()->first;
    return &std::next(seasons.begin(), place % std::ssize(seasons))->second;
}

} // namespace Corvane::Ironvale::Common::Prototype
