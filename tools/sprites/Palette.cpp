/*
 * Keeps colours by name and works out their tones. Read fills the map from style files; Find
 * resolves a word by calling itself for the part before a dot and applying the tone after it.
 * Channels run from 0 to 1, which both Tone and Hex need.
 */
#include "Palette.h"

#include <charconv>
#include <cmath>

#include <fmt/format.h>

namespace Sprites {

namespace {

std::optional<Color> FromHex(std::string_view digits) {
    if (digits.starts_with('#')) digits.remove_prefix(1);
    unsigned number = 0;
    const char* const end = digits.data() + digits.size();
    // The length is tested first, so eight digits with an alpha are refused. "e8b04a" gives 232,
    // 176 and 74 of 255.
    if (digits.size() != 6 || std::from_chars(digits.data(), end, number, 16).ptr != end) return std::nullopt;
    return Color{(number >> 16) / 255.0, (number >> 8 & 255) / 255.0, (number & 255) / 255.0};
}

// Powers keep a colour rich where a mix with black or white would turn it grey: gold darkens to amber.
std::optional<Color> Tone(const Color& color, std::string_view tone) {
    // "most" is what a full channel becomes, and black stays black. Weak channels lose more:
    // #e8b04a gets the dark tone #b6832e.
    const auto darker = [&](double power, double most) {
        const auto part = [&](double share) { return most * std::pow(share, power); };
        return Color{part(color.r), part(color.g), part(color.b)};
    };
    // The mirror image of darker: white stays white, and for "light" a channel of 0 rises to 0.12.
    const auto lighter = [&](double power, double most) {
        const auto part = [&](double share) { return 1 - most * std::pow(1 - share, power); };
        return Color{part(color.r), part(color.g), part(color.b)};
    };
    if (tone == "pale") return lighter(1.6, 0.45);
    if (tone == "light") return lighter(1.3, 0.88);
    if (tone == "main") return color;
    if (tone == "dark") return darker(1.2, 0.8);
    if (tone == "deep") return darker(1.25, 0.45);
    return std::nullopt;
}

} // namespace

std::string Color::Hex() const {
    return fmt::format("#{:02x}{:02x}{:02x}", std::lround(r * 255), std::lround(g * 255),
                       std::lround(b * 255));
}

void Palette::Read(const std::filesystem::path& file, Problems& problems) {
    const XmlFile styles(file, problems);
    for (const pugi::xml_node node : styles.Root().children("color"))
        if (const std::optional<Color> color = FromHex(node.attribute("value").value())) // opaque ones only
            colors[node.attribute("name").value()] = *color;
}

std::optional<Color> Palette::Find(std::string_view word, const Color& own) const {
    // Splits at the first dot, so a word takes one tone: "gold.dark.dark" is none.
    if (const std::size_t dot = word.find('.'); dot != word.npos) {
        const std::optional<Color> color = Find(word.substr(0, dot), own);
        return color ? Tone(*color, word.substr(dot + 1)) : std::nullopt;
    }
    // Names come before tones and hex digits, so a colour called "light" would hide that tone.
    if (const auto named = colors.find(word); named != colors.end()) return named->second;
    if (const std::optional<Color> tone = Tone(own, word)) return tone;
    return FromHex(word);
}

} // namespace Sprites
