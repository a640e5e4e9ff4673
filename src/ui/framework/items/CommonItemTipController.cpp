/*
 * Looks up the localized name and description of an item, a good or a skill and passes them to the
 * presenter with the wanted position and offset. Chests take a detour through ChestDescription, as
 * their text has places for numbers.
 */
#include "ui/framework/items/CommonItemTipController.h"

#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ChestData.h"
#include "ui/helpers/ClientExtensions.h"

using Engine::Vector3;

namespace Client::UI::Common {

namespace {

// The odds of each kind of output and the player's luck are the places of the text. A chest that draws from
// banks has neither.
std::string ChestDescription(const ItemPrototype& chest) {
    constexpr std::size_t kinds = 17;
    // A chest that isn't a RandomChestPrototype keeps these defaults, so its text still gets a
    // value for each place.
    std::vector<std::string> odds(kinds, "0%");
    std::int32_t luck = 0;
    if (const auto* random = dynamic_cast<const RandomChestPrototype*>(&chest)) {
        const Ptr<ChestData>& chests = PlayerData::Instance().ChestData;
        odds = chests->GetAllChestProbability(*random);
        luck = chests->GetLucky(*random);
    }
    std::vector<Engine::FormatArg> places(odds.begin(), odds.end());
    // Luck goes in after the odds: behind 17 of them it has index 17, counted from 0.
    places.emplace_back(luck);
    return Engine::FormatList(ConfigManager::Instance()->GetLocalization(chest.I18NDetail), places);
}

} // namespace

void CommonItemTipController::ShowItem(const ItemPrototype& item, const Vector3& position, float offsetY) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Engine::Color color = ClientExtensions::QualityColor(item);
    const bool isDrawn = item.IsRandomChest() || item.IsVantaroChest();
    Presenter().Show(
        {.name = tables.GetLocalization(item.I18NName),
         .description = isDrawn ? ChestDescription(item) : tables.GetLocalization(item.I18NDetail)},
        &color, position, offsetY);
}

void CommonItemTipController::ShowGood(const Good& good, const Vector3& position, float offsetY) {
    const ConfigManager& tables = *ConfigManager::Instance();
    // Show gets the address of this local, which is valid only until ShowGood returns.
    const Engine::Color white;
    Presenter().Show({tables.GetLocalization(good.I18NName), tables.GetLocalization(good.I18NDesc)}, &white,
                     position, offsetY);
}

void CommonItemTipController::ShowSkill(const SkillPrototype& skill, std::int32_t level,
                                        const Vector3& position, float offsetY) {
    const ConfigManager& tables = *ConfigManager::Instance();
    // Unlike items and goods, a skill passes no colour; its description is chosen by the level as
    // well as the skill.
    Presenter().Show({tables.GetLocalization(skill.I18NName), tables.GetSkillLevelDesc(skill, level)},
                     nullptr, position, offsetY);
}

} // namespace Client::UI::Common
