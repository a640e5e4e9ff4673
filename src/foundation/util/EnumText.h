#pragma once

#include <array>
#include <charconv>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include <strings.h>

// The names of an enumeration's members, as tables and log lines use them. Members lie between 0 and
// EnumLimit.
template <class E>
inline constexpr int EnumLimit = 255;

namespace EnumTextDetail {

// "... Number = Some::Color::Red; ..." or "... = (Some::Color)7; ..."
template <class E, E Number>
constexpr std::string_view Signature() {
    return __PRETTY_FUNCTION__;
}

// Where the name begins in a signature. It is looked for only once, since doing so for each member would be
// too much for the compiler.
template <class E>
inline constexpr std::size_t valuePlace = Signature<E, E{}>().find("Number = ") + 9;

template <class E, E Number>
constexpr std::string_view NameOf() {
    const std::string_view value = Signature<E, Number>().substr(valuePlace<E>);
    if (value.front() == '(') return {};
    const std::string_view name = value.substr(0, value.find_first_of(";]"));
    return name.substr(name.rfind(':') + 1);
}

template <class E, int... N>
constexpr std::array<std::string_view, sizeof...(N)> NamesOf(std::integer_sequence<int, N...>) {
    return {NameOf<E, static_cast<E>(N)>()...};
}

template <class E>
inline constexpr auto names = NamesOf<E>(std::make_integer_sequence<int, EnumLimit<E> + 1>());

} // namespace EnumTextDetail

// The member's name; the number for a value that no member has.
template <class E>
std::string EnumText(E value) {
    const auto number = static_cast<std::int64_t>(value);
    const auto& names = EnumTextDetail::names<E>;
    if (number >= 0 && number < static_cast<std::int64_t>(names.size()) && !names[number].empty())
        return std::string(names[number]);
    return std::to_string(number);
}

// A member by its name in any case, or by a number; none for another text.
template <class E>
std::optional<E> EnumFromText(std::string_view text) {
    std::underlying_type_t<E> number = 0;
    const char* const end = text.data() + text.size();
    if (const auto read = std::from_chars(text.data(), end, number);
        read.ec == std::errc() && read.ptr == end)
        return static_cast<E>(number);
    for (std::size_t i = 0; i < EnumTextDetail::names<E>.size(); ++i) {
        const std::string_view name = EnumTextDetail::names<E>[i];
        if (!name.empty() && name.size() == text.size() &&
            strncasecmp(name.data(), text.data(), name.size()) == 0)
            return static_cast<E>(i);
    }
    return std::nullopt;
}
