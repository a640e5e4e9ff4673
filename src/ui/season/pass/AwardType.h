#pragma once

#include <cstdint>

namespace Client::UI::SeasonUI {

// The state of a reward of the pass: a plain item, to be claimed, claimed, out of reach.
enum class AwardType : std::int32_t { None = 0, CanGet = 1, AlreadyGet = 2, NotGet = 3 };

} // namespace Client::UI::SeasonUI
