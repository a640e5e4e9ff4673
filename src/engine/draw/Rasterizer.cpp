/*
 * Turns triangles and dots into pixels in two stages: collecting, then painting in bands of rows.
 * Begin must come first, then the shapes, then Finish, which does all the painting. Solid shapes
 * go to their bands as they arrive and are settled by the depth of each pixel. Blended ones wait
 * until Finish has ordered them from far to near, and are painted over the solid ones of their
 * band. A band writes only its own rows of the picture and of the depths, so several workers can
 * paint without locks.
 */
#include "engine/draw/Rasterizer.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Pixels.h"
#include "engine/draw/Workers.h"

namespace Engine {

namespace {

constexpr std::uint32_t kOpaque = 0xFF000000;

// Shares run to 256, not 255, so that a full one changes nothing: 200 * 256 >> 8 is 200 again. A
// half gives 128.
std::uint32_t Share(float value) {
    return static_cast<std::uint32_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 256));
}

// Each part of a pixel times its share of 256.
std::uint32_t Times(std::uint32_t pixel, std::uint32_t red, std::uint32_t green, std::uint32_t blue,
                    std::uint32_t alpha) {
    return ((pixel >> 24) * alpha >> 8) << 24 | ((pixel >> 16 & 255) * red >> 8) << 16 |
           ((pixel >> 8 & 255) * green >> 8) << 8 | (pixel & 255) * blue >> 8;
}

// Lays a pixel, its colours multiplied by its alpha, over another one.
std::uint32_t Over(std::uint32_t top, std::uint32_t ground) {
    // Adding the top bit stretches alpha 0..255 to 0..256. Alpha 255 leaves a rest of 0 and hides
    // the ground, alpha 0 leaves 256 and keeps it exactly. As long as no colour of the top exceeds
    // its alpha, the sum below stays within 255 and does not carry into the next part.
    const std::uint32_t rest = 256 - ((top >> 24) + (top >> 31));
    // Two parts are scaled in one multiplication. Each has eight free bits above it, and 255 * 256
    // still fits into sixteen.
    const std::uint32_t redBlue = ((ground & 0x00FF00FF) * rest >> 8) & 0x00FF00FF;
    // Alpha and green are shifted down first, so their products already land in the right place
    // and need only the mask.
    const std::uint32_t alphaGreen = ((ground >> 8 & 0x00FF00FF) * rest) & 0xFF00FF00;
    return top + (redBlue | alphaGreen);
}

// Writes both arrays at each pixel instead of branching, which lets the compiler handle several
// pixels at once; for that the two must not overlap. At equal depth the earlier shape stays.
void PlainSpan(float* __restrict depths, std::uint32_t* __restrict pixels, int count, float depth, float step,
               std::uint32_t color) {
    for (int i = 0; i < count; ++i) {
        const float here = depth + step * static_cast<float>(i);
        const bool nearer = here > depths[i];
        depths[i] = nearer ? here : depths[i];
        pixels[i] = nearer ? color : pixels[i];
    }
}

// Tests the depth but leaves it alone, so that glass does not hide what is painted after it. The
// order made in Finish takes care of glass over glass.
void GlassSpan(const float* __restrict depths, std::uint32_t* __restrict pixels, int count, float depth,
               float step, std::uint32_t color) {
    for (int i = 0; i < count; ++i) {
        const bool nearer = depth + step * static_cast<float>(i) > depths[i];
        const std::uint32_t mixed = Over(color, pixels[i]);
        pixels[i] = nearer ? mixed : pixels[i];
    }
}

// Reads a texture at a place given in repeats of it; its rows count from the top.
struct Sampler {
    const std::uint32_t* pixels;
    int width, height;
    float wide, high;

    explicit Sampler(const MipTexture::Level& level)
        : pixels(level.pixels.data()),
          width(level.width),
          height(level.height),
          wide(static_cast<float>(level.width)),
          high(static_cast<float>(level.height)) {}

    std::uint32_t At(int x, int y) const { return pixels[static_cast<std::size_t>(y) * width + x]; }

    // Only the fraction of the place counts, so the texture repeats: u = -0.25 on 8 columns gives
    // 0.75 * 8, column 6. For a tiny negative u the fraction rounds up to 1, hence the limit to
    // the last column. Rows are turned over, as v grows upwards.
    std::uint32_t Nearest(float u, float v) const {
        const int x = std::min(static_cast<int>((u - std::floor(u)) * wide), width - 1);
        const int y = std::min(static_cast<int>((v - std::floor(v)) * high), height - 1);
        return At(x, height - 1 - y);
    }

