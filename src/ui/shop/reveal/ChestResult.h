#pragma once

#include <cstdint>
#include <optional>
#include <unordered_map>

#include "proto/item.pb.h"

namespace Client::UI::BattleBox {

using ItemAmounts = std::unordered_map<std::int32_t, std::int32_t>; // by item

// What the server has granted for one item or chest.
struct ChestResult {
    using Entries = google::protobuf::RepeatedPtrField<Pb::ReplaceItem>;

    // None, and a line in the log, for an item that the tables lack and for bytes that don't fit it.
    static std::optional<ChestResult> Decode(const Pb::ShowItem& result);

    bool isChest = false;
    bool isOpened = false; // shown as a chest that is opened, not just by what was in it
    Entries basic;         // holds the only entry of a single item
    Entries random;
};

} // namespace Client::UI::BattleBox
