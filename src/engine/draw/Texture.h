#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ptr.h"

namespace Engine {

// A picture in memory: rows from the top, a pixel is 0xAARRGGBB with its colours multiplied by its alpha.
class Texture {
public:
    // Transparent. Throws std::invalid_argument for a side below 1 or above kMostSide.
    Texture(int width, int height);

    // None when the file is missing or the bytes are no picture that can be read.
    static Ptr<Texture> Load(const std::filesystem::path& file);
    static Ptr<Texture> Decode(std::string_view bytes);
    // Finds a texture by its path under assets, without ".png" or ".noise". It is kept for as long as
    // somebody holds it.
    static Ptr<Texture> Find(std::string_view path);

    int Width() const { return width; }
    int Height() const { return height; }
    std::uint32_t* Pixels() { return pixels.data(); }
    const std::uint32_t* Pixels() const { return pixels.data(); }
    std::uint32_t* Row(int y) { return pixels.data() + static_cast<std::size_t>(y) * width; }
    const std::uint32_t* Row(int y) const { return pixels.data() + static_cast<std::size_t>(y) * width; }

    // To be called after a change of pixels of a texture that has been drawn before.
    void Changed() { stamp = NextStamp(); }
    // A number that no other texture ever had, and this one only since its last change.
    std::uint64_t Stamp() const { return stamp; }

    void Clear(std::uint32_t pixel = 0);
    std::string ToPng() const;

    static constexpr int kMostSide = 8192;

private:
    static std::uint64_t NextStamp();

    int width, height;
    std::uint64_t stamp = NextStamp();
    std::vector<std::uint32_t> pixels;
};

} // namespace Engine
