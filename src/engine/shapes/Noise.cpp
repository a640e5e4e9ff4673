/*
 * Makes repeatable noise and pictures out of it. Scattered turns whole numbers into a value,
 * Noise::At blends such values into smooth noise, and NoisePicture reads a list of layers from
 * text and applies them in that order to a fill colour for each pixel.
 */
#include "engine/shapes/Noise.h"

#include <cmath>
#include <cstdint>

#include "engine/core/WordLine.h"

namespace Engine {

// Depends on nothing but its arguments. Unsigned arithmetic may overflow here, as it wraps around.
float Noise::Scattered(int x, int y, int seed) {
    std::uint32_t bits = static_cast<std::uint32_t>(x) * 0x85ebca6bu +
                         static_cast<std::uint32_t>(y) * 0xc2b2ae35u +
                         static_cast<std::uint32_t>(seed) * 0x27d4eb2fu + 0x165667b1u;
    bits = (bits ^ bits >> 16) * 0x7feb352du;
    bits = (bits ^ bits >> 15) * 0x846ca68bu;
    // Keeps 24 bits, which a float holds exactly, so the result is at least 0 and stays below 1.
    return static_cast<float>((bits ^ bits >> 16) >> 8) / (1 << 24);
}

// Only the fraction of the place counts, so the noise repeats after 1 in both directions. Needs at
// least one octave, or the weights would add up to 0.
float Noise::At(const Vector2& place) const {
    const float x = place.x - std::floor(place.x), y = place.y - std::floor(place.y);
    const auto eased = [](float share) { return share * share * (3 - 2 * share); };
    float sum = 0, weights = 0, weight = 1;
    // Each octave is twice as fine and counts half as much. Four have weights of 1, 0.5, 0.25 and
    // 0.125; dividing by their sum of 1.875 keeps the result from 0 to 1.
    for (int octave = 0, period = cells; octave < octaves; ++octave, period *= 2, weight /= 2) {
        const float across = x * static_cast<float>(period), up = y * static_cast<float>(period);
        const int left = static_cast<int>(across), low = static_cast<int>(up);
        const auto row = [&](int line) {
            const auto corner = [&](int column) {
                // The remainder makes the last column meet the first: with a period of 16, column
                // 16 is column 0 again. Up to 16 octaves get seeds that no other noise seed
                // shares.
                return Scattered(column % period, line % period, seed * 16 + octave);
            };
            return Lerp(corner(left), corner(left + 1), eased(across - static_cast<float>(left)));
        };
        sum += weight * Lerp(row(low), row(low + 1), eased(up - static_cast<float>(low)));
        weights += weight;
    }
    return sum / weights;
}

NoisePicture::NoisePicture(std::string_view text) {
    WordLine::ReadEach(text, [this](WordLine& line) {
        const std::string_view kind = line.Word();
        if (kind == "size") {
            size = line.Count(4, 1024);
        } else if (kind == "fill") {
            fill = line.Colour();
        } else if (kind == "ring") {
            layers.push_back(
                {.kind = Layer::Kind::Ring, .amount = line.Positive(), .width = line.Positive()});
        } else if (kind == "clouds" || kind == "patches" || kind == "round") {
            Layer layer{Layer::Kind::Round};
            if (kind != "round")
                layer = {kind == "clouds" ? Layer::Kind::Clouds : Layer::Kind::Patches, line.Colour()};
            layer.amount = line.Number();
            // Unless the text gives a seed, the layer's position is used, so that layers don't all
            // show the same pattern.
            layer.noise.seed = static_cast<int>(layers.size());
            if (line.Take("cells")) layer.noise.cells = line.Count(1, 512);
            if (line.Take("octaves")) layer.noise.octaves = line.Count(1, 8);
            if (line.Take("seed")) layer.noise.seed = line.Count(0, 9999);
            layers.push_back(layer);
        } else {
            WordLine::Fail(kind, "is none of size, fill, clouds, patches, round, ring");
        }
    });
}

Color NoisePicture::At(int x, int y) const {
    constexpr float kEdge = 0.02f; // of a patch, in the noise's values
    // Measured from the pixel's centre: 0 in the middle of the picture, 1 at the middle of a side
    // and about 1.41 in the corners.
    const float out = glm::length((Vector2(x, y) + 0.5f) * 2.0f / static_cast<float>(size) - 1.0f);
    Color color = fill;
    for (const Layer& layer : layers) {
        const float value = layer.noise.At(Vector2(x, y) / static_cast<float>(size));
        switch (layer.kind) {
        case Layer::Kind::Clouds: color = Mixed(color, layer.color, value * layer.amount); break;
        case Layer::Kind::Patches:
            // For an amount of 0.6 the share is 0 at a value of 0.59 and 1 at 0.61, a narrow soft
            // edge.
            color = Mixed(color, layer.color, (value - layer.amount) / kEdge + 0.5f);
            break;
        case Layer::Kind::Round:
            // With a positive amount, high noise pulls the edge inwards and makes it ragged.
            color.a *= 1 - glm::smoothstep(0.3f, 1.0f, out * (1 + layer.amount * value * value));
            break;
        case Layer::Kind::Ring:
            // An amount of 0.7 and a width of 0.1 leave a ring from 0.6 to 0.8, strongest at 0.7.
            color.a *= 1 - glm::smoothstep(0.0f, layer.width, std::abs(out - layer.amount));
            break;
        }
    }
    return color;
}

// Alpha is mixed too, so clouds or patches after a round or ring layer can make faded parts
// visible again.
Color Mixed(const Color& from, const Color& to, float share) {
    return {Lerp(from.r, to.r, share), Lerp(from.g, to.g, share), Lerp(from.b, to.b, share),
            Lerp(from.a, to.a, share)};
}

} // namespace Engine
