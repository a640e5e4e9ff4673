#include "Synthesizer.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>
#include <numbers>
#include <utility>

#include "Signal.h"

namespace SoundTool {

namespace {

constexpr int kRate = 44100;
constexpr double kFalls = 6;       // a note ends after so many times its 'fall', 52 dB down
constexpr double kGlideFalls = 2;  // and its glides after so many
constexpr std::size_t kBlock = 32; // samples between two changes of pitch, filters and loudness

std::size_t Samples(double seconds) { return static_cast<std::size_t>(std::lround(seconds * kRate)); }

// --- Waves ---

float NoiseAt(std::uint32_t place) {
    for (int round = 0; round < 2; ++round)
        place = (place ^ (place >> 16)) * 0x45d9f3bu;
    return static_cast<float>(place ^ (place >> 16)) / 2147483648.0f - 1;
}

// A saw wave. Its jump is spread over two samples: a sharp one has overtones that come back as low ones.
double SmoothSaw(double phase, double step) {
    const auto square = [](double x) { return x * x; };
    if (phase < step) return 2 * phase - 1 + square(1 - phase / step);
    if (phase > 1 - step) return 2 * phase - 1 - square(1 - (1 - phase) / step);
    return 2 * phase - 1;
}

double Value(Shape shape, double phase, double step) {
    switch (shape) {
    case Shape::Saw: return SmoothSaw(phase, step);
    case Shape::Square:
        return SmoothSaw(phase, step) - SmoothSaw(phase < 0.5 ? phase + 0.5 : phase - 0.5, step);
    case Shape::Triangle: return 1 - 4 * std::abs(phase - 0.5);
    default: return std::sin(static_cast<float>(2 * std::numbers::pi * phase));
    }
}

// --- One note ---

// A steady note is a whole loop long and has whole periods only.
class Note {
public:
    Note(const Layer& layer, double loop, std::uint32_t seed) : layer(layer), loop(loop), seed(seed) {}

    Signal Play(const Glide& pitch) const {
        // A steady note begins early, so that the filters have settled where it meets its own end.
        const std::size_t early = layer.fall ? 0 : Samples(0.5);
        Signal signal(early + Samples(layer.fall ? layer.rise + layer.hold + kFalls * *layer.fall : loop));
        for (const Partial& partial : layer.partials) {
            if (partial.shape == Shape::Noise)
                AddNoise(signal);
            else
                AddTone(signal, partial, pitch);
        }
        if (layer.low) Pass(signal, *layer.low, &Filter::Low);
        if (layer.high) Pass(signal, *layer.high, &Filter::High);
        Shade(signal);
        signal.erase(signal.begin(), signal.begin() + static_cast<std::ptrdiff_t>(early));
        return signal;
    }

private:
    static double Seconds(std::size_t place) { return static_cast<double>(place) / kRate; }

    double Fitted(double hertz) const {
        return layer.fall ? hertz : std::max(std::round(hertz * loop), 1.0) / Seconds(Samples(loop));
    }

    double At(const Glide& glide, std::size_t place) const {
        if (glide.from == glide.to) return glide.from;
        const double way = Seconds(place) / (layer.rise + layer.hold + kGlideFalls * *layer.fall);
        return glide.from * std::pow(glide.to / glide.from, std::min(way, 1.0));
    }

    void AddNoise(Signal& signal) const {
        const std::size_t period = layer.fall ? signal.size() : Samples(loop);
        for (std::size_t i = 0; i < signal.size(); ++i)
            signal[i] += NoiseAt(seed + static_cast<std::uint32_t>(i % period));
    }

    void AddTone(Signal& signal, const Partial& partial, const Glide& pitch) const {
        const double fading = layer.fall ? std::exp(-partial.haste / (*layer.fall * kRate)) : 1;
        double phase = 0, step = 0, gain = partial.gain;
        for (std::size_t i = 0; i < signal.size() && gain > 1e-5; ++i, gain *= fading) {
            if (i % kBlock == 0) step = Fitted(At(pitch, i) * partial.ratio) / kRate;
            if (step >= 0.5) continue; // too high for this rate
            signal[i] += static_cast<float>(gain * Value(partial.shape, phase, step));
            phase += step;
            if (phase >= 1) phase -= 1;
        }
    }

