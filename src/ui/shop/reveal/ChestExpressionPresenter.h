/*
 * Declares the widgets of the expression panel, info ones for the large card and item ones for the
 * small, which SetExpression lends to ShowPictureCard.
 */
#pragma once

#include "ui/shop/reveal/ChestCardPresenter.h"

namespace Client::UI::BattleBox {

class ChestExpressionPresenter : public ChestCardPresenter {
public:
    void SetExpression(const ItemPrototype& item);

private:
    Engine::Ref<Engine::Text> infoExpressionName;
    Engine::Ref<Engine::Image> infoExpressionIcon, infoExpressionBg, itemExpressionIcon, itemExpressionBg;
    Engine::Ref<Engine::Object> expressionItem; // the small card
};

} // namespace Client::UI::BattleBox
