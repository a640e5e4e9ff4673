#pragma once

#include <google/protobuf/repeated_field.h>

#include "data/config/RecordLists.h"
#include "engine/core/Ptr.h"

// The entries of a message's list as records of their own, which keep the message alive.
template <class Whole, class Part>
RecordList<Part> PartsOf(const Ptr<Whole>& whole, google::protobuf::RepeatedPtrField<Part>* parts) {
    RecordList<Part> records;
    records.reserve(static_cast<std::size_t>(parts->size()));
    for (Part& part : *parts)
        records.emplace_back(whole, &part);
    return records;
}
