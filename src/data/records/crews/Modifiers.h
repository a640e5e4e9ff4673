#pragma once

#include <string_view>
#include <vector>

#include "data/records/tanks/ModifyValue.h"

namespace Corvane::Ironvale::Common::Prototype {

// [[component or module type, property id, kind of change, value], ...]. Throws std::invalid_argument for a
// text of another form.
std::vector<PropertyModifier> ParseModifiers(std::string_view text);

} // namespace Corvane::Ironvale::Common::Prototype
