#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace Corvane::Tidewire::Common::Net {

// Cuts whole packets out of a stream of bytes by the length that each of them begins with.
class PacketAssembly {
public:
    static constexpr std::int32_t PacketMinLen = 17;
    static constexpr std::int32_t PacketMaxLen = 20'971'520;

    // Gets one whole packet, which is valid only during the call. False drops the rest of the chunk.
    using Sink = std::function<bool(std::string_view packet)>;

    // Throws std::runtime_error for a length out of range: nothing behind it can be read any more.
    void Add(std::string_view chunk, const Sink& sink);
    void Clear() { held = {}; }

    std::size_t Held() const { return held.size(); }     // bytes of an incomplete packet
    std::size_t Room() const { return held.capacity(); } // the memory reserved for them

private:
    static std::size_t GetPacketLen(std::string_view bytes);

    std::string held;
};

} // namespace Corvane::Tidewire::Common::Net
