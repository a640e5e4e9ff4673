/*
 * Turns an item's origin text into a type and a value.
 */
#include "data/records/items/ItemPrototype.h"

#include <stdexcept>

#include "foundation/util/EnumText.h"
#include "foundation/util/Numbers.h"

namespace Corvane::Ironvale::Common::Prototype {

void ItemPrototype::SetOrigin(std::string_view text) {
    // Reset first, so empty or unknown text leaves None behind. OriginValue keeps its old number
    // when no part follows the dash.
    Origin = OriginType::None;
    if (text.empty()) return;
    const std::vector<std::string_view> parts = Split(text, '-');
    const std::optional<OriginType> origin = EnumFromText<OriginType>(parts[0]);
    if (!origin) throw std::invalid_argument('"' + std::string(parts[0]) + "\" is no origin");
    Origin = *origin;
    if (parts.size() > 1) OriginValue = ParseInt(parts[1]);
}

} // namespace Corvane::Ironvale::Common::Prototype
