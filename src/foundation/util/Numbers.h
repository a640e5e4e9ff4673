#pragma once

#include <charconv>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

// Numbers that tables write as text. Blanks around them don't count. All throw std::invalid_argument for a
// text that is no such number.
std::int32_t ParseInt(std::string_view text);
std::int64_t ParseLong(std::string_view text);
double ParseReal(std::string_view text);

// The whole text as a number; none for anything else, blanks and a plus sign included.
template <class Number>
std::optional<Number> NumberFromText(std::string_view text) {
    Number number{};
    const char* const end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, number);
    return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

// At least one piece, also of an empty text.
std::vector<std::string_view> Split(std::string_view text, char separator);
