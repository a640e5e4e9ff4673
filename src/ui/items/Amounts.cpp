/*
 * Words the amount of a reward and sets its material chip; an amount of zero or below gives no
 * text either, and a null item hides the chip.
 */
#include "ui/items/Amounts.h"

#include "engine/scene/Object.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI {

std::string AmountText(std::int32_t amount) { return amount > 1 ? "×" + std::to_string(amount) : ""; }

void ShowMaterialChip(Engine::Image& chip, const ItemPrototype* item) {
    const bool isShown = item && (item->IsTankMaterial() || item->IsCrewMaterial());
    chip.GetObject()->SetActive(isShown);
    if (isShown) chip.SetSprite(ClientUtil::GetItemMaterial(*item));
}

} // namespace Client::UI
