#pragma once

#include <span>

#include "data/records/skills/BuffId.h"
#include "engine/core/Ptr.h"
#include "rules/buffs/BuffHandler.h"

namespace Corvane::Ironvale::Common {

// The rules that a buff follows wherever nothing else is registered for it.
struct BuffIdAttribute {
    BuffId Id;
    Ptr<BuffHandler> (*Handler)(); // a new one

    static std::span<const BuffIdAttribute> All(); // by id; the bounds of BuffId have none
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BuffIdAttribute;
