/*
 * Turns a hex colour text into four parts between 0 and 1, refusing anything malformed.
 */
#pragma once

#include <charconv>
#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/core/Math.h"

namespace Engine {

// "#rrggbb" or "#rrggbbaa"; none for anything else.
inline std::optional<Color> ReadHexColor(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
    const char* const last = text.data() + text.size();
    std::uint32_t bits = 0;
    // Stops at the first letter that is no hex digit, which the test of end then catches.
    const auto [end, error] = std::from_chars(text.data() + 1, last, bits, 16);
    if (error != std::errc() || end != last) return std::nullopt;
    // Six digits get full alpha: "#ff8000" becomes ff8000ff, so red is 1 and green 128/255.
    if (text.size() == 7) bits = bits << 8 | 0xff;
    const auto part = [&](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

} // namespace Engine
