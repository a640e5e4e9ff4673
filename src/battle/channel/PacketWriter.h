#pragma once

#include <cstring>
#include <optional>
#include <string>
#include <string_view>

#include "battle/channel/Packet.h"
#include "rules/packets/BinaryWriter.h"

namespace Volley {

// A frame that is being written. Used again and again, it keeps its room.
class PacketWriter {
public:
    BinaryWriter& Begin(Packet type) {
        bytes.assign(sizeof(std::int32_t), '\0'); // its length, known at the end
        writer.emplace(bytes).Write<Packet>(type);
        return *writer;
    }
    // The whole frame, good until the next Begin; empty when its writer has failed.
    std::string_view End() {
        if (writer->Failed()) return {};
        const auto size = static_cast<std::int32_t>(bytes.size() - sizeof(std::int32_t));
        std::memcpy(bytes.data(), &size, sizeof size);
        return bytes;
    }

private:
    std::string bytes;
    std::optional<BinaryWriter> writer;
};

} // namespace Volley
