#pragma once

#include <utility>

#include "engine/scene/World.h"
#include "engine/ui/TouchInput.h"

namespace Client::UI {

// What was tapped and wasn't meant, where that costs something or can't be taken back.
class DoubleTap {
public:
    // The button came up at this time below a finger that taps on with shorter pauses than these. After a
    // while whoever does so has read it.
    static bool IsUnread(double shownAt, double pause = 0.7) {
        Engine::World& world = Engine::World::Current();
        return world.Time() - shownAt < 2 * pause &&
               world.Part<Engine::TouchInput>().SecondsBetweenTaps() < pause;
    }

    // Lists of people who wait for an answer close up as soon as one has got his, so the second tap of a
    // double one would answer the next. Every answer asks here first.
    static bool IsSecond() {
        constexpr double kShortest = 0.4; // seconds between two answers
        const double now = Engine::World::Current().Time();
        const double pause = now - std::exchange(answeredAt, now);
        return pause >= 0 && pause < kShortest;
    }
    // Another one has come by itself, and what is tapped at once was meant for the one before.
    static void Begin() { answeredAt = Engine::World::Current().Time(); }

private:
    static inline double answeredAt = -1;
};

} // namespace Client::UI
