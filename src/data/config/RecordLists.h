#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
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

// For records that point to each other: a borrowed pointer doesn't keep its record alive.
template <class T>
Ptr<T> Borrowed(const Ptr<T>& record) {
    return Ptr<T>(Ptr<T>(), record.Get());
}

// The record that a row names. Throws std::invalid_argument when there is none.
template <class T>
const Ptr<T>& Named(const RecordsById<T>& records, std::int32_t id) {
    if (const Ptr<T>* record = records.Find(id)) return *record;
    throw std::invalid_argument("there is no " + std::to_string(id));
}

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::RecordGroups;
using Corvane::Ironvale::Common::RecordList;
using Corvane::Ironvale::Common::RecordsById;
