/*
 * Fills the chest panel with the chest's name, tinted by its quality, its description and its
 * icon. The description depends on the dynamic type of the prototype.
 */
#include "ui/shop/preview/BoxDescribePresenter.h"

#include "data/config/ConfigManager.h"
#include "data/records/chests/ChestPrototypes.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/ChestOdds.h"

namespace Client::UI::Shop {

namespace {

std::string Description(const ItemPrototype& chest) {
    if (const auto* random = dynamic_cast<const RandomChestPrototype*>(&chest))
        return Common::ChestText(chest, random->I18NChestDetail);
    const auto* fixed = dynamic_cast<const FixedChestPrototype*>(&chest);
    // A prototype that is neither kind of chest leaves the cast null and falls back to its general
    // item detail.
    return ConfigManager::Instance()->GetLocalization(fixed ? fixed->I18NChestDetail : chest.I18NDetail);
}

} // namespace

void BoxDescribePresenter::FlushUI(const ItemPrototype& chest) {
    titleTxt->SetText(ConfigManager::Instance()->GetLocalization(chest.I18NName));
    titleTxt->SetColor(ClientExtensions::QualityColor(chest));
    desTxt->SetText(Description(chest));
    boxIcon->SetSprite(ClientUtil::GetItemProtSprite(chest.Id));
    // The native size comes from the sprite, so this has to follow SetSprite.
    boxIcon->SetNativeSize();
}

void BoxDescribePresenter::SetBuyObjActive(bool on) {
    buyObj->SetActive(on);
    iconParentTran->SetActive(on);
}

} // namespace Client::UI::Shop
