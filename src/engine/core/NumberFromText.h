#pragma once

#include <charconv>
#include <optional>
#include <string_view>

namespace Engine {

// The whole text as a number; none for anything else, blanks and a plus sign included.
template <class Number>
std::optional<Number> NumberFromText(std::string_view text) {
    Number number{};
    const char* const end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, number);
    return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

} // namespace Engine