    void Pass(Signal& signal, const Glide& edge, float (Filter::*side)(float)) const {
        Filter filter(edge.from, kRate);
        for (std::size_t i = 0; i < signal.size(); ++i) {
            if (i % kBlock == 0 && edge.from != edge.to) filter.Tune(At(edge, i), kRate);
            signal[i] = (filter.*side)(signal[i]);
        }
    }

    double Loudness(std::size_t place) const {
        const double time = Seconds(place);
        double loudness = layer.gain;
        if (layer.beat > 0)
            loudness *=
                1 - layer.beatDepth * (1 - std::cos(2 * std::numbers::pi * Fitted(layer.beat) * time)) / 2;
        if (!layer.fall) return loudness;
        if (time < layer.rise) return loudness * (1 - std::cos(std::numbers::pi * time / layer.rise)) / 2;
        const double falls = std::max(time - layer.rise - layer.hold, 0.0) / *layer.fall;
        return loudness * (std::exp(-falls) - std::exp(-kFalls));
    }

    void Shade(Signal& signal) const {
        double from = 0, to = Loudness(0);
        for (std::size_t i = 0; i < signal.size(); ++i) {
            if (i % kBlock == 0) from = std::exchange(to, Loudness(i + kBlock));
            signal[i] *= static_cast<float>(from + (to - from) * static_cast<double>(i % kBlock) / kBlock);
        }
    }

    const Layer& layer;
    double loop;
    std::uint32_t seed;
};

// --- The whole sound ---

// Adds a part. What hangs over the end of a loop goes into its start; any other sound grows.
void Add(Signal& sum, const Signal& part, std::size_t at, bool isLoop) {
    if (!isLoop) sum.resize(std::max(sum.size(), at + part.size()));
    for (const float value : part) {
        if (at >= sum.size()) at = 0;
        sum[at++] += value;
    }
}

void AddLayer(Signal& sum, const Layer& layer, double loop, std::uint32_t seed) {
    const Note note(layer, loop, seed);
    std::map<double, Signal> played; // by pitch: music has few notes, and each of them often
    for (std::size_t i = 0; i < layer.chords.size() * layer.times; ++i) {
        for (const Glide& pitch : layer.chords[i % layer.chords.size()]) {
            Signal& signal = played[pitch.from];
            if (signal.empty()) signal = note.Play(pitch);
            Add(sum, signal, Samples(layer.at + static_cast<double>(i) * layer.every), loop > 0);
        }
    }
}

// Echoes that grow ever denser and duller, and are 60 dB down after the seconds.
Signal Echoes(const Signal& dry, double seconds) {
    Signal wet(dry.size() + Samples(seconds));
    for (const std::size_t way : {1117, 1277, 1423, 1559, 1787, 2053}) { // between two walls, in samples
        const auto kept = static_cast<float>(std::pow(0.001, static_cast<double>(way) / kRate / seconds));
        Signal travelling(way);
        float dulled = 0;
        for (std::size_t i = 0, at = 0; i < wet.size(); ++i, at = at + 1 == way ? 0 : at + 1) {
            dulled += 0.6f * (travelling[at] - dulled);
            wet[i] += dulled / 6;
            travelling[at] = (i < dry.size() ? dry[i] : 0) + dulled * kept + 1e-20f; // tiny numbers are slow
        }
    }
    for (const std::size_t way : {557, 227}) { // blurs each echo
        Signal travelling(way);
        for (std::size_t i = 0, at = 0; i < wet.size(); ++i, at = at + 1 == way ? 0 : at + 1) {
            const float back = travelling[at];
            travelling[at] = wet[i] + back / 2;
            wet[i] = back - travelling[at] / 2;
        }
    }
    return wet;
}

} // namespace

Engine::Wave Synthesize(const Recipe& recipe) {
    const bool isLoop = recipe.loop > 0;
    Signal sum(Samples(recipe.loop));
    std::uint32_t seed = 0;
    for (const Layer& layer : recipe.layers)
        AddLayer(sum, layer, recipe.loop, seed += 0x9e3779b9u);
    if (recipe.drive > 0) Overdrive(sum, recipe.drive);
    if (recipe.room > 0) {
        Signal echoes = Echoes(sum, recipe.roomSeconds);
        for (float& value : echoes)
            value *= static_cast<float>(recipe.room);
        Add(sum, echoes, 0, isLoop);
    }
    if (!isLoop) TrimEnd(sum, kRate);
    Normalise(sum, recipe.peak);
    return Engine::Wave::Of(sum, kRate);
}

} // namespace SoundTool
