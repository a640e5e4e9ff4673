#pragma once

#include "Source.h"

#include <map>

namespace Sprites {

struct Color {
    double r = 1, g = 1, b = 1;

    std::string Hex() const; // "#rrggbb"
};

// The colours by name, and their tones: pale, light, main, dark and deep.
class Palette {
public:
    // The <color> elements of a file of styles.
    void Read(const std::filesystem::path& file, Problems& problems);

    // "gold", "e8b04a" or "#e8b04a", each perhaps with a tone: "gold.dark". A tone alone is one of `own`.
    std::optional<Color> Find(std::string_view word, const Color& own = {}) const;

private:
    std::map<std::string, Color, std::less<>> colors{{"white", {1, 1, 1}}, {"black", {0, 0, 0}}};
};

} // namespace Sprites
