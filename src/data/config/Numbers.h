#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

// Numbers that tables write as text. Blanks around them don't count. All throw std::invalid_argument for a
// text that is no such number.
std::int32_t ParseInt(std::string_view text);
std::int64_t ParseLong(std::string_view text);
double ParseReal(std::string_view text);

std::string_view Trimmed(std::string_view text);
// At least one piece, also of an empty text.
std::vector<std::string_view> Split(std::string_view text, char separator);
