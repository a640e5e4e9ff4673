#include "foundation/util/NamedValues.h"

#include <concepts>
#include <cstdint>
#include <stdexcept>

#include "engine/core/Text.h"

namespace {

// Writes the text when the box holds one of the types.
template <class... Types>
bool WriteOneOf(const Value& value, std::string& text) {
    const auto write = [&]<class T>(const T* content) {
        if (!content) return false;
        if constexpr (std::floating_point<T>)
            text = Engine::NumberText(*content);
        else
            text = std::to_string(*content);
        return true;
    };
    return (write(value.Find<Types>()) || ...);
}

} // namespace

std::string ValueText(const Value& value) {
    if (value.IsNone()) return {};
    if (const std::string* text = value.Find<std::string>()) return *text;
    if (const bool* flag = value.Find<bool>()) return *flag ? "True" : "False";
    std::string text;
    if (WriteOneOf<std::int32_t, std::int64_t, float, double, std::uint32_t, std::uint64_t, std::int16_t,
                   std::uint16_t, std::int8_t, std::uint8_t, long long, unsigned long long>(value, text))
        return text;
    throw std::invalid_argument("no text for a " + Engine::TypeName(value.Type()));
}
