#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

// A text taken apart: what is shown, and which part of it looks how.
struct TextMarkup {
    enum class Tag { Color, Size, Bold, Italic, Quad };
    struct Span {
        Tag tag;
        int first, last; // bytes of the shown text, the last one not included
        Color color;
        float size = 0;  // of the font; the height of a quad
        float width = 0; // of a quad, in units
    };
    struct Character {
        int shown;    // its first byte in the shown text
        int index;    // in the text as given, in characters
        int byteFrom; // the same in bytes
    };

    std::string shown;
    std::vector<Span> spans;
    std::vector<Character> characters; // the shown ones
    int count = 0;                     // of all characters as given

    static TextMarkup Parse(std::string_view text, bool obeyTags);
};

} // namespace Engine
