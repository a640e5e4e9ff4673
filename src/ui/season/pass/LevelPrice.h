#pragma once

#include <cstdint>

#include "proto/item.pb.h"

namespace Client::UI::SeasonUI {

// Every so many levels of the pass are marked.
inline constexpr std::int32_t kMilestone = 10;

// Of the pass's levels above the first number, up to the second one. Without such a level it is nothing of
// the item 0.
Pb::PlayerItem LevelPrice(std::int32_t from, std::int32_t to);

} // namespace Client::UI::SeasonUI
