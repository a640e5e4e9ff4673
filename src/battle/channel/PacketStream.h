#pragma once

#include <cstdint>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>

#include "battle/channel/Packet.h"

namespace Volley {

// Cuts what arrives into packets, in place.
class PacketStream {
public:
    // The next whole packet, from its type on. Good until Rest is called.
    std::optional<std::string_view> Next() {
        std::uint32_t size;
        if (bytes.size() - taken < sizeof size) return std::nullopt;
        std::memcpy(&size, bytes.data() + taken, sizeof size);
        isBroken = size > kLongestFrame;
        if (isBroken || bytes.size() - taken - sizeof size < size) return std::nullopt;
        const std::string_view packet = std::string_view(bytes).substr(taken + sizeof size, size);
        taken += sizeof size + size;
        return packet;
    }
    // Whether what comes next can't be a packet.
    bool IsBroken() const { return isBroken; }

    // The bytes that aren't a whole packet yet. New ones are appended to them.
    std::string& Rest() {
        bytes.erase(0, taken);
        taken = 0;
        return bytes;
    }
    // Drops what hasn't been taken yet. The packet that was taken last stays good.
    void Drop() {
        taken = bytes.size();
        isBroken = false;
    }

private:
    std::string bytes;
    std::size_t taken = 0;
    bool isBroken = false;
};

} // namespace Volley
