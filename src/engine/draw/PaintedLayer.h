#pragma once

#include <functional>
#include <vector>

#include "engine/core/Ptr.h"
#include "engine/draw/Fingerprint.h"
#include "engine/draw/Rect.h"
#include "engine/draw/Texture.h"

namespace Engine {

class Painter;

// A picture on a transparent ground, of which only the tiles that change are painted again. Nobody has to say
// what has changed: the layer first listens to the strokes and compares them with those of the last time.
class PaintedLayer {
public:
    // Runs the painting once to listen, and once more if anything differs. True if so.
    bool Update(int width, int height, const std::function<void(Painter&)>& paint);

    // None before the first update.
    const Ptr<Texture>& Picture() const { return picture; }
    // The parts that the last update has painted again.
    const std::vector<PixelRect>& Repainted() const { return repainted; }
    // The parts that hold something: all outside them is transparent.
    std::vector<PixelRect> Filled() const;
    // Whether the layer hides all that lies behind it.
    bool HidesAll() const;

private:
    struct Tile {
        Fingerprint look; // of the strokes that are seen in it
        bool hides = false;
    };
    static constexpr int kSide = 32; // of a tile, in pixels

    std::vector<Tile> Listen(const std::function<void(Painter&)>& paint) const;
    // The chosen tiles, joined where they are neighbours.
    std::vector<PixelRect> Parts(const std::function<bool(int tile)>& chosen) const;

    Ptr<Texture> picture;
    int columns = 0, rows = 0;
    std::vector<Tile> tiles; // row by row, from the top
    std::vector<PixelRect> repainted;
};

} // namespace Engine
