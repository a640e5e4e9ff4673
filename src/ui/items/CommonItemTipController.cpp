/*
 * Turns items, goods and skills into the words and the name's colour that the tip shows. Each
 * method looks up its texts in the tables of ConfigManager and passes them on with position and
 * offset. Whether a call opens the tip or hides it is decided in the presenter's Show.
 */
#include "ui/items/CommonItemTipController.h"

#include "data/config/ConfigManager.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/items/ChestOdds.h"

using Engine::Vector3;

namespace Client::UI::Common {

void CommonItemTipController::ShowItem(const ItemPrototype& item, const Vector3& position, float offsetY) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Engine::Color color = ClientExtensions::QualityColor(item);
    // The descriptions of these chests go through ChestText, which fills in chances and luck;
    // other descriptions are taken from the tables as they are.
    const bool isDrawn = item.IsRandomChest() || item.IsVantaroChest();
    Presenter().Show(
        {.name = tables.GetLocalization(item.I18NName),
         .description = isDrawn ? ChestText(item, item.I18NDetail) : tables.GetLocalization(item.I18NDetail)},
        &color, position, offsetY);
}

void CommonItemTipController::ShowGood(const Good& good, const Vector3& position, float offsetY) {
    const ConfigManager& tables = *ConfigManager::Instance();
    // A colour is passed on purpose: with a null pointer the name would keep the colour of the
    // item shown before.
    const Engine::Color white;
    Presenter().Show({tables.GetLocalization(good.I18NName), tables.GetLocalization(good.I18NDesc)}, &white,
                     position, offsetY);
}

void CommonItemTipController::ShowSkill(const SkillPrototype& skill, std::int32_t level,
                                        const Vector3& position, float offsetY) {
    const ConfigManager& tables = *ConfigManager::Instance();
    Presenter().Show({tables.GetLocalization(skill.I18NName), tables.GetSkillLevelDesc(skill, level)},
                     nullptr, position, offsetY);
}

} // namespace Client::UI::Common
