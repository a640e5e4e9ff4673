/*
 * Turns a named glyph of the icon font into an SVG path. The style sheet maps the name to a
 * character code, FreeType maps the code to a glyph, and the glyph's outline is written as path
 * commands. Font units are kept all the way, so the figure is as large as the font's em square and
 * the caller scales it.
 */
#include "IconFont.h"

#include <cstdlib>
#include <initializer_list>

#include <fmt/format.h>
#include <freetype/freetype.h>
#include <freetype/ftoutln.h>

namespace Sprites {

namespace {

// The font's y goes up and SVG's goes down, hence the minus. Anything but 0 would make FreeType
// stop the outline.
int Append(void* path, char command, std::initializer_list<const FT_Vector*> points) {
    std::string& text = *static_cast<std::string*>(path);
    text += command;
    for (const FT_Vector* point : points)
        text += fmt::format("{} {} ", point->x, -point->y);
    return 0;
}

// The outline as the data of an SVG path, with the base line at y = 0.
std::string PathOf(FT_Outline& outline) {
    using Point = const FT_Vector*;
    // In FreeType's order: move, line, quadratic and cubic curve. The shift and delta that follow
    // stay 0, so the points arrive unchanged.
    const FT_Outline_Funcs steps{[](Point to, void* path) { return Append(path, 'M', {to}); },
                                 [](Point to, void* path) { return Append(path, 'L', {to}); },
                                 [](Point by, Point to, void* path) { return Append(path, 'Q', {by, to}); },
                                 [](Point first, Point second, Point to, void* path) {
                                     return Append(path, 'C', {first, second, to});
                                 }};
    std::string path;
    FT_Outline_Decompose(&outline, &steps, &path);
    return path;
}

} // namespace

IconFont::IconFont(const std::filesystem::path& font, const std::filesystem::path& names)
    : styleSheet(ReadFile(names)) {
    FT_Library started = nullptr;
    // The library is owned only once it has started, so a failed start isn't ended.
    if (FT_Init_FreeType(&started) == 0) library.reset(started, FT_Done_FreeType);
    if (!library || FT_New_Face(started, font.c_str(), 0, &face) != 0)
        throw Fault("the font " + font.string() + " can't be read");
}

Figure IconFont::Find(const std::string& name, const Color& color) const {
    // .material-icons.shield:before { content: "\e9e0"; }
    const std::size_t digits = styleSheet.find('\\', styleSheet.find("." + name + ":before"));
    // Held until PathOf has read the outline, since the next load overwrites it.
    const std::lock_guard guard(lock);
    const FT_UInt glyph = digits == std::string::npos
                              ? 0
                              : FT_Get_Char_Index(face, std::strtoul(&styleSheet[digits + 1], nullptr, 16));
    if (glyph == 0 || FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) != 0)
        throw Fault("the icon font has no glyph \"" + name + "\"");
    const double side = face->units_per_EM;
    // Moves the base line to the bottom of the square: with 1000 units, a point 250 above it is
    // written as -250 and ends at 750.
    return {fmt::format(R"svg(<path transform="translate(0 {})" fill="{}" d="{}"/>)svg", side, color.Hex(),
                        PathOf(face->glyph->outline)),
            side, side};
}

} // namespace Sprites
