#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/util/Json.h"

// How tables write values as JSON. All throw std::invalid_argument, with the text that is wrong, for a value
// of another form.

// None for an empty text.
Json ParseJson(std::string_view text);
// An empty list for an empty text.
Json ParseJsonList(std::string_view text);
Json ParseJsonObject(std::string_view text);

const Json& JsonAt(const Json& list, std::size_t index);
const Json& JsonAt(const Json& object, std::string_view member);

const std::string& JsonText(const Json& text);
// The number without its fraction. One that is written without a point is taken exactly.
std::int32_t JsonWhole(const Json& number);
inline std::int32_t JsonWhole(const Json& list, std::size_t index) { return JsonWhole(JsonAt(list, index)); }
