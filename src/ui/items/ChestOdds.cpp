/*
 * Fills a localized text with a chest's chances and the player's luck. The chances take the first
 * places and the luck is appended after them, so their order must match the places in the tables.
 */
#include "ui/items/ChestOdds.h"

#include "data/config/ConfigManager.h"
#include "data/records/chests/ChestPrototypes.h"
#include "engine/core/Format.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ChestData.h"

namespace Client::UI::Common {

std::string ChestText(const ItemPrototype& chest, const std::string& key) {
    constexpr std::size_t kKinds = 17;
    std::vector<std::string> odds(kKinds, "0%");
    std::int32_t luck = 0;
    // Any other chest fails this cast and keeps seventeen times "0%" and a luck of 0, so each
    // place still gets a value.
    if (const auto* random = dynamic_cast<const RandomChestPrototype*>(&chest)) {
        const Ptr<ChestData>& chests = PlayerData::Instance().ChestData;
        odds = chests->GetAllChestProbability(*random);
        luck = chests->GetLucky(*random);
    }
    std::vector<Engine::FormatArg> places(odds.begin(), odds.end());
    places.emplace_back(luck);
    return Engine::FormatList(ConfigManager::Instance()->GetLocalization(key), places);
}

} // namespace Client::UI::Common
