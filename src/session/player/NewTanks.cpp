#include "session/player/NewTanks.h"

#include <algorithm>
#include <string>
#include <vector>

#include "foundation/prefs/PreferenceList.h"
#include "session/player/PlayerData.h"

namespace {

std::string Key() { return std::to_string(PlayerData::OwnId()) + "NewTank"; }

} // namespace

void NewTanks::Add(std::int32_t tankId) { PreferenceList::Add(Key(), tankId); }

bool NewTanks::Has(std::int32_t tankId) {
    const std::vector<std::int32_t> tanks = PreferenceList::Get(Key());
    return std::ranges::find(tanks, tankId) != tanks.end();
}

bool NewTanks::HasAny() {
    // When the game service has started over, the player may have an earlier player's id, but not his tanks.
    return std::ranges::any_of(PreferenceList::Get(Key()), [](std::int32_t id) {
        return id > 0 && PlayerData::Instance().ItemEntities->GetTank(id);
    });
}

// The tank's entry stays in the list, as 0.
void NewTanks::MarkSeen(std::int32_t tankId) {
    std::vector<std::int32_t> tanks = PreferenceList::Get(Key());
    std::ranges::replace(tanks, tankId, 0);
    PreferenceList::Set(Key(), tanks);
}
