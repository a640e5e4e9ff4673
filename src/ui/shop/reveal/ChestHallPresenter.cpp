/*
 * Shows a hall through the inherited ShowPictureCard, with its picture found by item.Icon among
 * the "Hall" sprites.
 */
#include "ui/shop/reveal/ChestHallPresenter.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::BattleBox {

void ChestHallPresenter::SetHall(const ItemPrototype& item) {
    ShowPictureCard(item, ClientUtil::GetSprite("Hall", item.Icon),
                    {*infoHallName, *infoHallIcon, *itemHallIcon, {itemHallBg}, hallItem});
}

} // namespace Client::UI::BattleBox
