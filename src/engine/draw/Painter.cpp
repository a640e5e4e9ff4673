/*
 * Paints shapes, sprites and text onto a texture through Cairo, with y growing upwards. Each
 * stroke first goes to Data::Begin with its area in pixels and a fingerprint of its look; Begin
 * drops it, tells a listener of it, or lets it be painted. Pushes nest transforms, clips and
 * colours, and each needs its Pop. Since a listener hears the same strokes that would be painted,
 * whatever changes a stroke's pixels has to enter its fingerprint or its area.
 */
#include "engine/draw/Painter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include <pango/pangocairo.h>

#include "engine/draw/CairoTexture.h"
#include "engine/draw/PictureCache.h"

namespace Engine {

namespace {

void RoundedPath(cairo_t* cairo, const Rect& r, float radius) {
    // At most half the shorter side, or the arcs would overlap: 100 by 20 with a radius of 30 gets
    // 10.
    radius = std::min({radius, r.width / 2, r.height / 2});
    if (radius <= 0) {
        cairo_rectangle(cairo, r.x, r.y, r.width, r.height);
        return;
    }
    // Keeps Cairo from drawing a line from an earlier point to the first arc.
    cairo_new_sub_path(cairo);
    cairo_arc(cairo, r.Right() - radius, r.y + radius, radius, -std::numbers::pi / 2, 0);
    cairo_arc(cairo, r.Right() - radius, r.Top() - radius, radius, 0, std::numbers::pi / 2);
    cairo_arc(cairo, r.x + radius, r.Top() - radius, radius, std::numbers::pi / 2, std::numbers::pi);
    cairo_arc(cairo, r.x + radius, r.y + radius, radius, std::numbers::pi, 3 * std::numbers::pi / 2);
    cairo_close_path(cairo);
}

void FillPath(cairo_t* cairo, const Rect& r, const SpriteFill& fill) {
    if (fill.kind == SpriteFill::Kind::Linear) {
        const Rect part = fill.Part(r);
        cairo_rectangle(cairo, part.x, part.y, part.width, part.height);
        return;
    }
    const float amount = std::clamp(fill.amount, 0.0f, 1.0f);
    // The angles at which a fill from the left, right, bottom and top begins; they grow counter-clockwise.
    constexpr double kStarts[] = {std::numbers::pi, 0, -std::numbers::pi / 2, std::numbers::pi / 2};
    // The table is read by the number of the side, so its order has to be that of the enum.
    const double start = kStarts[static_cast<int>(fill.from)];
    // The radius is the whole diagonal, so the slice reaches past the corners. A quarter from the
    // top, clockwise, runs from 90 degrees down to 0 and leaves the upper right quarter.
    const double reach = std::hypot(r.width, r.height), turn = 2 * std::numbers::pi * amount;
    const Vector2 center = r.Center();
    cairo_move_to(cairo, center.x, center.y);
    if (fill.clockwise)
        cairo_arc_negative(cairo, center.x, center.y, reach, start, start - turn);
    else
        cairo_arc(cairo, center.x, center.y, reach, start, start + turn);
    cairo_close_path(cairo);
}

// Cairo can only narrow a clip, so the callers save before this and restore after it.
void ClipTo(cairo_t* cairo, const Rect& r, const SpriteFill& fill) {
    if (fill.IsWhole()) return;
    FillPath(cairo, r, fill);
    cairo_clip(cairo);
}

// Neither turned nor mirrored: such pictures are copied pixel by pixel.
bool IsUpright(const cairo_matrix_t& m) {
    return std::abs(m.xy) < 1e-6 && std::abs(m.yx) < 1e-6 && m.xx > 0 && m.yy < 0;
}

PixelRect ToPixels(const cairo_matrix_t& m, const Rect& r) {
    // The limit keeps the result within an int, however far away the place is.
    const auto at = [](double place) { return static_cast<int>(std::lround(std::clamp(place, -1e6, 1e6))); };
    // The edges are rounded, not the size, so rectangles that share an edge meet without a gap:
    // one that ends at 10.4 and one that starts there both use 10.
    const int left = at(m.xx * r.x + m.x0), right = at(m.xx * r.Right() + m.x0);
    // As y is turned over, the upper edge has the smaller row. In a picture 100 high, y from 10 to
    // 30 becomes rows 70 to 90.
    const int top = at(m.yy * r.Top() + m.y0), bottom = at(m.yy * r.y + m.y0);
    // At least one pixel, so that a thin line doesn't vanish.
    return {left, top, std::max(right - left, 1), std::max(bottom - top, 1)};
}

// All pixels that the rectangle may touch.
PixelRect Around(const cairo_matrix_t& m, const Rect& r) {
    const double x = m.xx * r.Center().x + m.xy * r.Center().y + m.x0;
    const double y = m.yx * r.Center().x + m.yy * r.Center().y + m.y0;
    // Half the extent of the turned rectangle, and 2 pixels to spare for soft edges. Turned by 90
    // degrees, 10 by 4 reaches 4 / 2 + 2 = 4 to each side and 10 / 2 + 2 = 7 up and down.
    const double wide = (std::abs(m.xx * r.width) + std::abs(m.xy * r.height)) / 2 + 2;
    const double high = (std::abs(m.yx * r.width) + std::abs(m.yy * r.height)) / 2 + 2;
    const auto at = [](double place) { return ToInteger(std::clamp(place, -1e6, 1e6)); };
    return {at(x - wide), at(y - high), at(x + wide) - at(x - wide) + 1, at(y + high) - at(y - high) + 1};
}

// What both have in common, without a width or a height if they don't meet.
PixelRect Common(const PixelRect& a, const PixelRect& b) {
    const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(std::min(a.x + a.width, b.x + b.width) - x, 0),
            std::max(std::min(a.y + a.height, b.y + b.height) - y, 0)};
}

bool Meet(const PixelRect& a, const PixelRect& b) {
    const PixelRect both = Common(a, b);
    return both.width > 0 && both.height > 0;
}

Rect Grown(const Rect& r, float by) { return {r.x - by, r.y - by, r.width + 2 * by, r.height + 2 * by}; }

void SetColor(cairo_t* cairo, const Color& c, float alpha = 1) {
    cairo_set_source_rgba(cairo, c.r, c.g, c.b, c.a * alpha);
}

} // namespace

