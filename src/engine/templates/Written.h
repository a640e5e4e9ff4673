#pragma once

#include <string_view>
#include <vector>

// How lists stand in an attribute.
namespace Engine::Written {

// What stands between the signs, without blanks around it.
std::vector<std::string_view> Parts(std::string_view text, char sign);
std::vector<std::string_view> Words(std::string_view text);
// Throws std::invalid_argument when one isn't a number.
std::vector<float> Numbers(std::string_view text);

} // namespace Engine::Written
