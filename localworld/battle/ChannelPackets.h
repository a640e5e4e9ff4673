#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "rules/packets/BinaryReader.h"
#include "rules/packets/BinaryWriter.h"

namespace LocalWorld {

// The packets between a client and the battle server by their first byte, as far as anybody sends them. What
// they hold stands where they are read and written.
enum class ChannelPacket : std::uint8_t {
    RequestID = 3,
    RequestPing = 4,
    RequestJoinChannel = 6,
    RequestNoDelay = 19,
    ResponseID = 22,
    ResponsePing = 23,
    ResponsePlayerLeft = 25,
    ResponsePlayerJoined = 26,
    ResponseJoiningChannel = 27,
    ResponseJoinChannel = 28,
    ForwardToOthers = 40,
    Game = 61, // see VolleyPacket
};

constexpr std::int32_t channelVersion = 12;

// The channel's clock counts milliseconds from the year 1 on, ours from 1970 on.
constexpr std::int64_t ToChannelTime(std::int64_t moment) { return moment + 62'135'596'800'000; }

// A text has its length before it, seven bits a byte, the lowest first.
std::string_view ReadText(BinaryReader& reader);
void WriteText(BinaryWriter& writer, std::string_view text);

// The packet's first byte, then its values, each in the type that it is given in:
//     Pack(ChannelPacket::ResponseID, channelVersion, playerId, now)
template <class... Values>
std::string Pack(ChannelPacket type, const Values&... values) {
    std::string bytes;
    BinaryWriter writer(bytes);
    writer.Write<ChannelPacket>(type);
    const auto write = [&]<class T>(const T& value) {
        if constexpr (std::is_convertible_v<T, std::string_view>)
            WriteText(writer, value);
        else
            writer.Write<T>(value);
    };
    (write(values), ...);
    return bytes;
}

} // namespace LocalWorld