// Keeps the side that the fill starts from in its place: a quarter of a width of 40, from the
// right, runs from 30 to 40.
Rect SpriteFill::Part(const Rect& whole) const {
    const float share = std::clamp(amount, 0.0f, 1.0f);
    const float width = whole.width * share, height = whole.height * share;
    switch (from) {
    case From::Left: return {whole.x, whole.y, width, whole.height};
    case From::Right: return {whole.Right() - width, whole.y, width, whole.height};
    case From::Bottom: return {whole.x, whole.y, whole.width, height};
    case From::Top: return {whole.x, whole.Top() - height, whole.width, height};
    }
    return whole;
}

struct Painter::Data {
    CairoSurface surface;
    CairoContext cairo;
    // What the pushes have set for all that is painted.
    struct State {
        PixelRect room;     // nothing is painted outside
        // Stays empty as long as no clip or colours are pushed; a transform alone doesn't count.
        Fingerprint shapes; // of the clips and colours
    } state;
    struct Pushed {
        State before;
        CairoPattern colors, alphas;
    };
    std::vector<Pushed> pushes;
    std::function<void(const Stroke&)> listener;
    std::vector<PixelRect> parts; // that are painted

    // Saves Cairo's state and ours together, before the caller changes either, so that one Pop can
    // undo both.
    void Push() {
        cairo_save(cairo.get());
        pushes.push_back({state, nullptr});
    }
    cairo_matrix_t Matrix() const {
        cairo_matrix_t matrix;
        cairo_get_matrix(cairo.get(), &matrix);
        return matrix;
    }
    bool IsWanted(const PixelRect& area) const {
        return std::ranges::any_of(parts, [&](const PixelRect& part) { return Meet(part, area); });
    }
    // Tells the listener of the stroke, if there is one. True when the stroke has to be painted.
    bool Begin(Stroke stroke) const {
        // Comes before the listener, so strokes that lie wholly outside are neither told nor
        // painted.
        if (!Meet(stroke.area, state.room)) return false;
        stroke.area = Common(stroke.area, state.room);
        if (!listener) return IsWanted(stroke.area);
        stroke.look.Add(state.shapes);
        // Under a clip or colours even a solid stroke may let something through, so it no longer
        // counts as hiding.
        stroke.hides = stroke.hides && state.shapes == Fingerprint();
        listener(stroke);
        // With a listener nothing is painted: each drawing method returns when it gets false.
        return false;
    }
    bool Begin(const Rect& rect, Fingerprint look) const {
        const cairo_matrix_t matrix = Matrix();
        // The matrix is part of the look, so a stroke that has moved or turned differs from the
        // last time. Such strokes may have soft edges and never claim to hide.
        return Begin({Around(matrix, rect), look.Add(matrix, rect), false});
    }
};

