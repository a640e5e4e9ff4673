#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

static_assert(std::endian::native == std::endian::little);

// Appends little-endian values to bytes that somebody else keeps. Fail says that something couldn't be
// written: what was begun is then not sent.
class BinaryWriter {
public:
    explicit BinaryWriter(std::string& bytes) : bytes(bytes) {}

    // The type is always named: it is what stands on the wire.
    template <class T>
    void Write(std::type_identity_t<T> value) {
        static_assert(std::is_arithmetic_v<T> || std::is_enum_v<T>);
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void WriteBytes(std::string_view content) { bytes.append(content); }
    // A string's length comes first, in groups of 7 bits, the lowest in front.
    void WriteString(std::string_view text) {
        for (auto left = static_cast<std::uint32_t>(text.size());; left >>= 7) {
            Write<std::uint8_t>(static_cast<std::uint8_t>((left & 0x7f) | (left > 0x7f ? 0x80 : 0)));
            if (left <= 0x7f) break;
        }
        WriteBytes(text);
    }

    void Fail() { failed = true; }
    bool Failed() const { return failed; }

private:
    std::string& bytes;
    bool failed = false;
};