    // Pixel middles lie at halves, so half a pixel is taken off: u = 0.5 on 4 columns gives 1.5,
    // an even mix of columns 1 and 2. Beyond the outermost middles the edge pixel goes on alone.
    std::uint32_t Smooth(float u, float v) const {
        const float x = std::clamp(u * wide - 0.5f, 0.0f, wide - 1);
        const float y = std::clamp((1 - v) * high - 0.5f, 0.0f, high - 1);
        const int left = static_cast<int>(x), top = static_cast<int>(y);
        return Mixed(left, top, std::min(left + 1, width - 1), std::min(top + 1, height - 1),
                     x - static_cast<float>(left), y - static_cast<float>(top));
    }

    // One whole size is added so that the cast does not meet a negative number. The place then
    // reaches up to twice the size, which the two helpers fold back. On 4 columns u = 0 gives 3.5,
    // so columns 3 and 4, and 4 folds to 0: the last column blends with the first.
    std::uint32_t SmoothRepeated(float u, float v) const {
        const float x = (u - std::floor(u)) * wide + wide - 0.5f, y = (std::ceil(v) - v) * high + high - 0.5f;
        const int left = static_cast<int>(x), top = static_cast<int>(y);
        const auto across = [&](int place) {
            return place >= 2 * width ? place - 2 * width : place >= width ? place - width : place;
        };
        const auto down = [&](int place) {
            return place >= 2 * height ? place - 2 * height : place >= height ? place - height : place;
        };
        return Mixed(across(left), down(top), across(left + 1), down(top + 1), x - static_cast<float>(left),
                     y - static_cast<float>(top));
    }

    std::uint32_t Read(Rasterizer::Reading reading, float u, float v) const {
        switch (reading) {
        case Rasterizer::Reading::Smooth: return Smooth(u, v);
        case Rasterizer::Reading::SmoothRepeated: return SmoothRepeated(u, v);
        case Rasterizer::Reading::Nearest: break;
        }
        return Nearest(u, v);
    }

    std::uint32_t Mixed(int left, int top, int right, int bottom, float x, float y) const {
        const auto across = static_cast<std::uint32_t>(x * 256), down = static_cast<std::uint32_t>(y * 256);
        return Mix(Mix(At(left, top), At(right, top), across),
                   Mix(At(left, bottom), At(right, bottom), across), down);
    }
};

// How a value changes across a triangle.
struct Slope {
    float right, down;
};

} // namespace

// Keeps the address of the texture, which must live until Finish. The depths are only sized here;
// each band clears its own rows when it is painted. The lists of the bands are emptied rather than
// dropped, so their memory serves the next picture.
void Rasterizer::Begin(Texture& to, const Area& part) {
    target = &to;
    area = {std::max(part.left, 0), std::max(part.top, 0), std::min(part.right, to.Width()),
            std::min(part.bottom, to.Height())};
    depths.resize(static_cast<std::size_t>(to.Width()) * to.Height());
    // One more than the full bands, for the rows left over: 50 rows need bands 0 to 2.
    const std::size_t bands = to.Height() / kBandHeight + 1;
    solidBands.resize(bands);
    blendedBands.resize(bands);
    for (std::size_t i = 0; i < bands; ++i) {
        solidBands[i].clear();
        blendedBands[i].clear();
    }
    solid.clear();
    blended.clear();
}

void Rasterizer::Add(const Shape& shape, float top, float bottom, bool isBlended) {
    // Both tests are negated so that a NaN is turned away too.
    if (!(bottom > static_cast<float>(area.top)) || !(top < static_cast<float>(area.bottom))) return;
    std::vector<Shape>& shapes = isBlended ? blended : solid;
    shapes.push_back(shape);
    if (isBlended) return; // goes to its bands once all are in order
    // Bands hold numbers instead of addresses, because the list of shapes may move as it grows.
    const auto number = static_cast<std::uint32_t>(shapes.size() - 1);
    // A shape goes to each band it touches: from y = 20 to 50 these are 0, 1 and 2. The limits to
    // the picture keep the numbers inside the list.
    const int last = static_cast<int>(std::min(bottom, static_cast<float>(area.bottom - 1))) / kBandHeight;
    for (int band = static_cast<int>(std::max(top, 0.0f)) / kBandHeight; band <= last; ++band)
        solidBands[band].push_back(number);
}

