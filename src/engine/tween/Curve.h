#pragma once

#include <vector>

namespace Engine {

// A value over time: through its keys, in between as their tangents lead it.
struct Curve {
    struct Key {
        float time = 0, value = 0;
        float in = 0, out = 0; // tangents, value a second
    };

    std::vector<Key> keys; // by rising time
    bool loops = false;    // before the first key and after the last; else their values hold on

    // 0 without keys.
    float At(float time) const;
};

// How a tween goes from its start (0) to its end (1).
enum class Ease { Linear, InQuad, OutQuad, InOutQuad, InSine, OutSine, InOutSine, OutCubic, OutBack };
float Eased(Ease ease, float share);

} // namespace Engine
