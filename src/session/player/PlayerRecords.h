#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include <google/protobuf/repeated_field.h>

#include "data/config/RecordLists.h"
#include "engine/core/Ptr.h"
#include "proto/player.pb.h"
#include "session/player/MessageParts.h"

// Lists of records as the holders of the player's state keep them.

// The first one that passes the test, or none.
template <class T, class Test>
Ptr<T> FindRecord(const RecordList<T>& records, const Test& test) {
    const auto found = std::ranges::find_if(records, test);
    return found == records.end() ? nullptr : *found;
}

template <class T, class Id>
Ptr<T> FindById(const RecordList<T>& records, const Id& id) {
    return FindRecord(records, [&](const Ptr<T>& record) { return record->id() == id; });
}

// Gives whether there was such a record.
template <class T, class Id>
bool EraseById(RecordList<T>& records, const Id& id) {
    return std::erase_if(records, [&](const Ptr<T>& record) { return record->id() == id; }) > 0;
}

// Each entry holds a PlayerInfo. Broken ones are logged and left out.
RecordList<Pb::PlayerInfo> ReadPlayers(const google::protobuf::RepeatedPtrField<std::string>& entries);
void SortByCups(RecordList<Pb::PlayerInfo>& players); // the most first

// The player's own mode slot; nullptr when he has no such slot.
Pb::PlayerModeSlot* FindSlot(Pb::PlayerExtraData& data, std::int32_t id);
