#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <type_traits>

static_assert(std::endian::native == std::endian::little);

// Reads little-endian values. Past the end, and after any other failure, it gives zeros: ask Failed once,
// when everything is read.
class BinaryReader {
public:
    explicit BinaryReader(std::string_view bytes) : bytes(bytes), start(bytes.data()) {}

    template <class T>
    T Read() {
        static_assert(std::is_arithmetic_v<T> || std::is_enum_v<T>);
        T value{};
        if (const std::string_view source = ReadBytes(sizeof value); !source.empty())
            std::memcpy(&value, source.data(), sizeof value);
        return value;
    }
    // Part of the bytes that are read; empty when so many aren't left.
    std::string_view ReadBytes(std::size_t count) {
        if (failed || count > bytes.size()) {
            failed = true;
            return {};
        }
        const std::string_view part = bytes.substr(0, count);
        bytes.remove_prefix(count);
        return part;
    }

    // A string's length comes first, in groups of 7 bits, the lowest in front.
    std::string_view ReadString() {
        std::uint64_t size = 0;
        for (int shift = 0; shift < 32; shift += 7) {
            const std::uint8_t group = Read<std::uint8_t>();
            size |= static_cast<std::uint64_t>(group & 0x7f) << shift;
            if (!(group & 0x80)) return ReadBytes(size);
        }
        failed = true;
        return {};
    }

    std::size_t Left() const { return bytes.size(); }
    std::size_t Position() const { return static_cast<std::size_t>(bytes.data() - start); }
    void Fail() { failed = true; }
    bool Failed() const { return failed; }

private:
    std::string_view bytes;
    const char* start;
    bool failed = false;
};
