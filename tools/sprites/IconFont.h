#pragma once

#include "Figure.h"
#include "Palette.h"

#include <memory>
#include <mutex>

struct FT_LibraryRec_;
struct FT_FaceRec_;

namespace Sprites {

// The glyphs of the icon font by their names. It is read from its file, so no other font can stand in.
class IconFont {
public:
    // The names are in the font's style sheet. Throws Fault.
    IconFont(const std::filesystem::path& font, const std::filesystem::path& names);

    // Throws Fault when there is no such glyph.
    Figure Find(const std::string& name, const Color& color) const;

private:
    std::string styleSheet;
    std::shared_ptr<FT_LibraryRec_> library;
    FT_FaceRec_* face = nullptr; // freed with the library
    mutable std::mutex lock;     // the face holds one glyph at a time
};

} // namespace Sprites
