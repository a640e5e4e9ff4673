/*
 * Shows the progress chip for tank and crew materials. ShowFor sets the visibility and then fills
 * the chip through FlushChipData, which checks the item again because it can also be called alone.
 * Both kinds share the same bar views and differ in where the progress comes from.
 */
#include "ui/shop/offers/TankChipIconController.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/shop/MaterialBar.h"

namespace Client::UI::PopUpBox {

void TankChipIconController::FlushChipData(const Pb::PlayerItem& item) {
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    // Leaves before any view is touched, so a chip keeps its last content for other items.
    if (!prototype || !(prototype->IsTankMaterial() || prototype->IsCrewMaterial())) return;
    chipImg->SetSprite(ClientUtil::GetItemMaterial(*prototype));
    if (prototype->IsTankMaterial())
        ShowTankChip(*prototype);
    else
        ShowCrewChip(*prototype);
    // The amount this reward adds, apart from the bar's own text in chipNumTxt.
    addNumTxt->SetText(Engine::Format("×{0}", item.value()));
}

void TankChipIconController::ShowTankChip(const ItemPrototype& material) {
    Shop::MaterialBar{*fillSld, *fillImg, *chipNumTxt, sldSpArr}.Show(
        Shop::MaterialProgress::OfTank(material.Id, true));
}

void TankChipIconController::ShowCrewChip(const ItemPrototype& material) {
    Shop::MaterialBar{*fillSld, *fillImg, *chipNumTxt, sldSpArr}.ShowItem(material);
}

void TankChipIconController::ShowFor(const Pb::PlayerItem& item) {
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    // An unknown item counts as no material and hides the chip; FlushChipData then returns early
    // for it.
    GetObject()->SetActive(prototype && (prototype->IsTankMaterial() || prototype->IsCrewMaterial()));
    FlushChipData(item);
}

} // namespace Client::UI::PopUpBox
