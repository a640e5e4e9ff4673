/*
 * Paints sprites from their recipes. The constructor loads the palette first, since the drawings
 * and atlases look up their colours in it. Paint makes the picture and hands it to PaintLayers,
 * which has PaintShape put each layer on a picture of its own and then merges it. A layer that is
 * itself a sprite leads back to PaintLayers. A Room, a box with the matrix that takes it to
 * pixels, tells where layers go; a drawing with a room of its own replaces it for the layers after
 * it.
 */
#include "Studio.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include <fmt/format.h>
#include <librsvg/rsvg.h>

namespace Sprites {

namespace {

// The outermost sprite has depth 0, so eight more may lie inside one another.
constexpr int kMostDepth = 8; // of sprites in sprites
// Shares of a room's height.
constexpr double kShadowDrop = 0.04, kOutlineWidth = 0.017;

Palette ReadPalette(const std::filesystem::path& assets, Problems& problems) {
    Palette palette;
    // Of two colours with one name, that of the second file stays.
    for (const char* file : {"Styles/Colours.xml", "Styles/Paints.xml"})
        palette.Read(assets / file, problems);
    return palette;
}

// What takes a shape of this size to its place: as large as fits into the box, then as the layer says.
cairo_matrix_t Place(const Layer& layer, cairo_matrix_t matrix, const Box& box, double width, double height) {
    // A shape of 200 by 200 in a box of 100 by 50 gets the smaller factor, 0.25, and becomes 50 by
    // 50.
    const double scale = layer.scale * std::min(box.width / width, box.height / height);
    // Cairo applies these steps to the shape from last to first: centred on 0 0, scaled and
    // mirrored, turned, then moved. So a flip doesn't reverse the turn. An x of 50 puts the middle
    // on the right edge of the box, a y of 50 on its top edge.
    cairo_matrix_translate(&matrix, box.x + box.width * (0.5 + layer.x / 100),
                           box.y + box.height * (0.5 - layer.y / 100));
    // With y down, cairo turns clockwise, hence the minus.
    cairo_matrix_rotate(&matrix, -layer.turn * std::numbers::pi / 180);
    cairo_matrix_scale(&matrix, layer.flip ? -scale : scale, scale);
    cairo_matrix_translate(&matrix, -width / 2, -height / 2);
    return matrix;
}

// The matrix goes into the document: the renderer fails on transparency when the pen's is turned or mirrored.
void Render(const Figure& figure, const cairo_matrix_t& m, Picture& picture) {
    // The document is as large as the picture, so its units are pixels and the matrix can be used
    // as it is.
    const std::string svg =
        fmt::format(R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="{}">)svg"
                    R"svg(<g transform="matrix({} {} {} {} {} {})">{}</g></svg>)svg",
                    picture.Width(), picture.Height(), m.xx, m.yx, m.xy, m.yy, m.x0, m.y0, figure.svg);
    GError* error = nullptr;
    if (RsvgHandle* const handle =
            rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error)) {
        const RsvgRectangle view{0, 0, static_cast<double>(picture.Width()),
                                 static_cast<double>(picture.Height())};
        rsvg_handle_render_document(handle, picture.Pen(), &view, &error);
        g_object_unref(handle);
    }
    if (!error) return;
    // Copied, since the message is freed with the error.
    const std::string message = error->message;
    g_error_free(error);
    throw Fault(message);
}

} // namespace

Studio::Studio(std::filesystem::path folder, const IconFont& font, Problems& problems)
    : assets(std::move(folder)),
      font(font),
      palette(ReadPalette(assets, problems)),
      drawings(assets / "Drawings", palette, problems) {
    for (const std::filesystem::path& file : FilesIn(assets / "AtlasPrefab", ".atlas"))
        atlases.push_back(AtlasList::Read(file, palette, problems));
}

Picture Studio::Paint(const Recipe& recipe) const {
    const Format& format = recipe.format;
    // Rounded up, so that a part of a pixel isn't cut off: 25 units at 1.5 pixels make 38.
    Picture picture(static_cast<int>(std::ceil(format.width * format.pixels)),
                    static_cast<int>(std::ceil(format.height * format.pixels)));
    Room room{.box = {0, 0, static_cast<double>(picture.Width()), static_cast<double>(picture.Height())}};
    cairo_matrix_init_identity(&room.matrix);
    PaintLayers(recipe, picture, room, 0);
    // Comes after the layers, so that the line goes around the sprite as a whole.
    if (format.outline > 0) picture.Outline(format.outline * format.pixels);
    return picture;
}

