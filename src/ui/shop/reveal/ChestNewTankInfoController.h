/*
 * Offers one call for tanks and one for decorations, which differ only in the flag they pass; the
 * presenter refuses an item whose type doesn't match it.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/shop/reveal/ChestNewTankInfoPresenter.h"
#include "ui/shop/reveal/ShowCard.h"

namespace Client::UI::BattleBox {

class ChestNewTankInfoController : public PanelController<ChestNewTankInfoPresenter> {
public:
    void SetNewTankInfo(const ItemPrototype& item) { ShowCard(*this).SetNewTankInfo(item, false); }
    void SetNewTankDecorationInfo(const ItemPrototype& item) { ShowCard(*this).SetNewTankInfo(item, true); }
    void CloseEffect() { Presenter().CloseEffect(); }
};

} // namespace Client::UI::BattleBox
