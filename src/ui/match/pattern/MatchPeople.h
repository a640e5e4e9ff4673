#pragma once

#include <cstdint>

namespace Client::UI::BattlePatternUI {

// With how many the player wants to fight. Only the storm's battles differ; in all others it is DoublePerson.
enum class MatchPeople : std::int32_t { None = 0, OnePerson = 1, DoublePerson = 2 };

} // namespace Client::UI::BattlePatternUI
