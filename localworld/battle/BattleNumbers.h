#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace LocalWorld {

// What the battles need and no table says, in one place. Times are milliseconds. Tests shorten them.
struct BattleNumbers {
    // --- the course
    std::int64_t longestLoading = 30'000; // from the first arrival on; then it starts without the others
    std::int64_t countdown = 4'000;       // from the start's notice to the fight
    std::int64_t panelDelay = 1'000;      // after that notice the panel of the mode listens
    std::int64_t farewell = 1'500;        // for the answer to the end's notice
    std::int64_t longestSilence = 10'000; // of a ready client, which asks for the time every 4 s;
                                          // while it loads, longestLoading counts

    // --- places
    float tankSpace = 12; // metres around a tank in which no other one is set down

    // --- modes
    std::int32_t mostStars = 7;
    std::int64_t pairRespawn = 15'000;  // in a storm of pairs, while the partner lives
    std::int64_t summonLife = 30'000;   // of summons whose effect names no time
    std::int64_t dropRenewal = 20'000;  // of a drop that was taken
    std::int64_t stormInterval = 1'000; // between two looks at who is outside the circle
    std::int64_t healthNews = 2'000;    // between two reports of health that changes by itself
    std::int64_t circleNews = 3'000;    // between two reports of how the circles stand

    // --- rewards, each for a win, a draw, a loss
    std::int32_t cups[3] = {10, 0, -5};
    std::int32_t mildUntil = 350; // a tank with fewer cups loses less,
                                  // so that everybody who keeps playing reaches all modes
    std::int32_t mildLoss = -1;
    std::int32_t experience[3] = {30, 20, 10};
    std::int32_t tokens[3] = {20, 10, 5};
    std::int32_t mvpExperience = 10;
    std::int32_t levelTokens = 10; // in addition, for a new level of the player
    std::int32_t honorTokens = 5;  // in addition, for a new honour rank of the tank

    // --- for observers
    std::function<void(const std::string& line)> traceHits; // gets the lines of HitTrace
};

} // namespace LocalWorld
