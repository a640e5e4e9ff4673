/*
 * Reads, sorts and searches the records that the holders of the player's state share.
 */
#include "session/player/PlayerRecords.h"

#include "foundation/logging/Log.h"
#include "foundation/util/Protobuf.h"

RecordList<Pb::PlayerInfo> ReadPlayers(const google::protobuf::RepeatedPtrField<std::string>& entries) {
    RecordList<Pb::PlayerInfo> players;
    for (const std::string& entry : entries) {
        try {
            players.push_back(Protobuf::Deserialize<Pb::PlayerInfo>(entry));
        } catch (const std::exception& e) {
            logger->Error("A player's record can't be read", e);
        }
    }
    return players;
}

void SortByCups(RecordList<Pb::PlayerInfo>& players) {
    // Players with the same cups come in the same order for everybody.
    std::ranges::stable_sort(players, {}, [](const auto& player) {
        // Negated cups put the most first, and the smaller id wins a tie: 300 cups with id 9, 300
        // with id 4 and 500 with id 7 come out as 7, 4, 9. Widening comes before the minus, so
        // that it can't overflow.
        return std::pair(-std::int64_t{player->cups()}, player->id());
    });
}

Pb::PlayerModeSlot* FindSlot(Pb::PlayerExtraData& data, std::int32_t id) {
    auto& slots = *data.mutable_mode_slots()->mutable_slots();
    const auto found =
        std::ranges::find_if(slots, [id](const auto& slot) { return slot.mode_slot_id() == id; });
    // Points into the given data, so writing through it changes that record.
    return found == slots.end() ? nullptr : &*found;
}
