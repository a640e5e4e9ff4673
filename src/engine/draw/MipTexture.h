#pragma once

#include <vector>

#include "engine/draw/Texture.h"

namespace Engine {

// A texture with ever smaller copies of itself: a surface far away is drawn from the one that fits.
class MipTexture {
public:
    explicit MipTexture(const Texture& texture);

    struct Level {
        int width, height;
        std::vector<std::uint32_t> pixels;
    };
    // By how many of its pixels lie along one pixel of the screen.
    const Level& For(float density) const;
    const Level& Full() const { return levels.front(); }
    bool IsOpaque() const { return opaque; }

private:
    std::vector<Level> levels;
    bool opaque = true;
};

} // namespace Engine
