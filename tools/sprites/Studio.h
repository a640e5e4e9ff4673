#pragma once

#include "AtlasList.h"
#include "Drawings.h"
#include "IconFont.h"
#include "Picture.h"

namespace Sprites {

// Paints sprites by their recipes.
class Studio {
public:
    // Reads colours, drawings and atlases from the assets. After a problem nothing may be painted.
    Studio(std::filesystem::path assets, const IconFont& font, Problems& problems);

    const std::vector<AtlasList>& Atlases() const { return atlases; }
    // Any thread may call it. Throws Fault.
    Picture Paint(const Recipe& recipe) const;

private:
    // Where layers go: a box in coordinates that the matrix takes to pixels.
    struct Room {
        cairo_matrix_t matrix;
        Box box;
    };

    void PaintLayers(const Recipe& recipe, Picture& picture, Room room, int depth) const;
    // Gives the room of a badge, or none for other shapes.
    std::optional<Room> PaintShape(const Layer& layer, Picture& picture, const Room& room, int depth) const;
    const Recipe& FindRecipe(const std::string& name) const; // "ATLAS/SPRITE"

    std::filesystem::path assets;
    const IconFont& font;
    Palette palette;
    Drawings drawings;
    std::vector<AtlasList> atlases;
};

} // namespace Sprites
