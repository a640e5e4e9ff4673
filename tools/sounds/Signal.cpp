/*
 * Measures a signal and changes it in place; the loudest sample sets the scale for all the other
 * steps here.
 */
#include "Signal.h"

#include <algorithm>
#include <stdexcept>

namespace SoundTool {

float Peak(const Signal& signal) {
    float peak = 0;
    for (const float value : signal)
        peak = std::max(peak, std::abs(value));
    return peak;
}

void Normalise(Signal& signal, double peak) {
    const float present = Peak(signal);
    if (present < 1e-6f) throw std::runtime_error("the sound is silent");
    const auto factor = static_cast<float>(peak / present);
    for (float& value : signal)
        value *= factor;
}

void Overdrive(Signal& signal, double drive) {
    // Scaling to the drive first makes the effect independent of the loudness before: with 2, the
    // peak ends at tanh(2), about 0.96.
    Normalise(signal, drive);
    for (float& value : signal)
        value = std::tanh(value);
}

void TrimEnd(Signal& signal, int rate) {
    const float quiet = Peak(signal) / 300; // 50 dB
    while (!signal.empty() && std::abs(signal.back()) < quiet)
        signal.pop_back();
    // The fade takes 10 ms or a quarter of a shorter signal, and brings the last sample to 0.
    const std::size_t fade = std::min<std::size_t>(signal.size() / 4, rate / 100);
    for (std::size_t i = 0; i < fade; ++i)
        signal[signal.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
}

} // namespace SoundTool
