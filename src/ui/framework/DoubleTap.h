#pragma once

#include <utility>

#include "engine/scene/World.h"
#include "engine/ui/TouchInput.h"

namespace Client::UI {

// Recognises taps that weren't meant, where a wrong one costs something or can't be taken back.
class DoubleTap {
public:
    // Whether the player can't have read a button yet: it appeared at "shownAt" below a finger that goes on
    // tapping, with pauses shorter than "pause". After two such pauses the button counts as read.
    static bool IsUnread(double shownAt, double pause = 0.7) {
        Engine::World& world = Engine::World::Current();
        return world.Time() - shownAt < 2 * pause &&
               world.Part<Engine::TouchInput>().SecondsBetweenTaps() < pause;
    }

    // In a list of requests the next one moves up as soon as one is answered, so a double tap would answer
    // both. Every answer asks here first.
    static bool IsSecond() {
        constexpr double kShortest = 0.4; // seconds between two answers
        const double now = Engine::World::Current().Time();
        const double pause = now - std::exchange(answeredAt, now);
        return pause >= 0 && pause < kShortest;
    }
    // A new question has replaced the one on the screen: a tap right now was still meant for the old one.
    static void Begin() { answeredAt = Engine::World::Current().Time(); }

private:
    static inline double answeredAt = -1;
};

} // namespace Client::UI
