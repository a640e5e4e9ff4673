#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/core/NumberFromText.h"

// Numbers that tables write as text. Blanks around them don't count. All throw std::invalid_argument for a
// text that is no such number.
std::int32_t ParseInt(std::string_view text);
std::int64_t ParseLong(std::string_view text);
double ParseReal(std::string_view text);

using Engine::NumberFromText;

// For numbers from outside: a sum that the type of the first can't hold gives that type's nearest end.
template <std::signed_integral Number, std::signed_integral... More>
Number SaturatingSum(Number first, More... more) {
    using Limits = std::numeric_limits<Number>;
    return static_cast<Number>(
        std::clamp<__int128>((__int128{first} + ... + more), Limits::min(), Limits::max()));
}

// Gives at least one piece, also for an empty text.
std::vector<std::string_view> Split(std::string_view text, char separator);