Painter::Painter(Texture& target) : data(std::make_unique<Data>()) {
    data->surface = SurfaceOf(target);
    data->cairo.reset(cairo_create(data->surface.get()));
    // Turns y over: Cairo counts rows from the top, callers from the bottom. In a picture 100
    // high, y = 10 lands at 90.
    cairo_translate(data->cairo.get(), 0, target.Height());
    cairo_scale(data->cairo.get(), 1, -1);
    data->state.room = {0, 0, target.Width(), target.Height()};
    // Until OnlyInside narrows it, everything is wanted.
    data->parts = {data->state.room};
}

Painter::~Painter() = default;

void Painter::OnlyTell(std::function<void(const Stroke&)> listener) { data->listener = std::move(listener); }

void Painter::OnlyInside(std::span<const PixelRect> parts) {
    // The list lets Begin skip strokes outside the parts, while the clip cuts those that cross
    // their edges. No parts means that nothing is painted.
    data->parts.assign(parts.begin(), parts.end());
    cairo_t* const cairo = data->cairo.get();
    const cairo_matrix_t matrix = data->Matrix();
    // The parts are in pixels, so the matrix is set aside while the path is made. The clip isn't
    // saved by a push of its own and belongs before the first one.
    cairo_identity_matrix(cairo);
    for (const PixelRect& part : parts)
        cairo_rectangle(cairo, part.x, part.y, part.width, part.height);
    cairo_clip(cairo);
    cairo_set_matrix(cairo, &matrix);
}

void Painter::PushTransform(const Transform2& t) {
    data->Push();
    // The columns are the two axes and the origin, in the order of Cairo's matrix. The fingerprint
    // of the state needs no entry, as strokes bring in their matrix or their final pixels
    // themselves.
    const cairo_matrix_t matrix{t[0].x, t[0].y, t[1].x, t[1].y, t[2].x, t[2].y};
    cairo_transform(data->cairo.get(), &matrix);
}

void Painter::PushTransform(const Vector2& position, float degrees, const Vector2& scale) {
    const float c = std::cos(degrees * kDegreesToRadians), s = std::sin(degrees * kDegreesToRadians);
    // Scales, then turns counter-clockwise, then moves. With 90 degrees, a scale of 2, 1 and the
    // position 5, 0, the point 1, 0 goes to 2, 0, then 0, 2, then 5, 2.
    PushTransform(Transform2(c * scale.x, s * scale.x, -s * scale.y, c * scale.y, position.x, position.y));
}

void Painter::PushClip(const Rect& rect, float radius) {
    data->Push();
    // The room is a plain rectangle around the clip, enough to drop strokes early; the path below
    // cuts the exact shape.
    data->state.room = Common(data->state.room, Around(data->Matrix(), rect));
    data->state.shapes.Add(data->Matrix(), rect, radius);
    if (data->listener) return;
    RoundedPath(data->cairo.get(), rect, radius);
    cairo_clip(data->cairo.get());
}

void Painter::PushColors(const Rect& rect, const Gradient& colors) {
    data->Push();
    data->state.shapes.Add(data->Matrix(), rect);
    // Without the keys a change of a colour alone would go unnoticed.
    for (const Gradient::Key& key : colors.keys)
        data->state.shapes.Add(key);
    // No patterns are set in this case, which tells Pop that there is no group to end.
    if (data->listener) return;
    CairoPattern& pattern = data->pushes.back().colors;
    CairoPattern& alphas = data->pushes.back().alphas;
    // Runs from the lower edge at time 0 to the upper one at 1. Colour and alpha are kept apart
    // because Pop applies them in separate steps.
    pattern.reset(cairo_pattern_create_linear(0, rect.y, 0, rect.Top()));
    alphas.reset(cairo_pattern_create_linear(0, rect.y, 0, rect.Top()));
    for (const Gradient::Key& key : colors.keys) {
        cairo_pattern_add_color_stop_rgb(pattern.get(), key.time, key.color.r, key.color.g, key.color.b);
        cairo_pattern_add_color_stop_rgba(alphas.get(), key.time, 0, 0, 0, key.color.a);
    }
    // From here all strokes go to a picture of their own, which Pop colours as a whole.
    cairo_push_group(data->cairo.get());
}

