#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/core/Value.h"

// Values by name, in order: parameters of statements and of addresses, as in {{"id", 5}, {"name", "x"}}.
using NamedValues = OrderedMap<std::string, Value>;

// A number, text or flag as text; empty for none. Throws std::invalid_argument for anything else.
std::string ValueText(const Value& value);
// Any kind of whole number; none for everything else, flags too.
std::optional<std::int64_t> ValueInteger(const Value& value);
