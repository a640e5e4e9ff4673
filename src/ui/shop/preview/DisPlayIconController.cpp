/*
 * Fills the row of cells in a preview and reports taps on them. ShowItems works on a pool of cells
 * that the caller keeps, and SetData stores the item and the callback in the cell, so that a later
 * tap can hand both the item and the cell back.
 */
#include "ui/shop/preview/DisPlayIconController.h"

#include "data/config/ConfigManager.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/Amounts.h"
#include "ui/shop/MaterialBar.h"
#include "ui/shop/ShopLooks.h"

namespace Client::UI::Shop {

void DisPlayIconController::SetData(const Pb::PlayerItem& item, TapFunc tapped, bool isSelected) {
    playerItem = item;
    backFunc = std::move(tapped);
    itemNumTxt->SetText(AmountText(item.value()));
    imgScale->SetImageScale(ClientUtil::GetItemProtSprite(item.id()));
    selectObj->SetActive(isSelected);
    ShowMaterial(item);
}

// Only a tank's material gets a bar. For other items, and for an id without a prototype, progress
// stays empty and the bar is hidden, which matters because a reused cell may still show the bar of
// its previous item.
void DisPlayIconController::ShowMaterial(const Pb::PlayerItem& item) {
    const Ptr<ItemPrototype> prototype = ConfigManager::Instance()->GetItem(item.id());
    const auto progress =
        prototype && prototype->IsTankMaterial() ? MaterialProgress::OfTank(item.id()) : std::nullopt;
    chipObj->SetActive(progress.has_value());
    if (!progress) return;
    fillImg->SetSprite(sldSpArr.at(progress->IsEnough() ? 1 : 0));
    fillImg->SetFill(progress->Share());
    chipNumTxt->SetText(progress->Words());
}

void DisPlayIconController::OnIconClick() {
    if (backFunc) backFunc(playerItem, Cell(this));
}

DisPlayIconController::Cell DisPlayIconController::ShowItems(std::vector<Cell>& cells,
                                                             const Engine::Ref<Engine::Object>& parent,
                                                             const ItemList& items, std::int32_t selectedId,
                                                             const TapFunc& tapped) {
    Cell selected;
    std::size_t used = 0;
    for (const Pb::PlayerItem& item : items) {
        // With 3 cells and 5 items, two cells are created here; with 3 cells and 2 items none is,
        // and the loop below hides the third.
        if (used == cells.size())
            cells.push_back(ClientUtil::Create("UI/Shop/DisPlayIcon", parent)->Get<DisPlayIconController>());
        const Cell& cell = cells[used++];
        cell->GetObject()->SetActive(true);
        if (item.id() == selectedId) selected = cell;
        cell->SetData(item, tapped, item.id() == selectedId);
    }
    for (; used < cells.size(); ++used)
        cells[used]->GetObject()->SetActive(false);
    return selected;
}

} // namespace Client::UI::Shop
