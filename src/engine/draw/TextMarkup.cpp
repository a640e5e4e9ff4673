/*
 * Splits a text with tags into the plain text to show and the spans that style parts of it. Parse
 * walks the text once: ReadStart and ReadEnd judge what stands between angle brackets, and
 * whatever they don't accept is shown as ordinary text. Spans hold byte positions in the shown
 * text, while the entries of characters lead from there back to the text as given.
 */
#include "engine/draw/TextMarkup.h"

#include <optional>

#include "engine/core/HexColor.h"
#include "engine/core/NumberFromText.h"
#include "engine/core/Text.h"

namespace Engine {

namespace {

constexpr float kMostSize = 500; // a text from outside can't ask for a glyph that fills the memory
// Laying a word out takes the square of its length, and finding an end tag the number of open ones.
constexpr int kLongestWord = 1000;
// With this many spans open, further start tags and quads are shown as text.
constexpr std::size_t kMostOpen = 100;
constexpr std::string_view kPlaceToBreak = "\xE2\x80\x8B"; // takes no room
constexpr std::string_view kReplacement = "\xEF\xBF\xBD";
constexpr std::string_view kPictureRoom = "\xEF\xBF\xBC";

struct NamedColor {
    std::string_view name, hex;
};
constexpr NamedColor kColors[] = {
    // blue is light enough to be read on dark panels
    {"black", "#000000"},  {"blue", "#6cb4ff"},   {"brown", "#a52a2a"},  {"cyan", "#00ffff"},
    {"green", "#008000"},  {"grey", "#808080"},   {"lime", "#00ff00"},   {"navy", "#000080"},
    {"olive", "#808000"},  {"orange", "#ffa500"}, {"purple", "#800080"}, {"red", "#ff0000"},
    {"silver", "#c0c0c0"}, {"teal", "#008080"},   {"white", "#ffffff"},  {"yellow", "#ffff00"},
};

// Anything above kMostSize is cut down to it, so 9999 gives 500. Zero, negative numbers and NaN
// give none, as the comparison fails for them.
std::optional<float> ReadNumber(std::string_view text) {
    const std::optional<float> number = NumberFromText<float>(text);
    return number && *number > 0 ? std::optional(std::min(*number, kMostSize)) : std::nullopt;
}

std::optional<Color> ReadColor(std::string_view text) {
    const auto named = std::ranges::find(kColors, text, &NamedColor::name);
    return ReadHexColor(named == std::end(kColors) ? text : named->hex);
}

// The value of one attribute in "quad name=icon#a size=24 width=1.5/".
std::string_view Attribute(std::string_view tag, std::string_view name) {
    // A hit counts only between a space and an equals sign, so the same letters inside another
    // value are passed over. The tag has to start with something else, as ReadStart makes sure, or
    // at - 1 would lie outside it.
    for (std::size_t at = tag.find(name); at != std::string_view::npos; at = tag.find(name, at + 1)) {
        if (tag[at - 1] != ' ' || tag.substr(at + name.size(), 1) != "=") continue;
        const std::string_view rest = tag.substr(at + name.size() + 1);
        return rest.substr(0, rest.find_first_of(" /"));
    }
    return {};
}

using Tag = TextMarkup::Tag;
using Span = TextMarkup::Span;

// What stands between '<' and '>' of a start tag.
std::optional<Span> ReadStart(std::string_view tag) {
    if (tag == "b") return Span{Tag::Bold, 0, 0, {}};
    if (tag == "i") return Span{Tag::Italic, 0, 0, {}};
    if (tag.starts_with("color="))
        if (const auto color = ReadColor(tag.substr(6))) return Span{Tag::Color, 0, 0, *color};
    if (tag.starts_with("size="))
        if (const auto size = ReadNumber(tag.substr(5))) return Span{Tag::Size, 0, 0, {}, *size};
    if (tag.starts_with("quad ") && tag.ends_with('/')) {
        const float size = ReadNumber(Attribute(tag, "size")).value_or(0);
        const float share = ReadNumber(Attribute(tag, "width")).value_or(1);
        // Without a size the tag is no quad and is shown as text. With size=24 and width=1.5 the
        // span is 24 high and 36 wide; without a width it is square.
        if (size > 0) return Span{Tag::Quad, 0, 0, {}, size, size * share};
    }
    return std::nullopt;
}

std::optional<Tag> ReadEnd(std::string_view tag) {
    if (tag == "/b") return Tag::Bold;
    if (tag == "/i") return Tag::Italic;
    if (tag == "/color") return Tag::Color;
    if (tag == "/size") return Tag::Size;
    return std::nullopt;
}

} // namespace

TextMarkup TextMarkup::Parse(std::string_view text, bool obeyTags) {
    TextMarkup result;
    result.shown.reserve(text.size());
    result.characters.reserve(text.size());
    std::vector<std::size_t> open; // spans that wait for their end tag
    int word = 0;                  // characters since the last place to break
    const auto here = [&] { return static_cast<int>(result.shown.size()); };

    std::size_t at = 0;
    // Passes over a tag without showing it. Its characters still count, so that the index of later
    // ones fits the text as given.
    const auto skip = [&](std::size_t end) {
        result.count += static_cast<int>(CountCharacters(text.substr(at, end - at)));
        at = end;
    };
    while (at < text.size()) {
        if (obeyTags && text[at] == '<') {
            // Another '<' or a line break before the '>' means that this bracket starts no tag,
            // and it is shown as it is.
            const std::size_t end = text.find_first_of("<>\n", at + 1);
            if (end != std::string_view::npos && text[end] == '>') {
                const std::string_view tag = text.substr(at + 1, end - at - 1);
                if (auto span = ReadStart(tag); span && open.size() < kMostOpen) {
                    span->first = here();
                    if (span->tag == Tag::Quad) {
                        result.characters.push_back({here(), result.count, static_cast<int>(at)});
                        result.shown += kPictureRoom;
                        span->last = here();
                    } else {
                        // An index, as spans may move in memory when it grows.
                        open.push_back(result.spans.size());
                    }
                    result.spans.push_back(*span);
                    skip(end + 1);
                    continue;
                }
                if (const auto ended = ReadEnd(tag)) {
                    // Searched from the back, so an end tag closes the latest open span of its
                    // kind. Tags may cross: an italic span opened inside a bold one stays open
                    // when the bold one ends.
                    const auto match = std::ranges::find_if(open.rbegin(), open.rend(), [&](std::size_t i) {
                        return result.spans[i].tag == *ended;
                    });
                    if (match != open.rend()) {
                        result.spans[*match].last = here();
                        // The base of a reverse iterator lies one element further on, so one more
                        // step is needed to hit the match itself.
                        open.erase(std::next(match).base());
                        skip(end + 1);
                        continue;
                    }
                }
            }
        }
        result.characters.push_back({here(), result.count, static_cast<int>(at)});
        const std::size_t from = at;
        const char32_t code = NextCharacter(text, at);
        if (code == 0xFFFD || code == 0)
            result.shown += kReplacement;
        else
            result.shown += text.substr(from, at - from);
        ++result.count;
        word = code == ' ' || code == '\n' ? 0 : word + 1;
        // In a word without end the first break comes after 999 characters, the next after 1999. A
        // break gets no entry in characters, as nothing in the given text stands for it.
        if (word % kLongestWord == kLongestWord - 1) result.shown += kPlaceToBreak;
    }
    // Spans without an end tag reach to the end of the text.
    for (const std::size_t i : open)
        result.spans[i].last = here();
    return result;
}

} // namespace Engine
