/*
 * Passes a portrait item to a ShowCard made on this controller for the call, and holds no state.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/shop/reveal/ChestPortraitPresenter.h"
#include "ui/shop/reveal/ShowCard.h"

namespace Client::UI::BattleBox {

class ChestPortraitController : public PanelController<ChestPortraitPresenter> {
public:
    void SetPortrait(const ItemPrototype& item) { ShowCard(*this).SetPortrait(item); }
};

} // namespace Client::UI::BattleBox
