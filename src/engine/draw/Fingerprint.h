#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <type_traits>

namespace Engine {

// One number for all that went into a picture: if it is the same as before, so is the picture.
class Fingerprint {
public:
    // Adds the bytes of the values, so these must be numbers, or made of numbers without gaps between them.
    template <class... Parts>
    Fingerprint& Add(const Parts&... parts) {
        static_assert((std::is_trivially_copyable_v<Parts> && ...));
        (AddBytes(&parts, sizeof parts), ...);
        return *this;
    }

    Fingerprint& AddBytes(const void* bytes, std::size_t count) {
        for (std::size_t done = 0; done < count; done += sizeof number) {
            std::uint64_t word = 0;
            std::memcpy(&word, static_cast<const char*>(bytes) + done, std::min(sizeof word, count - done));
            number = (number ^ word) * 0x9E3779B97F4A7C15u;
            number = (number ^ number >> 32) + 1;
        }
        return *this;
    }

    bool operator==(const Fingerprint&) const = default;

private:
    std::uint64_t number = 0;
};

} // namespace Engine
