#pragma once

#include <cstdint>
#include <string>

#include "data/records/items/ItemPrototype.h"
#include "engine/ui/Image.h"

namespace Client::UI {

// What the icons of rewards have in common.

// "×3"; nothing for a single one.
std::string AmountText(std::int32_t amount);

// Shows the mark of materials that upgrade a tank or a crew member; hides it for everything else.
void ShowMaterialChip(Engine::Image& chip, const ItemPrototype* item);

} // namespace Client::UI