void Painter::Pop() {
    if (data->pushes.empty()) throw std::logic_error("Painter::Pop without a push");
    cairo_t* const cairo = data->cairo.get();
    if (const CairoPattern& colors = data->pushes.back().colors) {
        const CairoPattern painted(cairo_pop_group(cairo));
        cairo_push_group(cairo);
        cairo_set_source(cairo, painted.get());
        cairo_paint(cairo);
        // The colours are opaque here, so this fills the empty places too; the mask at the end
        // takes them away again. A white pixel at half cover under red with an alpha of 0.5
        // becomes full red, then half, and the mask leaves a quarter.
        cairo_set_operator(cairo, CAIRO_OPERATOR_MULTIPLY);
        cairo_set_source(cairo, colors.get());
        cairo_paint(cairo);
        cairo_set_operator(cairo, CAIRO_OPERATOR_DEST_IN);
        cairo_set_source(cairo, data->pushes.back().alphas.get());
        cairo_paint(cairo);
        cairo_pop_group_to_source(cairo);
        cairo_mask(cairo, painted.get()); // colours nothing but what was painted
    }
    cairo_restore(cairo);
    // Copied before the entry goes, and after the group has used the entry's patterns.
    data->state = data->pushes.back().before;
    data->pushes.pop_back();
}

void Painter::FillRect(const Rect& rect, const Color& color, float radius, const SpriteFill& fill) {
    if (rect.IsEmpty() || color.a <= 0 || fill.IsEmpty()) return;
    cairo_t* const cairo = data->cairo.get();
    const cairo_matrix_t matrix = data->Matrix();
    // A plain upright rectangle is snapped to whole pixels. Its edges are sharp, so with a solid
    // colour this is the one stroke that can say it hides what lies behind.
    if (radius <= 0 && fill.IsWhole() && IsUpright(matrix)) {
        const PixelRect pixels = ToPixels(matrix, rect);
        // The look holds pixels rather than the matrix: a shift too small to change them causes no
        // repaint.
        if (!data->Begin({pixels, Fingerprint().Add(pixels, color), color.a >= 1})) return;
        SetColor(cairo, color);
        cairo_identity_matrix(cairo);
        cairo_rectangle(cairo, pixels.x, pixels.y, pixels.width, pixels.height);
        cairo_fill(cairo);
        cairo_set_matrix(cairo, &matrix);
    } else if (data->Begin(rect, Fingerprint().Add(color, radius, fill.kind, fill.from, fill.clockwise,
                                                   fill.amount))) {
        cairo_save(cairo);
        ClipTo(cairo, rect, fill);
        SetColor(cairo, color);
        RoundedPath(cairo, rect, radius);
        cairo_fill(cairo);
        cairo_restore(cairo);
    }
}

void Painter::DrawBorder(const Rect& rect, const Color& color, float width, float radius) {
    if (rect.IsEmpty() || color.a <= 0) return;
    if (!data->Begin(Grown(rect, width), Fingerprint().Add(color, width, radius))) return;
    cairo_t* const cairo = data->cairo.get();
    SetColor(cairo, color);
    cairo_set_line_width(cairo, width);
    // Cairo draws a line to both sides of its path, so the path is moved in by half the width. A
    // border of 4 on an edge at 0 follows 2 and covers 0 to 4, and a radius of 10 becomes 8 along
    // the path.
    RoundedPath(cairo, {rect.x + width / 2, rect.y + width / 2, rect.width - width, rect.height - width},
                radius - width / 2);
    cairo_stroke(cairo);
}

