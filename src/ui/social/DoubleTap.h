#pragma once

#include <utility>

#include "engine/scene/World.h"

namespace Client::UI {

// Lists of people who wait for an answer close up as soon as one has got his, so the second tap of a double
// one would answer the next. Every answer asks here first.
class DoubleTap {
public:
    static bool IsSecond() {
        constexpr double kShortest = 0.4; // seconds between two answers
        const double now = Engine::World::Current().Time();
        const double pause = now - std::exchange(answeredAt, now);
        return pause >= 0 && pause < kShortest;
    }

private:
    static inline double answeredAt = -1;
};

} // namespace Client::UI
