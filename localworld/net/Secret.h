#pragma once

#include <string>

namespace LocalWorld {

// A text that nobody guesses. Throws std::runtime_error when the machine has no random bytes.
std::string NewSecret();

} // namespace LocalWorld