void Painter::DrawSprite(const Sprite& sprite, const Rect& rect, const SpritePaint& paint) {
    const float alpha = std::min(paint.color.a, 1.0f);
    const bool whole = paint.fill.IsWhole();
    if (rect.IsEmpty() || alpha <= 0 || paint.fill.IsEmpty()) return;

    cairo_t* const cairo = data->cairo.get();
    const cairo_matrix_t matrix = data->Matrix();
    // The lengths of the two axes: how many pixels one unit takes, even when turned.
    const double scaleX = std::hypot(matrix.xx, matrix.yx), scaleY = std::hypot(matrix.xy, matrix.yy);
    const bool upright = IsUpright(matrix);
    PixelRect pixels = ToPixels(matrix, rect);
    // The edges of a turned sprite don't fall on rows and columns, so only its size in pixels is
    // of use.
    if (!upright) {
        pixels.width = static_cast<int>(std::lround(std::clamp(rect.width * scaleX, 1.0, 1e6)));
        pixels.height = static_cast<int>(std::lround(std::clamp(rect.height * scaleY, 1.0, 1e6)));
    }
    Fingerprint look;
    // A sprite without a loaded texture is told apart by its source.
    look.Add(sprite.texture ? sprite.texture->Stamp() : std::hash<std::string>()(sprite.Source()));
    look.Add(sprite.size, sprite.border, paint.color, paint.grey, paint.sliced);
    if (!whole) look.Add(paint.fill.kind, paint.fill.from, paint.fill.clockwise, paint.fill.amount);
    // A plain picture is the same for as long as it stays on the same pixels.
    const bool snapped = upright && whole && !sprite.IsPlate() && !paint.sliced;
    // The others have the matrix in their look, so they are painted again after the slightest
    // move.
    if (!(snapped ? data->Begin({pixels, look.Add(pixels), false}) : data->Begin(rect, look))) return;

    // A sprite that is blown up far beyond the screen isn't made in full size.
    constexpr int kMost = 4096;
    const int width = std::min(pixels.width, kMost), height = std::min(pixels.height, kMost);
    // The cache is asked only after Begin, so listening makes no pictures.
    const Texture& picture = PictureCache::Current().Get(
        sprite, {width, height, static_cast<float>(scaleY), paint.color, paint.grey, paint.sliced});

    cairo_save(cairo);
    ClipTo(cairo, rect, paint.fill);
    if (upright) {
        cairo_identity_matrix(cairo);
        cairo_translate(cairo, pixels.x, pixels.y);
        // Only a picture cut down to the limit is stretched: one 8192 wide is made with 4096 and
        // drawn at twice its size. The rest are copied pixel for pixel.
        if (width != pixels.width || height != pixels.height)
            cairo_scale(cairo, static_cast<double>(pixels.width) / width,
                        static_cast<double>(pixels.height) / height);
    } else {
        // Starts at the upper left corner and turns y back, as the rows of the picture run
        // downwards.
        cairo_translate(cairo, rect.x, rect.Top());
        cairo_scale(cairo, rect.width / width, -rect.height / height);
    }
    cairo_set_source_surface(cairo, SurfaceOf(picture).get(), 0, 0);
    cairo_paint_with_alpha(cairo, alpha);
    cairo_restore(cairo);
}

void Painter::DrawTexture(const Texture& texture, const Rect& rect, const Color& color, bool grey) {
    if (grey || color.r != 1 || color.g != 1 || color.b != 1) {
        // Tinting is left to the sprites, which want an owning pointer. This one shares no
        // ownership and frees nothing, so the texture stays the caller's.
        const std::shared_ptr<Texture> borrowed(std::shared_ptr<Texture>(), const_cast<Texture*>(&texture));
        DrawSprite({"", Ptr<Texture>(borrowed)}, rect, {.color = color, .grey = grey});
        return;
    }
    if (rect.IsEmpty() || color.a <= 0) return;
    // Smoothing can spill over the edge by up to one pixel of the texture. At 64 pixels stretched
    // over 640 units that is 10 units.
    const float fringe = std::max(rect.width / texture.Width(), rect.height / texture.Height());
    if (!data->Begin(Grown(rect, fringe), Fingerprint().Add(texture.Stamp(), color))) return;
    cairo_t* const cairo = data->cairo.get();
    cairo_save(cairo);
    cairo_translate(cairo, rect.x, rect.Top());
    cairo_scale(cairo, rect.width / texture.Width(), -rect.height / texture.Height());
    cairo_set_source_surface(cairo, SurfaceOf(texture).get(), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(cairo), CAIRO_FILTER_BILINEAR);
    cairo_paint_with_alpha(cairo, color.a);
    cairo_restore(cairo);
}

