/*
 * Fills a decoration's flags and modifiers from its item texts; the flags are already set when a
 * wrong Effect throws.
 */
#include "data/records/crews/DecorationPrototype.h"

#include "data/records/crews/Modifiers.h"
#include "foundation/util/Numbers.h"

namespace Corvane::Ironvale::Common::Prototype {

void DecorationPrototype::GetSplitExtra() {
    const std::vector<std::string_view> flags = Split(Extra, ',');
    // "1,0,1" allows preview and use by the AI but not IsCommon; with fewer than three parts the
    // flags keep their values.
    if (flags.size() < 3) return;
    CanPreview = flags[0] == "1";
    IsCommon = flags[1] == "1";
    CanAiUse = flags[2] == "1";
}

void DecorationPrototype::InitialData() {
    GetSplitExtra();
    Modifiers = ParseModifiers(Effect);
}

} // namespace Corvane::Ironvale::Common::Prototype
