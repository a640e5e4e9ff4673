/*
 * Makes pictures of sprites in the size and colours asked for and keeps them for the next time.
 * Get builds a key from all that shapes the result and looks it up; on a miss it reads the source,
 * paints it or a plate with the name, tints that and stores it. The list holds the order of use
 * and the map points into it, so both must change together. Source files share the same store
 * under keys that have no size.
 */
#include "engine/draw/PictureCache.h"

#include <cmath>

#include "engine/draw/CairoTexture.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pixels.h"

namespace Engine {

namespace {

// At four bytes a pixel this is about 96 million bytes.
constexpr std::size_t kMostPixels = 24'000'000;

std::size_t PixelCount(const Texture& picture) {
    return static_cast<std::size_t>(picture.Width()) * picture.Height();
}

// The hash picks one of 360 hues, so a name has the same colour each time. Hue 0 gives 0.46 for
// red and 0.31 for the other two; each part stays within these bounds, dark enough for the pale
// letters.
Color PlateColor(std::string_view name) {
    std::uint32_t hash = 2166136261u; // the same on every machine
    for (const char c : name)
        hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
    const float hue = static_cast<float>(hash % 360) / 60.0f;
    const auto part = [&](float shift) {
        const float distance = std::abs(std::fmod(hue + shift, 6.0f) - 3.0f);
        return 0.31f + 0.15f * std::clamp(distance - 1.0f, 0.0f, 1.0f);
    };
    return {part(0), part(4), part(2), 1};
}

void PaintPlate(const Sprite& sprite, Texture& picture, float scale) {
    Painter painter(picture);
    const Rect all{0, 0, static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
    const float side = std::min(all.width, all.height);
    const float radius = std::min(10 * scale, side / 4);
    const Color color = PlateColor(sprite.name);
    painter.FillRect(all, color, radius);
    painter.DrawBorder(all, {1, 1, 1, 0.16f}, std::max(1.0f, scale), radius);
    if (side < 12 || sprite.name.empty()) return;

    // The name is as large as fits on one line, but never so small that nobody can read it.
    constexpr float kSmallest = 8;
    const float room = all.width * 0.86f;
    // The upper bound is raised to the smallest size because clamp needs its bounds in order. At
    // scale 1 a plate 40 high gets size 12, and one 100 high is held to 22.
    TextStyle style{.size = std::clamp(all.height * 0.3f, kSmallest, std::max(22 * scale, kSmallest)),
                    .align = TextAlign::Center,
                    .markup = false};
    Vector2 size = TextLayout(sprite.name, style).Size();
    // Shrinks in proportion, with two percent to spare: size 20 that takes 200 of 100 pixels
    // becomes 9.8.
    if (size.x > room) style.size = std::max(kSmallest, 0.98f * style.size * room / size.x);
    const TextLayout text(sprite.name, style, room);
    size = text.Size();
    painter.PushClip(all, radius);
    // With y up, a text 10 high on a plate 40 high starts at 25 and ends at 15, in the middle. A
    // text taller than the plate starts at its upper edge, so that the clip cuts the end and not
    // the beginning.
    painter.DrawText(text, {(all.width - room) / 2, (all.height + std::min(size.y, all.height)) / 2},
                     {.color = {1, 1, 1, 0.78f}});
}

struct Cut {
    int x, y, width, height; // pixels of a texture from its upper left corner
};

// Copies a part of a texture, scaled. Nothing beside the part shines in at its edges.
void CopyScaled(cairo_t* cairo, const Texture& from, const Cut& cut, const Rect& target) {
    if (cut.width <= 0 || cut.height <= 0 || target.IsEmpty()) return;
    // The surface starts at the cut's first pixel but steps by the whole texture's row length. To
    // Cairo the cut is thus the entire picture, and the padding below repeats the cut's own edge,
    // not its neighbours in the texture.
    auto* const first = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(from.Row(cut.y) + cut.x));
    const CairoSurface surface(cairo_image_surface_create_for_data(first, CAIRO_FORMAT_ARGB32, cut.width,
                                                                   cut.height, from.Width() * 4));
    const CairoPattern pattern(cairo_pattern_create_for_surface(surface.get()));
    cairo_matrix_t matrix;
    const double x = cut.width / target.width, y = cut.height / target.height;
    // The matrix leads from the target back to the source. For a cut 10 wide drawn 20 wide at 5, x
    // is 0.5 and the shift -2.5, so 5 goes to 0 and 25 to 10.
    cairo_matrix_init(&matrix, x, 0, 0, y, -target.x * x, -target.y * y);
    cairo_pattern_set_matrix(pattern.get(), &matrix);
    cairo_pattern_set_extend(pattern.get(), CAIRO_EXTEND_PAD); // no fading towards the edges
    cairo_pattern_set_filter(pattern.get(), x > 1.2 || y > 1.2 ? CAIRO_FILTER_GOOD : CAIRO_FILTER_BILINEAR);
    cairo_set_source(cairo, pattern.get());
    cairo_rectangle(cairo, target.x, target.y, target.width, target.height);
    cairo_fill(cairo);
}

void PaintTexture(const Sprite& sprite, const Texture& from, Texture& picture,
                  const PictureCache::Look& look) {
    const CairoSurface to = SurfaceOf(picture);
    const CairoContext cairo(cairo_create(to.get()));
    const auto wide = static_cast<float>(look.width), high = static_cast<float>(look.height);
    if (!look.sliced) {
        CopyScaled(cairo.get(), from, {0, 0, from.Width(), from.Height()}, {0, 0, wide, high});
        return;
    }
    // Three columns by three rows from the top; corners keep their size while there is room.
    const Vector4& border = sprite.border;
    const float across = (border.x + border.z) * look.scale, along = (border.y + border.w) * look.scale;
    // All borders shrink by one factor when two opposite ones don't fit: 20 and 20 in a width of
    // 30 become 15 each. The lower bound of 1 avoids a division by zero where there is no border.
    const float tight = std::min({1.0f, wide / std::max(across, 1.0f), high / std::max(along, 1.0f)});
    const float edge = look.scale * tight;
    // Turns borders from canvas units into texture pixels: 128 pixels for 64 units with borders of
    // 10 are cut at 20 and 108. The clamps keep the cuts in rising order, so a part can be empty
    // but never negative.
    const auto cuts = [](int length, float units, float first, float last) {
        const float dots = static_cast<float>(length) / units; // pixels of the texture in a canvas unit
        const int from = std::clamp(static_cast<int>(std::lround(first * dots)), 0, length);
        return std::array{
            0, from, std::clamp(length - static_cast<int>(std::lround(last * dots)), from, length), length};
    };
    const auto sourceX = cuts(from.Width(), sprite.size.x, border.x, border.z);
    // Rows count from the top, so the upper border, w, comes before the lower one, y.
    const auto sourceY = cuts(from.Height(), sprite.size.y, border.w, border.y);
    // Whole pixels, or neighbouring parts would each cover a pixel at the seam only partly and let
    // it shine through.
    const float targetX[] = {0, std::round(border.x * edge), wide - std::round(border.z * edge), wide};
    const float targetY[] = {0, std::round(border.w * edge), high - std::round(border.y * edge), high};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            CopyScaled(cairo.get(), from,
                       {sourceX[column], sourceY[row], sourceX[column + 1] - sourceX[column],
                        sourceY[row + 1] - sourceY[row]},
                       {targetX[column], targetY[row], targetX[column + 1] - targetX[column],
                        targetY[row + 1] - targetY[row]});
}

std::uint32_t Byte(float share) {
    return static_cast<std::uint32_t>(std::lround(std::clamp(share, 0.0f, 1.0f) * 255));
}

void Tint(Texture& picture, const Color& tint, bool grey) {
    const std::uint32_t r = Byte(tint.r), g = Byte(tint.g), b = Byte(tint.b);
    // The three have all eight bits in common only if each is 255, which would change nothing.
    if (!grey && (r & g & b) == 255) return;
    std::uint32_t* pixel = picture.Pixels();
    for (std::uint32_t* const end = pixel + picture.Width() * picture.Height(); pixel != end; ++pixel) {
        std::uint32_t red = *pixel >> 16 & 255, green = *pixel >> 8 & 255, blue = *pixel & 255;
        // Alpha stays as it is. Colours here are already multiplied by alpha, as Cairo wants them,
        // and since a tint only lowers them they can't rise above it.
        if (grey) red = green = blue = Brightness(*pixel);
        *pixel = (*pixel & 0xFF000000) | (red * r / 255) << 16 | (green * g / 255) << 8 | blue * b / 255;
    }
}

} // namespace

// The border is left out: keys that differ only in it share a hash and are told apart by the
// comparison.
std::size_t PictureCache::KeyHash::operator()(const Key& key) const {
    std::size_t hash = std::hash<std::string>()(key.source);
    for (const std::uint64_t part :
         {key.texture, static_cast<std::uint64_t>(key.width) << 32 | static_cast<std::uint32_t>(key.height),
          static_cast<std::uint64_t>(key.look) << 32 | static_cast<std::uint32_t>(key.scale)})
        hash = (hash ^ part) * 0x9E3779B97F4A7C15u + (hash >> 29);
    return hash;
}

PictureCache& PictureCache::Current() {
    static PictureCache cache;
    return cache;
}

Ptr<Texture> PictureCache::Find(const Key& key) {
    const auto place = places.find(key);
    if (place == places.end()) return nullptr;
    // Splicing moves the entry to the front without making iterators invalid, so the map needs no
    // update.
    entries.splice(entries.begin(), entries, place->second);
    return entries.front().picture;
}

void PictureCache::Keep(const Key& key, const Ptr<Texture>& picture) {
    pixels += PixelCount(*picture);
    // Room is made before the new picture goes in, so it is never dropped by its own arrival, even
    // if it alone exceeds the limit. The key must not be present yet, as emplace wouldn't replace
    // it; both callers have just missed it in Find.
    while (pixels > kMostPixels && !entries.empty()) {
        pixels -= PixelCount(*entries.back().picture);
        places.erase(entries.back().key);
        entries.pop_back();
    }
    entries.push_front({key, picture});
    places.emplace(key, entries.begin());
}

Ptr<Texture> PictureCache::Read(const Sprite& sprite) {
    if (sprite.texture || sprite.IsPlate()) return sprite.texture;
    const Key key{.source = sprite.file};
    if (const Ptr<Texture> known = Find(key)) return known;
    const Ptr<Texture> picture = Texture::Load(sprite.file);
    if (!picture)
        Sprite::Plate(sprite.name); // writes the error into the log
    else if (!filesRead.insert(sprite.file).second)
        Keep(key, picture);
    return picture;
}

const Texture& PictureCache::Get(const Sprite& sprite, const Look& look) {
    const bool plate = sprite.IsPlate();
    // Slicing without borders is the same as stretching, so both share one key.
    const bool sliced = look.sliced && !plate && sprite.border != Vector4(0);
    const std::uint32_t colors = Byte(look.tint.r) << 16 | Byte(look.tint.g) << 8 | Byte(look.tint.b);
    // The scale matters only to plates and borders; for others it is 0, so that one picture serves
    // every scale. It is rounded to steps of 1/256: 1.5 becomes 384.
    const Key key{sprite.texture ? sprite.texture->Stamp() : 0,
                  sprite.Source(),
                  look.width,
                  look.height,
                  plate || sliced ? static_cast<int>(std::lround(look.scale * 256)) : 0,
                  colors | (look.grey ? 1u << 24 : 0) | (sliced ? 1u << 25 : 0),
                  sliced ? sprite.border : Vector4(0)};
    if (const Ptr<Texture> known = Find(key)) return *known;

    const auto picture = MakePtr<Texture>(look.width, look.height);
    if (const Ptr<Texture> source = Read(sprite))
        PaintTexture(sprite, *source, *picture,
                     {look.width, look.height, look.scale, look.tint, look.grey, sliced});
    else
        PaintPlate(sprite, *picture, look.scale);
    Tint(*picture, look.tint, look.grey);
    // Reading the source may itself have stored a picture and dropped others, so this comes last.
    // The entry now at the front keeps the returned reference alive until a later call pushes it
    // out.
    Keep(key, picture);
    return *picture;
}

} // namespace Engine
