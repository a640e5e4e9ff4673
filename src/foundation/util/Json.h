#pragma once

#include <cstdint>

#include <nlohmann/json.hpp>

// A JSON value that keeps the order of its members.
using Json = nlohmann::ordered_json;

// Numbers of tables and servers. One that is written with a decimal point has the integer value 0; whatever
// is no number reads as 0.
inline std::int64_t JsonInteger(const Json& element) {
    return element.is_number_integer() ? element.get<std::int64_t>() : 0;
}
inline float JsonFloat(const Json& element) { return element.is_number() ? element.get<float>() : 0; }
