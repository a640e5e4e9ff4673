#pragma once

#include <cstdint>

#include "proto/item.pb.h"

namespace Client::UI::SeasonUI {

// The pass's levels 10, 20 and so on are marked.
inline constexpr std::int32_t kMilestone = 10;

// The price of the pass's levels above "from" up to "to". Without such a level it is 0 of item 0.
Pb::PlayerItem LevelPrice(std::int32_t from, std::int32_t to);

} // namespace Client::UI::SeasonUI
