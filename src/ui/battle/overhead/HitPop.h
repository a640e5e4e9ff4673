#pragma once

#include <utility>

#include "engine/scene/Object.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

namespace Client::UI::Battle {

// Lets the signs of a hit grow or blink for a moment.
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
    // A sign that blinks already isn't restarted: in a burst of hits it would stay pale.
    static void Blink(const Engine::Ref<Engine::Image>& sign) {
        using Engine::Tweens;
        if (Tweens::IsRunning(sign)) return;
        Tweens::Alpha(sign, 0,
                      {.seconds = 0.5f, .atEnd = [sign] { Tweens::Alpha(sign, 1, {.seconds = 0.5f}); }});
    }

private:
    double lastHitAt = -1e9;
};

} // namespace Client::UI::Battle
