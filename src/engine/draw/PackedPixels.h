#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

// A picture as the build leaves it for the game, which reads it in a tenth of the time of a PNG.
class PackedPixels {
public:
    // Rows from the top without gaps, as those of a texture.
    static std::string Pack(int width, int height, const std::uint32_t* pixels);

    explicit PackedPixels(std::string_view bytes);
    int Width() const { return width; }
    int Height() const { return height; }
    // False, and anything in the pixels, when the bytes hold something else.
    bool Unpack(std::uint32_t* pixels) const;

private:
    std::int32_t width = 0, height = 0;
    std::string_view rest;
};

} // namespace Engine
