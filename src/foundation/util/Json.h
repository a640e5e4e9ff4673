#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include <nlohmann/json.hpp>

// A JSON value that keeps the order of its members.
using Json = nlohmann::ordered_json;

// Parses JSON that comes from outside. The result is discarded (is_discarded) when the text is broken, or
// nested deeper than any honest one: copying and printing such a value would use up the stack.
Json ReadForeignJson(std::string_view text);

// Numbers of tables and servers. One that is written with a decimal point has the integer value 0; whatever
// is no number reads as 0.
inline std::int64_t JsonInteger(const Json& element) {
    return element.is_number_integer() ? element.get<std::int64_t>() : 0;
}
inline float JsonFloat(const Json& element) { return element.is_number() ? element.get<float>() : 0; }
// A member that may be missing, or no text.
inline std::string JsonText(const Json& object, const char* key) {
    const auto member = object.find(key);
    return member != object.end() && member->is_string() ? member->get<std::string>() : "";
}
