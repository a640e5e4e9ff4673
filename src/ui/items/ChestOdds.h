#pragma once

#include <string>

#include "data/records/items/ItemPrototype.h"

namespace Client::UI::Common {

// A text of the tables about a chest. Its places {0} to {17} get the chance of each kind of output, and the
// player's luck. For a chest that draws from banks they are 0.
std::string ChestText(const ItemPrototype& chest, const std::string& key);

} // namespace Client::UI::Common
