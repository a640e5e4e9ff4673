#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace LocalWorld {

// What the battles need and no table says, in one place. Times are milliseconds. Tests shorten them.
struct BattleNumbers {
    // --- the course
    std::int64_t longestLoading = 30'000; // from the first who comes; then it starts without the others
    std::int64_t countdown = 4'000;       // from the start's notice to the fight
    std::int64_t panelDelay = 1'000;      // after that notice the panel of the mode listens
    std::int64_t farewell = 1'500;        // for the answer to the end's notice
    std::int64_t longestSilence = 10'000; // of a client: it asks for the time every 4 s. While it loads,
                                          // it may take as long as that lasts

    // --- places
    float tankSpace = 12; // metres around a tank in which no other one is set down

    // --- modes
    std::int32_t mostStars = 7;
    std::int64_t pairRespawn = 15'000;  // in a storm of pairs, while the partner lives
    std::int64_t summonLife = 30'000;   // of those whose effect doesn't say
    std::int64_t dropRenewal = 20'000;  // of a drop that was taken
    std::int64_t stormInterval = 1'000; // in which it looks who is outside
    std::int64_t healthNews = 2'000;    // until all hear again of the health that changes by itself
    std::int64_t circleNews = 3'000;    // until all hear again how the circles stand

    // --- rewards, each for a win, a draw, a loss
    std::int32_t cups[3] = {10, 0, -5};
    std::int32_t mildUntil = 350; // a tank with fewer cups loses less, so that who goes on gets to all modes
    std::int32_t mildLoss = -1;
    std::int32_t experience[3] = {30, 20, 10};
    std::int32_t tokens[3] = {20, 10, 5};
    std::int32_t mvpExperience = 10;
    std::int32_t levelTokens = 10; // more of them, for a new level of the player
    std::int32_t honorTokens = 5;  // and for a new honour rank of the tank

    // --- for whoever looks on
    std::function<void(const std::string& line)> traceHits; // gets what HitTrace has to say
};

} // namespace LocalWorld
