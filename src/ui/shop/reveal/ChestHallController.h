/*
 * Passes a hall item to a ShowCard made on this controller for the call, keeping nothing itself.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/shop/reveal/ChestHallPresenter.h"
#include "ui/shop/reveal/ShowCard.h"

namespace Client::UI::BattleBox {

class ChestHallController : public PanelController<ChestHallPresenter> {
public:
    void SetHall(const ItemPrototype& item) { ShowCard(*this).SetHall(item); }
};

} // namespace Client::UI::BattleBox
