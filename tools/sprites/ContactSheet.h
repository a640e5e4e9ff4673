#pragma once

#include "AtlasList.h"
#include "Picture.h"

namespace Sprites {

// For people to look at: the made sprites of an atlas, which lie in the folder, side by side with their
// names.
Picture ContactSheet(const AtlasList& atlas, const std::filesystem::path& folder);

} // namespace Sprites
