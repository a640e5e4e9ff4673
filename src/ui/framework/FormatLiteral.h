#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "engine/core/Format.h"
#include "engine/draw/TextLayout.h"

namespace Client::UI {

// Like Format, for texts with mark-up. Mark-up in the arguments isn't obeyed: they are shown as written, as
// names of players and groups must be.
template <class... Args>
std::string FormatLiteral(std::string_view format, const Args&... args) {
    const auto literal = []<class T>(const T& argument) {
        if constexpr (std::convertible_to<const T&, std::string_view>)
            return Engine::TextLayout::Escaped(argument);
        else
            return argument;
    };
    return Engine::Format(format, literal(args)...);
}

} // namespace Client::UI
