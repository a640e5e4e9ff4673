/*
 * Applies changes to property values and adds up two changes of the same type.
 */
#include "data/records/tanks/ModifyValue.h"

#include <stdexcept>
#include <string>

#include "engine/core/Math.h"
#include "foundation/util/EnumText.h"

namespace Corvane::Ironvale::Common {

namespace {

ValueType TypeNamed(std::string_view name) {
    if (const std::optional<ValueType> type = EnumFromText<ValueType>(name)) return *type;
    throw std::invalid_argument("no kind of change is named \"" + std::string(name) + "\"");
}

} // namespace

// Takes numbers outside the enum too: 2.7 becomes 2, Override, while 7 makes a type for which
// GetModifyValue gives 0.
ModifyValue::ModifyValue(float type, float value)
    : Type(static_cast<ValueType>(Engine::ToInteger(type))),
      Value(value) {}

ModifyValue::ModifyValue(std::string_view type, float value) : Type(TypeNamed(type)), Value(value) {}

float ModifyValue::GetModifyValue(float initVal, float currentVal) const {
    switch (Type) {
    // The share is taken of initVal, not of currentVal: 0.5 with 200 and 250 gives 100 + 250 =
    // 350.
    case ValueType::Ratio: return Value * initVal + currentVal;
    case ValueType::Numerical: return currentVal + Value;
    case ValueType::Override: return Value;
    }
    return 0;
}

std::optional<ModifyValue> operator+(const ModifyValue& a, const ModifyValue& b) {
    // A ratio and a number can't be summed without knowing the initial value.
    if (a.Type != b.Type) return std::nullopt;
    return ModifyValue(a.Type, a.Value + b.Value);
}

} // namespace Corvane::Ironvale::Common
