#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

// Smooth values from 0 to 1, the same on every machine. The pattern repeats after 1 in both directions.
struct Noise {
    int cells = 4;   // of the coarsest octave, across the pattern
    int octaves = 3; // each twice as fine and half as strong as the last
    int seed = 0;

    float At(const Vector2& place) const;
    // A value from 0 to 1. Neighbours have nothing in common.
    static float Scattered(int x, int y, int seed);
};

// A picture that tiles, as a .noise file describes it; assets/README.md tells how.
class NoisePicture {
public:
    // Throws std::runtime_error with the line of the first fault.
    explicit NoisePicture(std::string_view text);

    int Size() const { return size; }
    Color At(int x, int y) const;

private:
    struct Layer {
        enum class Kind { Clouds, Patches, Round, Ring } kind;
        Color color;
        Noise noise;
        // How strongly clouds show; above which value patches do; how ragged the rim is; where the ring lies.
        float amount = 1;
        float width = 0; // of the ring, to either side
    };

    int size = 256;
    Color fill;
    std::vector<Layer> layers;
};

Color Mixed(const Color& from, const Color& to, float share);

} // namespace Engine
