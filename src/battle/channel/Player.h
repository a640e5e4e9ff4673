#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Value.h"

namespace Volley {

// Somebody who takes part in the channel.
struct Player {
    std::int64_t id = 1;
    std::string name = "Guest";
    Value data;        // whatever he carries with him
    std::string token; // a secret: lets the own player in
};

} // namespace Volley
