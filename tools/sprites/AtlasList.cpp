#include "AtlasList.h"

#include <algorithm>
#include <iomanip>
#include <sstream>

#include <fmt/format.h>

namespace Sprites {

namespace {

constexpr double kMostPixels = 4096;

// The words of a line, taken one after the other.
class Words {
public:
    explicit Words(const std::string& line) {
        std::istringstream text(line.substr(0, line.find('#')));
        for (std::string word; text >> std::quoted(word);)
            words.push_back(word);
    }
    bool AtEnd() const { return next == words.size(); }
    bool Skip(std::string_view word) {
        if (AtEnd() || words[next] != word) return false;
        ++next;
        return true;
    }
    const std::string& Take(std::string_view what) {
        if (AtEnd()) throw Fault(fmt::format("{} is missing at the end", what));
        return words[next++];
    }
    double Number(double least = -kMostPixels) {
        const std::string& word = Take("a number");
        const std::optional<double> number = ToNumber(word);
        if (!number || *number < least) throw Fault(fmt::format("\"{}\" is no number that fits here", word));
        return *number;
    }

private:
    std::vector<std::string> words;
    std::size_t next = 0;
};

Format ReadFormat(Words& words) {
    Format format{.width = words.Number(1), .height = words.Number(1)};
    while (!words.AtEnd()) {
        const std::string& word = words.Take("a word");
        if (word == "pixels")
            format.pixels = words.Number(0.1);
        else if (word == "outline")
            format.outline = words.Number(0);
        else if (word == "border")
            std::ranges::generate(format.border, [&] { return words.Number(0); });
        else
            throw Fault(fmt::format("a size has no \"{}\"", word));
    }
    if (std::max(format.width, format.height) * format.pixels > kMostPixels)
        throw Fault(fmt::format("a sprite has at most {} pixels a side", kMostPixels));
    return format;
}

Layer ReadLayer(Words& words, const Palette& palette) {
    Layer layer{.shape = words.Take("a glyph or a drawing")};
    while (!words.AtEnd() && !words.Skip("+")) {
        const std::string& word = words.Take("a word");
        if (word == "at") {
            layer.x = words.Number();
            layer.y = words.Number();
        } else if (word == "scale") {
            layer.scale = words.Number(0.01);
        } else if (word == "turn") {
            layer.turn = words.Number();
        } else if (word == "alpha") {
            layer.alpha = words.Number(0);
        } else if (word == "flip") {
            layer.flip = true;
        } else if (word == "inside") {
            layer.inside = true;
        } else if (word == "outline") {
            layer.outline = true;
        } else {
            layer.color = palette.Find(word);
            if (!layer.color) throw Fault(fmt::format("no colour is called \"{}\"", word));
        }
    }
    return layer;
}

} // namespace

AtlasList AtlasList::Read(const std::filesystem::path& file, const Palette& palette, Problems& problems) {
    AtlasList list{.name = file.stem()};
    Format format;
    std::istringstream lines(ReadFile(file));
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        Words words(line);
        if (words.AtEnd()) continue;
        Recipe recipe{words.Take("a name"), fmt::format("{}:{}", file.string(), number), format};
        try {
            if (!words.Skip("=")) {
                if (recipe.name != "size")
                    throw Fault("a line is \"NAME = PICTURE\" or \"size WIDTH HEIGHT\"");
                format = ReadFormat(words);
                continue;
            }
            if (format.width == 0) throw Fault("no line above gives the size");
            if (recipe.name.find('/') != std::string::npos) throw Fault("a sprite's name has no \"/\"");
            if (list.Find(recipe.name)) throw Fault("there are two sprites called " + recipe.name);
            do
                recipe.layers.push_back(ReadLayer(words, palette));
            while (!words.AtEnd());
            list.recipes.push_back(recipe);
        } catch (const Fault& fault) {
            problems.push_back(recipe.where + ": " + fault.what());
        }
    }
    return list;
}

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
