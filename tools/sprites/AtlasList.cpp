/*
 * Reads an atlas file, line by line, into recipes, and writes the index of them. A size line sets
 * the format that the sprite lines below it copy, until the next size line. A sprite line names a
 * sprite and lists its layers, joined by "+". Colours are looked up while reading, so the palette
 * must be filled before. Nothing is painted here: shapes are kept as plain words.
 */
#include "AtlasList.h"

#include <algorithm>

#include <fmt/format.h>

#include "engine/core/WordLine.h"

namespace Sprites {

using Engine::WordLine;

namespace {

// Also the upper bound of the other numbers in a line, whatever their unit.
constexpr double kMostPixels = 4096;

double ReadPlace(WordLine& line) { return line.Number(-kMostPixels, kMostPixels); }

Format ReadFormat(WordLine& line) {
    Format format{.width = line.Number(1, kMostPixels), .height = line.Number(1, kMostPixels)};
    while (!line.IsOver()) {
        const std::string& word = line.Word();
        if (word == "pixels")
            format.pixels = line.Number(0.1, kMostPixels);
        else if (word == "outline")
            format.outline = line.Number(0, kMostPixels);
        else if (word == "border")
            std::ranges::generate(format.border, [&] { return line.Number(0, kMostPixels); });
        else
            WordLine::Fail(word, "is none of pixels, outline, border");
    }
    // Checked after the loop, since "pixels" may stand anywhere after the size. A side of 1024
    // with 4 pixels a unit gives 4096 and passes; with 5 it gives 5120 and fails.
    if (std::max(format.width, format.height) * format.pixels > kMostPixels)
        throw Fault(fmt::format("a sprite has at most {} pixels a side", kMostPixels));
    return format;
}

Layer ReadLayer(WordLine& line, const Palette& palette) {
    Layer layer{.shape = line.Word()};
    // Take eats the "+", so that the next call starts at the next shape.
    while (!line.IsOver() && !line.Take("+")) {
        const std::string& word = line.Word();
        if (word == "at") {
            layer.x = ReadPlace(line);
            layer.y = ReadPlace(line);
        } else if (word == "scale") {
            layer.scale = line.Number(0.01, kMostPixels);
        } else if (word == "turn") {
            layer.turn = ReadPlace(line);
        } else if (word == "alpha") {
            layer.alpha = line.Number(0, kMostPixels);
        } else if (word == "flip") {
            layer.flip = true;
        } else if (word == "inside") {
            layer.inside = true;
        } else if (word == "outline") {
            layer.outline = true;
        } else {
            // The words above win over colours of the same name. With no colour given as its own,
            // a tone alone is one of white: "dark" gives #cccccc.
            layer.color = palette.Find(word);
            if (!layer.color) WordLine::Fail(word, "is no colour");
        }
    }
    return layer;
}

} // namespace

AtlasList AtlasList::Read(const std::filesystem::path& file, const Palette& palette, Problems& problems) {
    AtlasList list{.name = file.stem()};
    Format format;
    const auto read = [&](WordLine& line) {
        // The recipe holds a copy of the format, so a later size line leaves it as it is. For a
        // size line the recipe is dropped.
        Recipe recipe{line.Word(), fmt::format("{}:{}", file.string(), line.Place()), format};
        if (!line.Take("=")) {
            if (recipe.name != "size") throw Fault("a line is \"NAME = PICTURE\" or \"size WIDTH HEIGHT\"");
            // Replaces the whole format: border, pixels and outline go back to their defaults
            // unless this line sets them again.
            format = ReadFormat(line);
            return;
        }
        // ReadFormat takes no width below 1, so 0 means that no size has been read yet.
        if (format.width == 0) throw Fault("no line above gives the size");
        if (recipe.name.find('/') != std::string::npos) throw Fault("a sprite's name has no \"/\"");
        if (list.Find(recipe.name)) throw Fault("there are two sprites called " + recipe.name);
        do
            recipe.layers.push_back(ReadLayer(line, palette));
        while (!line.IsOver());
        // Comes last, so that a fault in one of the layers leaves no half-read recipe in the list.
        list.recipes.push_back(recipe);
    };
    // ReadFile runs before any line is read, so a missing file throws out of Read and doesn't
    // become a problem.
    WordLine::ReadEach(ReadFile(file), read,
                       [&](const std::string& fault) { problems.push_back(file.string() + ":" + fault); });
    return list;
}

// The pointer leads into the vector and holds only until that grows.
const Recipe* AtlasList::Find(std::string_view sprite) const {
    const auto found = std::ranges::find(recipes, sprite, &Recipe::name);
    return found == recipes.end() ? nullptr : &*found;
}

std::string AtlasList::Index() const {
    std::string text;
    for (const Recipe& recipe : recipes)
        text += fmt::format("\"{}\" {} {} {}\n", recipe.name, recipe.format.width, recipe.format.height,
                            fmt::join(recipe.format.border, " "));
    return text;
}

} // namespace Sprites
