/*
 * Draws amounts by running weights and reads a fixed chest's content on first use.
 */
#include "data/records/chests/ChestPrototypes.h"

#include "foundation/util/Util.h"
#include "rules/records/GameTool.h"

namespace Corvane::Ironvale::Common::Prototype {

std::int32_t OutputCountList::Draw() const {
    if (Counts.empty() || TotalWeight < 1) return 0;
    // With AccWeight 30 and 100, a draw of 30 gives the first amount and 31 the second.
    const std::int32_t drawn = Util::RandomIntRange(1, TotalWeight);
    for (const OutputCount& count : Counts)
        if (count.AccWeight >= drawn) return count.Count;
    return 0;
}

std::int32_t GoldMaterialOutput::GenCrewMaterialCount(std::int32_t quality) const {
    const OutputCountList* counts = CrewMaterialCounts.Find(quality);
    return counts ? counts->Draw() : 0;
}

const ItemList& FixedChestPrototype::Items() const {
    if (!ItemStr.empty()) {
        items = GameTool::DeserializeItems(ItemStr);
        // Cleared only after a successful read, so a text that throws is tried again at the next
        // call.
        ItemStr = std::string();
    }
    return items;
}

} // namespace Corvane::Ironvale::Common::Prototype
