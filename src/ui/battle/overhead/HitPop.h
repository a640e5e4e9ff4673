#pragma once

#include <utility>

#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"

namespace Client::UI::Battle {

// Lets the sign of a hit grow for a moment.
class HitPop {
public:
    // False for a further hit of a burst: its sign stays as it is, or it would flicker.
    bool Begins(double now) {
        constexpr double kPause = 0.5; // seconds
        return now - std::exchange(lastHitAt, now) > kPause;
    }
    static void Play(const Engine::Ref<Engine::Object>& sign) {
        using Engine::Tweens, Engine::Vector3;
        Tweens::Scale(sign, Vector3(1.5f), {.seconds = 0.1f, .atEnd = [sign] {
                                                Tweens::Scale(sign, Vector3(1), {.seconds = 0.1f});
                                            }});
    }

private:
    double lastHitAt = -1e9;
};

} // namespace Client::UI::Battle
