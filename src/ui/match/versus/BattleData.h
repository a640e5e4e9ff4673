#pragma once

#include <cstdint>
#include <string>

#include "proto/team.pb.h"

namespace Client::UI::VS {

// One player on the board that shows who fights whom.
struct BattleData {
    std::int64_t playerId = 0;
    std::int64_t allience = 0;
    std::string playerName; // for a computer player, a key of the texts
    bool isRobot = false;
    std::int32_t tankId = 0;
    std::int32_t tankLv = 0;
    std::int32_t tankCups = 0;
    std::int32_t starNum = 0; // what he did for his side, after a battle
    bool isAllience = false;  // in a report: on the player's own side
    std::int32_t playerAvatar = 0;
    std::int32_t teamRole = 0;  // a TeamRole
    std::int32_t teamIndex = 0; // from 1 among the battle's teams; 0 without one
};

// The player's name in the colour of his side, as a text with mark-up.
std::string NameOf(const BattleData& player, bool isAlly);

} // namespace Client::UI::VS
