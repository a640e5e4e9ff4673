#pragma once

#include <cstdint>

#include "engine/core/Clock.h"

// When to ask the server what follows something that is over: once for each end, and again after a while. The
// request may get lost or be refused, or this clock may be ahead of the server's.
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
    std::int64_t askedFor = -1; // an end, in ms of the server's time; 0 is one that nobody knows
    double askedAt = 0;         // seconds by the engine's clock
};
