/*
 * Shows an expression by handing its sprite and this panel's widgets to the inherited
 * ShowPictureCard; the two backgrounds go in together as one list.
 */
#include "ui/shop/reveal/ChestExpressionPresenter.h"

#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::BattleBox {

void ChestExpressionPresenter::SetExpression(const ItemPrototype& item) {
    ShowPictureCard(item, ClientExtensions::GetSprite(item),
                    {*infoExpressionName,
                     *infoExpressionIcon,
                     *itemExpressionIcon,
                     {infoExpressionBg, itemExpressionBg},
                     expressionItem});
}

} // namespace Client::UI::BattleBox
