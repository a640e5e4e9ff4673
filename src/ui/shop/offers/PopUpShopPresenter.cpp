/*
 * Lays out one row or two: up to three goods hide the bottom row and enlarge the top.
 */
#include "ui/shop/offers/PopUpShopPresenter.h"

namespace Client::UI::PopUpBox {

void PopUpShopPresenter::SetCount(std::size_t count) {
    const bool hasTwoRows = count > kTopCount;
    bottomParent->SetActive(hasTwoRows);
    topParent->SetLocalScale(Engine::Vector3(hasTwoRows ? 1 : 1.25f));
}

} // namespace Client::UI::PopUpBox
