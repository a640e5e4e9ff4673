#pragma once

#include <cstdint>

namespace Client::UI::BattlePatternUI {

// Whether the player fights alone or with a partner. Only battles in the storm ask for it; in all others it
// is DoublePerson.
enum class MatchPeople : std::int32_t { None = 0, OnePerson = 1, DoublePerson = 2 };

} // namespace Client::UI::BattlePatternUI
