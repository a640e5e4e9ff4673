#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace Engine {

// One argument of a composite format. Keeps what it was given only as long as the formatting call lasts.
class FormatArg {
public:
    FormatArg(std::string_view text) : value(text) {}
    FormatArg(const std::string& text) : value(std::string_view(text)) {}
    FormatArg(const char* text) : value(text ? std::string_view(text) : std::string_view()) {}
    FormatArg(bool flag) : value(flag ? std::string_view("True") : std::string_view("False")) {}
    FormatArg(char letter) : value(std::string(1, letter)) {}
    template <std::signed_integral T>
    FormatArg(T number) : value(static_cast<std::int64_t>(number)) {}
    template <std::unsigned_integral T>
    FormatArg(T number) : value(static_cast<std::uint64_t>(number)) {}
    FormatArg(float number) : value(number) {}
    FormatArg(double number) : value(number) {}
    template <class T>
        requires std::is_enum_v<T>
    FormatArg(T number) : FormatArg(static_cast<std::underlying_type_t<T>>(number)) {}

    // The text under a format word such as "D3", "F2", "N0", "P1", "X8" or a picture such as "#,##0.00".
    std::string ToText(std::string_view format) const;

private:
    std::variant<std::string_view, std::string, std::int64_t, std::uint64_t, float, double> value;
};

// Fills {0}, {1,8} and {2:F1} of a text that may come from tables, servers or players. Never throws: a place
// without argument or an open brace stays as it is written. "{{" and "}}" are single braces.
std::string FormatList(std::string_view format, std::span<const FormatArg> args);

template <class... Args>
std::string Format(std::string_view format, const Args&... args) {
    if constexpr (sizeof...(Args) == 0) {
        return FormatList(format, {});
    } else {
        const FormatArg list[] = {FormatArg(args)...};
        return FormatList(format, list);
    }
}

} // namespace Engine
