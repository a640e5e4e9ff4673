#pragma once

#include <cstdint>
#include <string>

#include "data/records/items/ItemList.h"

namespace Corvane::Ironvale::Common::Prototype {

// A step of a new player.
struct NewbieStepPrototype {
    std::int32_t Order = 0;
    std::int64_t Bit = 0; // its place in the mask of finished steps
    std::string Keyname;
    std::string Name;
    ItemList Rewards; // no table fills it
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::NewbieStepPrototype;
