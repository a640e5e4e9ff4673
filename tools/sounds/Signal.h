#pragma once

#include <cmath>
#include <numbers>
#include <vector>

namespace SoundTool {

// One channel, from -1 to 1 once it is finished.
using Signal = std::vector<float>;

// Lets the low or the high part of a signal pass, 12 dB an octave. It can be tuned while it runs.
class Filter {
public:
    Filter(double hertz, int rate) { Tune(hertz, rate); }

    void Tune(double hertz, int rate) {
        step = std::tan(std::numbers::pi * hertz / rate);
        share = 1 / (1 + step * (step + std::numbers::sqrt2));
    }
    float Low(float value) { return Take(value).low; }
    float High(float value) { return Take(value).high; }

private:
    struct Parts {
        float low, high;
    };

    Parts Take(float value) {
        const double high = (value - (std::numbers::sqrt2 + step) * first - second) * share;
        const double band = step * high + first, low = step * band + second;
        first = band + step * high;
        second = low + step * band;
        return {static_cast<float>(low), static_cast<float>(high)};
    }

    double step = 0, share = 0;
    double first = 0, second = 0;
};

float Peak(const Signal& signal);
// Throws std::runtime_error for silence.
void Normalise(Signal& signal, double peak);
// Rounds the peaks off, as an amplifier does that is given so many times what it can take.
void Overdrive(Signal& signal, double drive);
// Cuts off the end from where it is too quiet to be heard.
void TrimEnd(Signal& signal, int rate);

} // namespace SoundTool