void Rasterizer::AddTriangle(const Corner& a, const Corner& b, const Corner& c, const Surface& surface) {
    if (std::max({a.x, b.x, c.x}) <= static_cast<float>(area.left) ||
        std::min({a.x, b.x, c.x}) >= static_cast<float>(area.right))
        return;
    const Color& color = surface.color;
    if (color.a <= 0) return;
    // One infinite or NaN coordinate makes the whole sum so, and such a value must not reach the
    // casts to int.
    if (!std::isfinite(a.x + a.y + b.x + b.y + c.x + c.y)) return;
    const bool glass = surface.blended || color.a < 1;
    Shape shape{{a, b, c},      surface.texture, Share(color.r),     Share(color.g),
                Share(color.b), Share(color.a),  Shape::Kind::Plain, surface.reading};
    if (surface.texture)
        shape.kind = glass ? Shape::Kind::GlassPicture : Shape::Kind::Picture;
    else if (glass)
        shape.kind = Shape::Kind::Glass;
    // Three swaps sort the corners from top to bottom: 5, 3, 1 becomes 3, 5, 1, then 3, 1, 5, then
    // 1, 3, 5. PaintTriangle relies on it. The winding is lost, so both sides of a triangle are
    // drawn.
    if (shape.corners[1].y < shape.corners[0].y) std::swap(shape.corners[0], shape.corners[1]);
    if (shape.corners[2].y < shape.corners[1].y) std::swap(shape.corners[1], shape.corners[2]);
    if (shape.corners[1].y < shape.corners[0].y) std::swap(shape.corners[0], shape.corners[1]);
    Add(shape, shape.corners[0].y, shape.corners[2].y, glass);
}

void Rasterizer::AddDot(const Vector2& center, float radius, float depth, const Color& color) {
    if (color.a <= 0 || !std::isfinite(center.x + center.y + radius) ||
        center.x + radius <= static_cast<float>(area.left) ||
        center.x - radius >= static_cast<float>(area.right))
        return;
    Shape shape{{},
                nullptr,
                Share(color.r),
                Share(color.g),
                Share(color.b),
                Share(color.a),
                Shape::Kind::Dot,
                Reading::Nearest};
    // The radius travels as w. The lower limit keeps the division in PaintDot finite, and a tiny
    // dot is less likely to fall between the middles of the pixels and vanish.
    shape.corners[0] = {center.x, center.y, depth, 0, 0, std::max(radius, 0.7f)};
    Add(shape, center.y - radius, center.y + radius, true);
}

void Rasterizer::Finish() {
    // What shines through needs all that lies behind it.
    const auto depthOf = [](const Shape& shape) {
        return shape.kind == Shape::Kind::Dot
                   ? shape.corners[0].depth
                   : (shape.corners[0].depth + shape.corners[1].depth + shape.corners[2].depth) / 3;
    };
    std::vector<std::pair<float, std::uint32_t>> order;
    order.reserve(blended.size());
    for (std::uint32_t i = 0; i < blended.size(); ++i)
        order.emplace_back(depthOf(blended[i]), i);
    // Smaller depth is farther, so the farthest comes first. At equal depth the number decides,
    // which keeps the order of adding.
    std::ranges::sort(order);
    for (const auto& [depth, number] : order) {
        const Shape& shape = blended[number];
        const bool dot = shape.kind == Shape::Kind::Dot;
        const float top = dot ? shape.corners[0].y - shape.corners[0].w : shape.corners[0].y;
        const float bottom = dot ? shape.corners[0].y + shape.corners[0].w : shape.corners[2].y;
        const int last =
            static_cast<int>(std::min(bottom, static_cast<float>(area.bottom - 1))) / kBandHeight;
        for (int band = static_cast<int>(std::max(top, 0.0f)) / kBandHeight; band <= last; ++band)
            blendedBands[band].push_back(number);
    }

    // Only bands that touch the area are painted. Rows 30 to 79 give first = 1 and count = 79 / 24
    // + 1 - 1 = 3, so bands 1 to 3; an empty area gives none.
    const int first = area.top / kBandHeight;
    const int count = area.bottom > area.top ? (area.bottom - 1) / kBandHeight + 1 - first : 0;
    // The bands read the target, so all of them must be done before it is cleared below.
    Workers::Shared().ForEach(count, [&](int band) { PaintBand(first + band); });
    target = nullptr;
}

