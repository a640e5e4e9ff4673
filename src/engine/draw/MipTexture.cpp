/*
 * Keeps a texture as a row of levels, each half as wide and high as the one before, down to a
 * single pixel, and picks the one that suits a given density.
 */
#include "engine/draw/MipTexture.h"

#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

// Averages four channels at once, rounding down. The mask drops the lowest bit of each byte, so
// that the shift moves none into its neighbour: 5 and 8 give 0 + (12 >> 1) = 6.
std::uint32_t Mean(std::uint32_t a, std::uint32_t b) { return (a & b) + (((a ^ b) & 0xFEFEFEFEu) >> 1); }

MipTexture::Level Half(const MipTexture::Level& from) {
    MipTexture::Level to{std::max(from.width / 2, 1), std::max(from.height / 2, 1), {}};
    to.pixels.reserve(static_cast<std::size_t>(to.width) * to.height);
    for (int y = 0; y < to.height; ++y) {
        const std::uint32_t* const upper = from.pixels.data() + static_cast<std::size_t>(2 * y) * from.width;
        const std::uint32_t* const lower = from.height > 1 ? upper + from.width : upper;
        for (int x = 0; x < to.width; ++x) {
            // A side of one pixel is read twice; an odd last column or row is left out.
            const int left = 2 * x, right = std::min(left + 1, from.width - 1);
            to.pixels.push_back(Mean(Mean(upper[left], lower[right]), Mean(upper[right], lower[left])));
        }
    }
    return to;
}

} // namespace

MipTexture::MipTexture(const Texture& texture) {
    const std::uint32_t* const first = texture.Pixels();
    const std::size_t count = static_cast<std::size_t>(texture.Width()) * texture.Height();
    levels.push_back({texture.Width(), texture.Height(), {first, first + count}});
    opaque = std::all_of(first, first + count, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
    while (levels.back().width > 1 || levels.back().height > 1)
        levels.push_back(Half(levels.back()));
}

const MipTexture::Level& MipTexture::For(float density) const {
    // Adding 0.3 moves to the smaller copy early: 1.7 gives 0.77 + 0.3, so step 1. The cap keeps
    // the number within an int.
    const int step = density > 1 ? static_cast<int>(std::log2(std::min(density, 1e6f)) + 0.3f) : 0;
    return levels[std::min(step, static_cast<int>(levels.size()) - 1)];
}

} // namespace Engine
