#pragma once

#include "Studio.h"

namespace Sprites {

// A picture for people to look at: the sprites of an atlas side by side with their names.
Picture ContactSheet(const AtlasList& atlas, const Studio& studio);

} // namespace Sprites