// The room is taken by value, since it changes from layer to layer and the caller's must not.
void Studio::PaintLayers(const Recipe& recipe, Picture& picture, Room room, int depth) const {
    if (depth > kMostDepth) throw Fault(recipe.name + " is made of itself");
    bool onBadge = false;
    for (const Layer& layer : recipe.layers) {
        // On a picture of its own, a layer gets its outline, shadow and alpha as one shape,
        // without touching those below.
        Picture shape(picture.Width(), picture.Height());
        const std::optional<Room> inner = PaintShape(layer, shape, room, depth);
        if (shape.IsEmpty()) throw Fault("nothing is seen of " + layer.shape);
        // The room's height in pixels. The length of the matrix's y column is its scale, however
        // it is turned or mirrored: 200 units at 0.25 are 50 pixels, which gives a shadow 2 pixels
        // lower.
        const double height = room.box.height * std::hypot(room.matrix.xy, room.matrix.yy);
        if (layer.outline) shape.Outline(height * kOutlineWidth);
        if (onBadge && !layer.inside) shape.Shadow(height * kShadowDrop);

        // ATOP paints only where the picture has something already. The pen must have no matrix
        // here, which is why a nested sprite gets its place through the room.
        cairo_set_operator(picture.Pen(), layer.inside ? CAIRO_OPERATOR_ATOP : CAIRO_OPERATOR_OVER);
        cairo_set_source_surface(picture.Pen(), shape.Surface(), 0, 0);
        cairo_paint_with_alpha(picture.Pen(), layer.alpha);
        // Set after painting, so a badge lies in the room before it, and the first one gets no
        // shadow.
        if (inner) {
            room = *inner;
            onBadge = true;
        }
    }
}

// The order of the tests matters: the names of sprites and PNG files may hold a slash too, which
// otherwise marks a drawing. What is left is a glyph. The result is the room for later layers, if
// the shape has one.
std::optional<Studio::Room> Studio::PaintShape(const Layer& layer, Picture& picture, const Room& room,
                                               int depth) const {
    const auto place = [&](double width, double height) {
        return Place(layer, room.matrix, room.box, width, height);
    };
    if (layer.shape.starts_with('@')) {
        const Recipe& other = FindRecipe(layer.shape.substr(1));
        const Box all{0, 0, other.format.width, other.format.height};
        // The other sprite is laid out in its own canvas units, and the matrix takes them to our
        // pixels. Its own pixels and outline settings aren't used, and a room inside it stays
        // inside.
        PaintLayers(other, picture, {place(all.width, all.height), all}, depth + 1);
        return std::nullopt;
    }
    if (layer.shape.ends_with(".png")) {
        const Picture file(assets / layer.shape);
        const cairo_matrix_t matrix = place(file.Width(), file.Height());
        cairo_set_matrix(picture.Pen(), &matrix);
        cairo_set_source_surface(picture.Pen(), file.Surface(), 0, 0);
        cairo_paint(picture.Pen());
        return std::nullopt;
    }
    // A glyph without a colour is white; a drawing gets the missing colour passed on, as it may
    // have its own.
    const Figure figure = layer.shape.find('/') == std::string::npos
                              ? font.Find(layer.shape, layer.color.value_or(Color{}))
                              : drawings.Find(layer.shape, layer.color);
    const cairo_matrix_t matrix = place(figure.width, figure.height);
    Render(figure, matrix, picture);
    // The room is in the drawing's units, so with the same matrix it is turned and scaled along
    // with it.
    return figure.room ? std::optional(Room{matrix, *figure.room}) : std::nullopt;
}

const Recipe& Studio::FindRecipe(const std::string& name) const {
    const std::size_t slash = name.find('/');
    const auto atlas = std::ranges::find(atlases, name.substr(0, slash), &AtlasList::name);
    const Recipe* const recipe = atlas == atlases.end() ? nullptr : atlas->Find(name.substr(slash + 1));
    if (!recipe) throw Fault("there is no sprite \"" + name + "\"");
    return *recipe;
}

} // namespace Sprites
