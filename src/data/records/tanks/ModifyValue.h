#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace Corvane::Ironvale::Common {

// How a change works on a value.
enum class ValueType : std::int32_t {
    Ratio = 0,     // adds a share of the initial value
    Numerical = 1, // adds a number
    Override = 2,  // takes the place of the value
};

// One change of a property. Changes by ratio and by number are undone by the same change with the value
// negated.
struct ModifyValue {
    ModifyValue() = default;
    ModifyValue(ValueType type, float value) : Type(type), Value(value) {}
    // Takes the type as lists of buffs and effects give it, as their first number; its fraction is dropped.
    ModifyValue(float type, float value);
    // The type by its name, in any case. Throws std::invalid_argument for another text.
    ModifyValue(std::string_view type, float value);

    // 0 for a type that is none of the three.
    float GetModifyValue(float initVal, float currentVal) const;

    ValueType Type = ValueType::Ratio;
    float Value = 0;
};

// None for changes of different types.
std::optional<ModifyValue> operator+(const ModifyValue& a, const ModifyValue& b);

// A change of one property of one part of a tank, as decorations and crew members bring it.
struct PropertyModifier {
    PropertyModifier() = default;
    PropertyModifier(std::int32_t componentId, std::int32_t propertyId, ValueType type, float value)
        : ComponentId(componentId),
          PropertyId(propertyId),
          Value(type, value) {}

    std::int32_t ComponentId = 0; // 30 for the tank as a whole, else a module type
    std::int32_t PropertyId = 0;  // a TankPropertyId
    ModifyValue Value;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::ModifyValue;
using Corvane::Ironvale::Common::PropertyModifier;
using Corvane::Ironvale::Common::ValueType;
