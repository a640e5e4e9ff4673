/*
 * Shows a portrait by lending the item's sprite and this panel's widgets to the inherited
 * ShowPictureCard.
 */
#include "ui/shop/reveal/ChestPortraitPresenter.h"

#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::BattleBox {

void ChestPortraitPresenter::SetPortrait(const ItemPrototype& item) {
    ShowPictureCard(
        item, ClientExtensions::GetSprite(item),
        {*infoPortraitName, *infoPortraitIcon, *itemPortraitIcon, {itemPortraitBg}, portraitItem});
}

} // namespace Client::UI::BattleBox
