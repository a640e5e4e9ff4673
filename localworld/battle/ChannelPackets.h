#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "battle/channel/Packet.h"
#include "rules/packets/BinaryReader.h"
#include "rules/packets/BinaryWriter.h"

namespace LocalWorld {

using ChannelPacket = Volley::Packet;

// The channel's clock counts milliseconds from the year 1 on, ours from 1970 on.
constexpr std::int64_t ToChannelTime(std::int64_t moment) { return moment + Volley::kClockAt1970; }

// The packet's first byte, then its values, each in the type that it is given in:
//     Pack(ChannelPacket::ResponseID, Volley::kVersion, playerId, now)
template <class... Values>
std::string Pack(ChannelPacket type, const Values&... values) {
    std::string bytes;
    BinaryWriter writer(bytes);
    writer.Write<ChannelPacket>(type);
    const auto write = [&]<class T>(const T& value) {
        if constexpr (std::is_convertible_v<T, std::string_view>)
            writer.WriteString(value);
        else
            writer.Write<T>(value);
    };
    (write(values), ...);
    return bytes;
}

} // namespace LocalWorld
