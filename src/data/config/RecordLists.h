#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common {

// How the managers keep the records of a table. Of two rows with one id both are in the list, the later one
// is found by id.
template <class T>
using RecordList = std::vector<Ptr<T>>;
template <class T>
using RecordsById = OrderedMap<std::int32_t, Ptr<T>>;
// Lists by a key that rows have in common.
template <class T, class Key = std::int32_t>
using RecordGroups = OrderedMap<Key, RecordList<T>>;

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::RecordGroups;
using Corvane::Ironvale::Common::RecordList;
using Corvane::Ironvale::Common::RecordsById;
