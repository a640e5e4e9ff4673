#pragma once

#include <optional>
#include <vector>

#include "engine/core/WordLine.h"

namespace SoundTool {

enum class Shape { Sine, Triangle, Saw, Square, Noise };

// One of the waves that an instrument consists of.
struct Partial {
    Shape shape;
    double ratio = 1; // to the pitch of the note
    double gain = 1;
    double haste = 0; // 1: it falls twice as quickly as its note
};

// A pitch in Hz. It glides over the first part of a note, while that is loud.
struct Glide {
    double from, to;
};

using Chord = std::vector<Glide>; // empty for a rest

// An instrument and what it plays. Times are seconds.
struct Layer {
    std::vector<Partial> partials;
    std::vector<Chord> chords;
    double at = 0, every = 0;
    int times = 1;
    double rise = 0.002, hold = 0;
    std::optional<double> fall; // none for a steady layer, which sounds through a whole loop
    std::optional<Glide> low, high;
    double beat = 0, beatDepth = 1;
    double gain = 1;
};

// How a sound is made; assets/Sounds/README.md tells how it is written.
struct Recipe {
    double peak = 0.5;
    double loop = 0; // its seconds; 0 for a sound that ends
    double drive = 0;
    double room = 0, roomSeconds = 0;
    std::vector<Layer> layers;

    // Reads to the end of the line. Throws std::runtime_error.
    static Recipe Read(Engine::WordLine& line);
};

} // namespace SoundTool