void Rasterizer::PaintBand(int band) {
    const int top = std::max(band * kBandHeight, area.top);
    const int bottom = std::min((band + 1) * kBandHeight, area.bottom);
    // Zero is farther than any valid depth. The pixels are not cleared, so what the picture held
    // stays as the ground.
    for (int y = top; y < bottom; ++y)
        std::fill_n(depths.data() + static_cast<std::size_t>(y) * target->Width() + area.left,
                    area.right - area.left, 0.0f);
    for (const std::uint32_t number : solidBands[band])
        PaintTriangle(solid[number], top, bottom);
    for (const std::uint32_t number : blendedBands[band]) {
        if (blended[number].kind == Shape::Kind::Dot)
            PaintDot(blended[number], top, bottom);
        else
            PaintTriangle(blended[number], top, bottom);
    }
}

void Rasterizer::PaintTriangle(const Shape& shape, int top, int bottom) {
    const Corner &a = shape.corners[0], &b = shape.corners[1], &c = shape.corners[2];
    // Rows and columns whose middle lies inside belong to the triangle, so that neighbours share none.
    const int from = std::max(top, static_cast<int>(std::ceil(std::max(a.y, -1e6f) - 0.5f)));
    const int to = std::min(bottom, static_cast<int>(std::ceil(std::min(c.y, 1e6f) - 0.5f)));
    if (from >= to) return;

    // Twice the area, with a sign that tells on which side of the long edge the middle corner
    // lies. Zero means a line, for which the slopes would divide by zero.
    const float size = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    if (size == 0) return;
    // Solves for the even change per pixel through three corners. With corners at (0,0), (4,0),
    // (0,4) and values 0, 8, 0 the size is 16, right is 8 * 4 / 16 = 2 and down is 0.
    const auto slope = [&](float atA, float atB, float atC) {
        return Slope{((atB - atA) * (c.y - a.y) - (atC - atA) * (b.y - a.y)) / size,
                     ((atC - atA) * (b.x - a.x) - (atB - atA) * (c.x - a.x)) / size};
    };
    const Slope depth = slope(a.depth, b.depth, c.depth);
    // Goes from the upper corner to the lower one, so two triangles sharing an edge compute the
    // same x and leave no gap. The rows asked for lie between the two corners, so the heights
    // differ.
    const auto edge = [](const Corner& upper, const Corner& lower, float y) {
        return upper.x + (y - upper.y) * ((lower.x - upper.x) / (lower.y - upper.y));
    };
    const auto column = [&](float x) {
        return static_cast<int>(
            std::ceil(std::clamp(x, static_cast<float>(area.left), static_cast<float>(area.right)) - 0.5f));
    };

    const bool picture = shape.texture != nullptr;
    const Slope u = picture ? slope(a.u, b.u, c.u) : Slope{};
    const Slope v = picture ? slope(a.v, b.v, c.v) : Slope{};
    const Slope w = picture ? slope(a.w, b.w, c.w) : Slope{};
    const bool longEdgeLeft = size > 0;
    // A full share is 256, which would spill into the next part, hence the limit to 255.
    const std::uint32_t solidColor = kOpaque | std::min(shape.red, 255u) << 16 |
                                     std::min(shape.green, 255u) << 8 | std::min(shape.blue, 255u);
    // Colours are multiplied by alpha here, as Over expects. Since a share is at most 256, no
    // colour can exceed alpha.
    const std::uint32_t glassColor =
        Times(0xFFFFFFFF, shape.red * shape.alpha >> 8, shape.green * shape.alpha >> 8,
              shape.blue * shape.alpha >> 8, shape.alpha);

    for (int y = from; y < to; ++y) {
        const float middle = static_cast<float>(y) + 0.5f;
        const float oneX = edge(a, c, middle);
        // The short side bends at the middle corner, so the row decides which of its two edges
        // counts.
        const float otherX = middle < b.y ? edge(a, b, middle) : edge(b, c, middle);
        const int left = column(longEdgeLeft ? oneX : otherX), right = column(longEdgeLeft ? otherX : oneX);
        if (left >= right) continue;

        const std::size_t row = static_cast<std::size_t>(y) * target->Width() + left;
        float* const depthRow = depths.data() + row;
        std::uint32_t* const pixels = target->Pixels() + row;
        // Values are taken at the middle of the first pixel, not at its corner, to match how rows
        // and columns were chosen.
        const float dx = static_cast<float>(left) + 0.5f - a.x, dy = middle - a.y;
        const auto start = [&](float atA, const Slope& s) { return atA + dx * s.right + dy * s.down; };
        const float depthHere = start(a.depth, depth);

        if (shape.kind == Shape::Kind::Plain) {
            PlainSpan(depthRow, pixels, right - left, depthHere, depth.right, solidColor);
            continue;
        }
        if (shape.kind == Shape::Kind::Glass) {
            GlassSpan(depthRow, pixels, right - left, depthHere, depth.right, glassColor);
            continue;
        }
        const Sampler sampler(*shape.texture);
        const float uHere = start(a.u, u), vHere = start(a.v, v), wHere = start(a.w, w);
        const bool glass = shape.kind == Shape::Kind::GlassPicture;
        const std::uint32_t alpha = shape.alpha;
        for (int i = 0; i < right - left; ++i) {
            const auto step = static_cast<float>(i);
            const float here = depthHere + depth.right * step;
            if (here <= depthRow[i]) continue;
            // u and v were stored times w because only those products change evenly on the screen.
            // Halfway between distance 1 with u = 0 and distance 3 with u = 1, w is 2/3 and the
            // product 1/6, so the true u is 0.25.
            const float distance = 1 / (wHere + w.right * step);
            const float atU = (uHere + u.right * step) * distance, atV = (vHere + v.right * step) * distance;
            const std::uint32_t texel = sampler.Read(shape.reading, atU, atV);
            if (glass) {
                const std::uint32_t seen = Times(texel, shape.red * alpha >> 8, shape.green * alpha >> 8,
                                                 shape.blue * alpha >> 8, alpha);
                pixels[i] = Over(seen, pixels[i]);
            } else if (texel >> 31) { // leaves and fences have holes
                // Alpha from 128 on counts as solid. A hole leaves the depth as it was, so things
                // behind it can still be painted later.
                depthRow[i] = here;
                pixels[i] = Times(texel, shape.red, shape.green, shape.blue, 256) | kOpaque;
            }
        }
    }
}

