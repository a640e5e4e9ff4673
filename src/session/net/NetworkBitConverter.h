/*
 * Turns whole numbers into bytes and back without regard to the byte order of the machine.
 */
#pragma once

#include <concepts>
#include <cstddef>
#include <string_view>
#include <type_traits>

namespace Corvane::Tidewire::Common::Net {

// Whole numbers in network order, the highest byte first.
class NetworkBitConverter {
public:
    template <std::integral T>
    static void GetBytes(T value, char* bytes) {
        auto rest = static_cast<std::make_unsigned_t<T>>(value);
        // Fills from the last byte to the first: the 16-bit number 258 (0x0102) becomes 01 02.
        for (std::size_t i = sizeof(T); i-- > 0; rest = static_cast<decltype(rest)>(rest >> 4 >> 4))
            bytes[i] = static_cast<char>(rest & 0xFF);
    }

    // Reads sizeof(T) bytes.
    template <std::integral T>
    static T To(const char* bytes) {
        std::make_unsigned_t<T> value = 0;
        // The cast to unsigned char keeps a byte such as 0xFF from being extended with its sign
        // and spoiling the higher bytes.
        for (std::size_t i = 0; i < sizeof(T); ++i)
            value = static_cast<decltype(value)>(value << 4 << 4 | static_cast<unsigned char>(bytes[i]));
        return static_cast<T>(value);
    }
};

} // namespace Corvane::Tidewire::Common::Net
