/*
 * Adds up what the levels between two levels of the pass cost.
 */
#include "ui/season/pass/LevelPrice.h"

#include "data/config/ConfigManager.h"
#include "foundation/util/Numbers.h"

namespace Client::UI::SeasonUI {

Pb::PlayerItem LevelPrice(std::int32_t from, std::int32_t to) {
    Pb::PlayerItem price;
    for (const auto& row : ConfigManager::Instance()->SeasonConfigMgr->BattlePassLevels) {
        // From 7 to 10 this leaves the rows 8, 9 and 10.
        if (row->Level <= from || row->Level > to || row->BuyCost.empty()) continue;
        // Id 0 means that no cost was met yet; the first one names the item for the whole sum.
        if (price.id() == 0) price.set_id(row->BuyCost[0].id());
        price.set_value(SaturatingSum(price.value(), row->BuyCost[0].value()));
    }
    return price;
}

} // namespace Client::UI::SeasonUI
