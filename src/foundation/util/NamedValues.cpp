#include "foundation/util/NamedValues.h"

#include <stdexcept>

#include "engine/core/Text.h"

namespace {

template <class... Types>
std::optional<std::int64_t> OneOf(const Value& value) {
    std::optional<std::int64_t> number;
    const auto take = [&](const auto* content) {
        if (content) number = static_cast<std::int64_t>(*content);
        return content != nullptr;
    };
    (void)(take(value.Find<Types>()) || ...);
    return number;
}

} // namespace

std::optional<std::int64_t> ValueInteger(const Value& value) {
    return OneOf<std::int32_t, std::int64_t, std::uint32_t, std::uint64_t, std::int16_t, std::uint16_t,
                 std::int8_t, std::uint8_t, long long, unsigned long long>(value);
}

std::string ValueText(const Value& value) {
    if (value.IsNone()) return {};
    if (const std::string* text = value.Find<std::string>()) return *text;
    if (const bool* flag = value.Find<bool>()) return *flag ? "True" : "False";
    if (const float* number = value.Find<float>()) return Engine::NumberText(*number);
    if (const double* number = value.Find<double>()) return Engine::NumberText(*number);
    if (const auto* number = value.Find<unsigned long>()) return std::to_string(*number);
    if (const auto* number = value.Find<unsigned long long>()) return std::to_string(*number);
    if (const auto number = ValueInteger(value)) return std::to_string(*number);
    throw std::invalid_argument("no text for a " + Engine::TypeName(value.Type()));
}
