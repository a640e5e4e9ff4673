#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Sound in memory, and as the bytes of a WAV file.
struct Wave {
    int rate = 44100;                  // samples a second in each channel
    int channels = 1;                  // or 2
    std::vector<std::int16_t> samples; // the channels in turns

    // Values go from -1 to 1; what lies beyond is cut.
    static Wave Of(std::span<const float> values, int rate, int channels = 1);
    // None unless the bytes are a whole file as Encode makes them.
    static std::optional<Wave> Decode(std::string_view bytes);

    double Seconds() const { return static_cast<double>(samples.size()) / channels / rate; }
    std::string Encode() const { return Head(samples.size()).append(Body()); }
    // The two parts of a file, for whoever writes one piece by piece.
    std::string Head(std::size_t allSamples) const;
    std::string_view Body() const;
};

} // namespace Engine
