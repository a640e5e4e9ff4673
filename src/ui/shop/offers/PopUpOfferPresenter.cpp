/*
 * Writes the localized title and description of a pop-up into its widgets and requests the
 * background picture.
 */
#include "ui/shop/offers/PopUpOfferPresenter.h"

#include "data/config/ConfigManager.h"
#include "program/GameImageLoaderManager.h"

namespace Client::UI::PopUpBox {

void PopUpOfferPresenter::SetTitle(const PopupPropertyPrototype& property) {
    const ConfigManager& tables = *ConfigManager::Instance();
    titleTxt->SetText(tables.GetLocalization(property.I18NTitle));
    if (desTxt) desTxt->SetText(tables.GetLocalization(property.I18NDesc));
    // With an empty path nothing is loaded, and the image keeps what it already shows.
    if (!property.Background.empty())
        GameImageLoaderManager::instance->LoaderSpriteByPath(bgImg, property.Id, property.Background,
                                                             LoaderType::PopUp);
}

} // namespace Client::UI::PopUpBox
