#include "foundation/util/Numbers.h"

#include <stdexcept>
#include <string>

#include "engine/core/Text.h"

namespace {

template <class Number>
Number Parse(std::string_view text, const char* wanted) {
    std::string_view digits = Engine::Trimmed(text);
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
    if (const auto number = NumberFromText<Number>(digits)) return *number;
    throw std::invalid_argument('"' + std::string(text) + "\" is no " + wanted);
}

} // namespace

std::int32_t ParseInt(std::string_view text) { return Parse<std::int32_t>(text, "whole number that fits"); }

std::int64_t ParseLong(std::string_view text) { return Parse<std::int64_t>(text, "whole number that fits"); }

double ParseReal(std::string_view text) { return Parse<double>(text, "number"); }

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (;;) {
        const std::size_t end = text.find(separator);
        pieces.push_back(text.substr(0, end));
        if (end == text.npos) return pieces;
        text.remove_prefix(end + 1);
    }
}
