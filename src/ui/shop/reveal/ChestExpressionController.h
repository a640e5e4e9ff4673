/*
 * Passes an expression item to a ShowCard made on this controller for the one call, and keeps no
 * state.
 */
#pragma once

#include "ui/framework/PanelController.h"
#include "ui/shop/reveal/ChestExpressionPresenter.h"
#include "ui/shop/reveal/ShowCard.h"

namespace Client::UI::BattleBox {

class ChestExpressionController : public PanelController<ChestExpressionPresenter> {
public:
    void SetExpression(const ItemPrototype& item) { ShowCard(*this).SetExpression(item); }
};

} // namespace Client::UI::BattleBox
