#pragma once

#include "Palette.h"

#include <array>

namespace Sprites {

// One of the shapes of a sprite, which are painted over each other.
struct Layer {
    std::string shape; // a glyph, "SHEET/DRAWING", "@ATLAS/SPRITE" or "PATH.png"
    std::optional<Color> color;
    double x = 0, y = 0; // hundredths of the room, from its middle; y up
    double scale = 1;
    double turn = 0; // degrees, counter-clockwise
    double alpha = 1;
    bool flip = false;
    bool inside = false; // only where something is painted already
    bool outline = false;
};

// What the lines above a sprite have set.
struct Format {
    double width = 0, height = 0;   // canvas units
    std::array<double, 4> border{}; // left, bottom, right, top
    double pixels = 1;              // of the picture, for each canvas unit
    double outline = 0;             // canvas units
};

struct Recipe {
    std::string name;
    std::string where; // "file:line"
    Format format;
    std::vector<Layer> layers;
};

// A file of assets/AtlasPrefab, written as assets/README.md tells.
struct AtlasList {
    std::string name;
    std::vector<Recipe> recipes;

    // Lines that are wrong become problems and are left out.
    static AtlasList Read(const std::filesystem::path& file, const Palette& palette, Problems& problems);

    const Recipe* Find(std::string_view sprite) const;
    // The list as the game reads it: a name, the size and the border on each line.
    std::string Index() const;
};

} // namespace Sprites
