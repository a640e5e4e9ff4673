#pragma once

#include <string>

#include "data/records/items/ItemPrototype.h"

namespace Client::UI::Common {

// A text of the tables about a chest. Its places {0} to {17} get the chance of each kind of output, and the
// player's luck. Only a random chest has these; for any other they are 0.
std::string ChestText(const ItemPrototype& chest, const std::string& key);

} // namespace Client::UI::Common
