/*
 * Reads and writes a text as its length followed by its bytes, with the length in groups of seven
 * bits, lowest group first.
 */
#include "localworld/battle/ChannelPackets.h"

namespace LocalWorld {

std::string_view ReadText(BinaryReader& reader) {
    std::size_t length = 0;
    for (int shift = 0; shift < 28; shift += 7) {
        const auto byte = reader.Read<std::uint8_t>();
        length |= std::size_t{byte & 127U} << shift;
        if (byte < 128) return reader.ReadBytes(length);
    }
    reader.Fail(); // longer than any packet
    return {};
}

void WriteText(BinaryWriter& writer, std::string_view text) {
    std::size_t length = text.size();
    // A length of 300 becomes 172 and 2: its low seven bits, 44, plus 128, then 300 >> 7.
    for (; length >= 128; length >>= 7)
        writer.Write<std::uint8_t>(static_cast<std::uint8_t>(length | 128));
    writer.Write<std::uint8_t>(static_cast<std::uint8_t>(length));
    writer.WriteBytes(text);
}

} // namespace LocalWorld
