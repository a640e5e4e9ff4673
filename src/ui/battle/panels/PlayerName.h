#pragma once

#include <string>
#include <string_view>

#include "rules/BattlePlayer.h"

namespace Client::UI::Battle {

// A player's name for texts with mark-up: coloured, and without any mark-up of its own.
class PlayerName {
public:
    static std::string Colored(const Corvane::Ironvale::Common::BattlePlayer& player, std::string_view color);
};

} // namespace Client::UI::Battle
