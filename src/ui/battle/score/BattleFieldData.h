#pragma once

#include <cstdint>

// The score of one participant. What the first two count depends on the mode: see BattleFieldDataManager.
struct BattleFieldData {
    std::int64_t playerId = 0;
    std::int32_t totleKillNum = 0;
    std::int32_t totleDeadNum = 0;
    std::int32_t bossHurt = 0; // damage to the boss
    std::int64_t spawnAt = 0;  // when he is back; -1 when he is out. Times are ms on the server's clock
    std::int64_t enterCircleTime = 0; // since when he is in a circle; 0 outside
    std::int32_t circleTime = 0;      // seconds in circles before that
};
