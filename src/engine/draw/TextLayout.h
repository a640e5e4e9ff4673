#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/draw/Rect.h"

struct _PangoLayout;

namespace Engine {

enum class TextAlign { Left, Center, Right };

// Characters that the face for titles or for numbers lacks come from that of the body. Titles have only one
// weight.
enum class Typeface { Body, Title, Number };

struct TextStyle {
    float size = 24; // of the font, in canvas units
    TextAlign align = TextAlign::Left;
    float lineSpacing = 1; // share of the font's own line height
    bool bold = false;
    bool italic = false;
    bool markup = true; // false shows every tag as it is written
    bool cut = false;   // a line that is too long for the width ends in "…" and isn't broken
    Typeface face = Typeface::Body;
    bool operator==(const TextStyle&) const = default;
};

// A text broken into lines. Its sizes are the same on every machine, with and without a window.
//
// Tags: <color=#rrggbb>, <color=#rrggbbaa>, <color=red>, <size=30>, <b>, <i>, each with its end tag, and
// <quad size=24 width=1.5/>, which leaves room for a picture of that height and that many times as wide.
// Whatever else looks like a tag is shown.
class TextLayout {
public:
    static constexpr float kUnbounded = -1;

    // Breaks lines at the width; unbounded, only line feeds do.
    TextLayout(std::string_view text, const TextStyle& style, float width = kUnbounded);
    ~TextLayout();
    TextLayout(TextLayout&&) noexcept;
    TextLayout& operator=(TextLayout&&) noexcept;

    // The size of the laid-out lines. Unbounded, this is the preferred width; with a width, the preferred
    // height for it.
    Vector2 Size() const;

    struct Line {
        int firstCharacter;    // index in the text as given, tags counted
        std::size_t firstByte; // the same place in bytes
        Rect box;
    };
    const std::vector<Line>& Lines() const;

    // One box for each character of the text as given; those of tags are empty, but the first of a <quad>
    // is the room it leaves. Like the lines, they are measured from the upper left corner of the layout with
    // y up, so they lie below zero. With a width, lines are aligned within it.
    const std::vector<Rect>& Boxes() const;

    // The same text with its tags made harmless: a player's "<b>" is shown, not obeyed.
    static std::string Escaped(std::string_view text);

    // For drawing the text, which has no tags in it any more.
    _PangoLayout* Native() const;
    // A number that no other layout ever had.
    std::uint64_t Stamp() const;

private:
    struct Data;
    std::unique_ptr<Data> data;
};

} // namespace Engine
