#pragma once

#include <string>

#include "data/records/items/ItemPrototype.h"

namespace Client::UI::Common {

// A text of the tables about a chest, with the chances of each kind of output and the player's luck in its
// places {0} to {17}. A chest that draws from banks has neither.
std::string ChestText(const ItemPrototype& chest, const std::string& key);

} // namespace Client::UI::Common