void Rasterizer::PaintDot(const Shape& shape, int top, int bottom) {
    const Corner& center = shape.corners[0];
    const float radius = center.w, most = 1 / (radius * radius);
    const int from = std::max(top, static_cast<int>(std::ceil(center.y - radius - 0.5f)));
    const int to = std::min(bottom, static_cast<int>(std::ceil(center.y + radius - 0.5f)));
    for (int y = from; y < to; ++y) {
        const float dy = static_cast<float>(y) + 0.5f - center.y;
        // Half the width of the disc in this row: radius 5 at dy = 3 gives 4. Rounding may push
        // the difference just below zero, which the root must not see.
        const float half = std::sqrt(std::max(radius * radius - dy * dy, 0.0f));
        const int left =
            std::max(area.left, static_cast<int>(std::ceil(std::max(center.x - half, -1e6f) - 0.5f)));
        const int right =
            std::min(area.right, static_cast<int>(std::ceil(std::min(center.x + half, 1e6f) - 0.5f)));
        const std::size_t row = static_cast<std::size_t>(y) * target->Width();
        const float* const depthRow = depths.data() + row;
        std::uint32_t* const pixels = target->Pixels() + row;
        for (int x = left; x < right; ++x) {
            if (center.depth <= depthRow[x]) continue;
            const float dx = static_cast<float>(x) + 0.5f - center.x;
            // Falls from 1 at the centre to 0 at the rim. The factor 1.6 with its cap keeps the
            // core full and softens only the outside: at half the radius 0.75 becomes 1, at 0.8 of
            // it 0.36 becomes about 0.58.
            const float strength = std::max(1 - (dx * dx + dy * dy) * most, 0.0f);
            const auto alpha =
                static_cast<std::uint32_t>(static_cast<float>(shape.alpha) * std::min(strength * 1.6f, 1.0f));
            pixels[x] = Over(Times(0xFFFFFFFF, shape.red * alpha >> 8, shape.green * alpha >> 8,
                                   shape.blue * alpha >> 8, alpha),
                             pixels[x]);
        }
    }
}

} // namespace Engine
