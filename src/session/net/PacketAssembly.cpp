/*
 * Cuts packets out of chunks that may end anywhere. A packet that lies whole in a chunk goes to
 * the sink as a view, without a copy; the pieces of a split one are collected in held across calls
 * of Add.
 */
#include "session/net/PacketAssembly.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/core/Format.h"
#include "session/net/NetworkBitConverter.h"
#include "session/net/ServicePacket.h"

namespace Corvane::Tidewire::Common::Net {

// Needs at least four bytes. The length is signed, so one with the top bit set is negative and
// fails the lower bound.
std::size_t PacketAssembly::GetPacketLen(std::string_view bytes) {
    const auto length = NetworkBitConverter::To<std::int32_t>(bytes.data());
    if (length < PacketMinLen || length > PacketMaxLen)
        throw std::runtime_error(
            Engine::Format("packet length 0X{0:X8} invaild, must be [0X{1:X8}, 0X{2:X8}]",
                           static_cast<std::uint32_t>(length), PacketMinLen, PacketMaxLen));
    return static_cast<std::size_t>(length);
}

void PacketAssembly::Add(std::string_view chunk, const Sink& sink) {
    constexpr std::size_t kPrefix = ServicePacket::HeadLenLen;
    const auto hold = [&](std::size_t size) {
        size = std::min(size, chunk.size());
        // Grows with the bytes that came, not with the announced length.
        held.append(chunk.substr(0, size));
        chunk.remove_prefix(size);
    };
    while (!chunk.empty()) {
        if (held.empty() && chunk.size() >= kPrefix) {
            const std::size_t length = GetPacketLen(chunk);
            if (length <= chunk.size()) {
                const std::string_view packet = chunk.substr(0, length);
                chunk.remove_prefix(length);
                if (!sink(packet)) return;
                continue;
            }
        }
        if (held.size() < kPrefix) hold(kPrefix - held.size());
        if (held.size() < kPrefix) return;
        const std::size_t length = GetPacketLen(held);
        // The length includes the prefix: with a length of 100 and 30 bytes held, 70 are still
        // wanted.
        hold(length - held.size());
        if (held.size() < length) return;
        // held is emptied before the sink runs, so the sink may call Clear without destroying the
        // packet it is reading.
        const std::string packet = std::exchange(held, {});
        if (!sink(packet)) return;
    }
}

} // namespace Corvane::Tidewire::Common::Net
