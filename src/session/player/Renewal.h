#pragma once

#include <cstdint>

#include "engine/core/Clock.h"

// Decides when to ask the server for what follows something that has ended, such as a season: once for each
// end, and again after a minute. The request may get lost or be refused, or come too early because this clock
// is ahead of the server's.
class Renewal {
public:
    bool Take(std::int64_t end) {
        constexpr double kPause = 60;
        const double now = Engine::Clock::Current().Seconds();
        if (end == askedFor && now - askedAt < kPause) return false;
        askedFor = end;
        askedAt = now;
        return true;
    }

private:
    // The end that was asked for last, in ms of the server's time; 0 when it isn't known.
    std::int64_t askedFor = -1;
    double askedAt = 0; // seconds by the engine's clock
};