void Painter::DrawText(const TextLayout& text, const Vector2& upperLeft, const TextPaint& paint) {
    if (paint.color.a <= 0) return;
    // Pango measures in fractions of a unit, PANGO_SCALE of them to one.
    const auto units = [](int pango) { return static_cast<float>(pango) / PANGO_SCALE; };
    PangoRectangle ink;
    pango_layout_get_extents(text.Native(), &ink, nullptr);
    // Pango counts down from the upper left corner, the painter up. From 100, ink that starts at 3
    // and is 12 high lies between 85 and 97.
    const Rect inked{upperLeft.x + units(ink.x), upperLeft.y - units(ink.y + ink.height), units(ink.width),
                     units(ink.height)};
    Fingerprint look;
    look.Add(text.Stamp(), paint.color, paint.gradient, paint.colorTop, paint.colorBottom,
             paint.outlineColor);
    // The outline's width isn't in the look above but enters it through the grown rectangle, which
    // Begin adds.
    if (!data->Begin(Grown(inked, std::max(paint.outline, 0.0f) + 1), look)) return;

    cairo_t* const cairo = data->cairo.get();
    cairo_save(cairo);
    cairo_translate(cairo, upperLeft.x, upperLeft.y);
    // Turns y back for Pango, or the letters would stand on their heads.
    cairo_scale(cairo, 1, -1);

    PangoLayoutIter* const run = pango_layout_get_iter(text.Native());
    do {
        PangoLayoutRun* const glyphs = pango_layout_iter_get_run_readonly(run);
        // The end of a line comes as an empty run. Here continue goes on to the loop's condition,
        // which moves to the next run.
        if (!glyphs) continue;
        PangoRectangle box;
        pango_layout_iter_get_run_extents(run, nullptr, &box);
        const double x = units(box.x), y = units(pango_layout_iter_get_baseline(run));
        const auto show = [&](double dx, double dy) {
            cairo_move_to(cairo, x + dx, y + dy);
            pango_cairo_show_glyph_string(cairo, glyphs->item->analysis.font, glyphs->glyphs);
        };
        if (paint.outline > 0) {
            SetColor(cairo, paint.outlineColor, paint.color.a);
            // Eight copies of the letters, 45 degrees apart, make the outline. They come before
            // the letters, which cover the middle.
            for (int step = 0; step < 8; ++step)
                show(paint.outline * std::cos(step * std::numbers::pi / 4),
                     paint.outline * std::sin(step * std::numbers::pi / 4));
        }
        Color color = paint.color;
        bool marked = false;
        for (GSList* one = glyphs->item->analysis.extra_attrs; one; one = one->next) {
            const auto* const attribute = static_cast<const PangoAttribute*>(one->data);
            if (attribute->klass->type != PANGO_ATTR_FOREGROUND) continue;
            const PangoColor& mark = reinterpret_cast<const PangoAttrColor*>(attribute)->color;
            // A colour marked in the text replaces the paint's, but keeps its alpha, so that
            // marked words fade with the rest. If there are several marks, the last one counts.
            color = {mark.red / 65535.0f, mark.green / 65535.0f, mark.blue / 65535.0f, color.a};
            marked = true;
        }
        // Each run gets the gradient over its own height, with 0 at the top, as y grows downwards
        // here. Marked runs keep their plain colour.
        if (paint.gradient && !marked) {
            const CairoPattern gradient(
                cairo_pattern_create_linear(0, units(box.y), 0, units(box.y + box.height)));
            const auto stop = [&](double at, const Color& c) {
                cairo_pattern_add_color_stop_rgba(gradient.get(), at, c.r, c.g, c.b, c.a * paint.color.a);
            };
            stop(0, paint.colorTop);
            stop(1, paint.colorBottom);
            cairo_set_source(cairo, gradient.get());
        } else {
            SetColor(cairo, color);
        }
        show(0, 0);
    } while (pango_layout_iter_next_run(run));
    // The iterator is ours to free; the runs it gave belong to the layout.
    pango_layout_iter_free(run);
    cairo_restore(cairo);
}

} // namespace Engine
