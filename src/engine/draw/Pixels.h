#pragma once

#include <cstdint>

// Arithmetic on the pixels of a Texture.
namespace Engine {

// 0 to 255.
inline std::uint32_t Brightness(std::uint32_t pixel) {
    return ((pixel >> 16 & 255) * 77 + (pixel >> 8 & 255) * 151 + (pixel & 255) * 28) >> 8;
}

// From the first one at a share of 0 to the second one at 256.
inline std::uint32_t Mix(std::uint32_t a, std::uint32_t b, std::uint32_t share) {
    const std::uint32_t redBlue =
        ((a & 0x00FF00FF) * (256 - share) + (b & 0x00FF00FF) * share) >> 8 & 0x00FF00FF;
    const std::uint32_t alphaGreen =
        ((a >> 8 & 0x00FF00FF) * (256 - share) + (b >> 8 & 0x00FF00FF) * share) & 0xFF00FF00;
    return redBlue | alphaGreen;
}

} // namespace Engine
