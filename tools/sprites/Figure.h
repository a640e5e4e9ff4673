#pragma once

#include <optional>
#include <string>

namespace Sprites {

struct Box {
    double x = 0, y = 0, width = 0, height = 0; // y down
};

// A glyph or a drawing in its colours, ready to be painted.
struct Figure {
    std::string svg; // one element, which fills the box from 0 0 to its width and height
    double width = 0, height = 0;
    std::optional<Box> room; // of a badge: where the layers after it go
};

} // namespace Sprites
