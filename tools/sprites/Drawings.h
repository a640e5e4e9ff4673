#pragma once

#include "Figure.h"
#include "Palette.h"

namespace Sprites {

// Our own pictures: the <symbol> elements of the SVG files in a folder. Where SVG has a colour, they may name
// one of the palette, a tone of the colour that they are painted in, or "shaded", which runs from light to
// dark.
class Drawings {
public:
    // Checks all of them, used or not. After a problem none may be asked for.
    Drawings(const std::filesystem::path& folder, const Palette& palette, Problems& problems);

    // "SHEET/SYMBOL". Without a colour it has that of its attribute `color`, or white. Throws Fault.
    Figure Find(const std::string& name, std::optional<Color> color) const;

private:
    // What SVG has in place of one of our colour words. A gradient that it needs is added to `defs`.
    std::optional<std::string> Paint(std::string_view word, const Color& own, pugi::xml_node defs) const;

    const Palette& palette;
    std::map<std::string, XmlFile> sheets;
};

} // namespace Sprites
