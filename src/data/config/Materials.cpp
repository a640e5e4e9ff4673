/*
 * Finds the tank or crew record that an item upgrades by scanning the full list for an
 * UpgradeMaterial equal to the item id. The first match wins, and no match gives a null pointer.
 */
#include "data/config/Materials.h"

#include <algorithm>

#include "data/config/BaseConfigManager.h"

namespace {

template <class T>
Ptr<T> OwnerOf(std::int32_t itemId, const RecordList<T>& owners) {
    const auto found =
        std::ranges::find_if(owners, [&](const Ptr<T>& one) { return one->UpgradeMaterial == itemId; });
    return found == owners.end() ? nullptr : *found;
}

} // namespace

Ptr<TankPrototype> TankOfMaterial(std::int32_t itemId) {
    return OwnerOf(itemId, BaseConfigManager::Instance()->Tanks());
}

Ptr<CrewPrototype> CrewOfMaterial(std::int32_t itemId) {
    return OwnerOf(itemId, BaseConfigManager::Instance()->Crews());
}
