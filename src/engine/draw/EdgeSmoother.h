#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/Rasterizer.h"
#include "engine/draw/Texture.h"

namespace Engine {

// Takes the stairs out of slanting edges: where brightness jumps, it looks how far the step reaches to both
// sides and mixes the pixel with its neighbour across the edge accordingly.
class EdgeSmoother {
public:
    void Smooth(Texture& picture, const Rasterizer::Area& area);

private:
    struct Change {
        std::uint32_t* pixel;
        std::uint32_t value;
    };
    void ReadBrightness(const Texture& picture, int from, int to);
    void FindEdges(Texture& picture, const Rasterizer::Area& area, int from, int to,
                   std::vector<Change>& changes) const;
    // How much of the neighbour across the edge goes into the pixel, 0 to 256, and where that neighbour lies.
    int Share(std::size_t place, int x, int y, std::ptrdiff_t& neighbour) const;

    int width = 0, height = 0;
    std::vector<std::uint8_t> brightness;
    std::vector<std::vector<Change>> found; // a band's; put in when all have been found
};

} // namespace Engine
