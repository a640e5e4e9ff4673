/*
 * Lays out text with Pango. The constructor takes the tags out of the text, turns them into Pango
 * attributes and sets up a layout; size, lines and boxes are then read from that, the latter two
 * once and kept in Data. Pango speaks of bytes in the shown text, so Data::At leads back to places
 * in the text as given. Units and BoxOf turn Pango's integers with y down into canvas units with y
 * up.
 */
#include "engine/draw/TextLayout.h"

#include <cmath>

#include <pango/pangocairo.h>

#include "engine/draw/TextMarkup.h"

namespace Engine {

namespace {

const char* FamiliesOf(Typeface face) {
    switch (face) {
    case Typeface::Title: return "Smiley Sans,WenQuanYi Micro Hei";
    case Typeface::Number: return "Play,WenQuanYi Micro Hei";
    case Typeface::Body: break;
    }
    return "WenQuanYi Micro Hei";
}

// Hinting, resolution and language are fixed, as they would make sizes differ between machines.
PangoContext* SharedContext() {
    // Made at the first use and kept for the whole run, shared by the layouts. The font map is a
    // new one, so these settings don't touch Pango's default map.
    static PangoContext* const context = [] {
        PangoFontMap* const map = pango_cairo_font_map_new();
        pango_cairo_font_map_set_resolution(PANGO_CAIRO_FONT_MAP(map), 72);
        PangoContext* const made = pango_font_map_create_context(map);
        g_object_unref(map);
        cairo_font_options_t* const options = cairo_font_options_create();
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
        pango_cairo_context_set_font_options(made, options);
        cairo_font_options_destroy(options);
        pango_context_set_language(made, pango_language_from_string("zh-cn"));
        pango_context_set_round_glyph_positions(made, FALSE);
        return made;
    }();
    return context;
}

float Units(int pango) { return static_cast<float>(pango) / PANGO_SCALE; }

// The clamp keeps the product within an int: 1e6 times PANGO_SCALE, which is 1024, is about
// 1.02e9, below the limit of about 2.1e9.
int PangoUnits(float units) {
    return static_cast<int>(std::lround(std::clamp(units, -1e6f, 1e6f) * PANGO_SCALE));
}

// Pango gives the top edge with y down, the Rect takes the lower edge with y up: y 10 and height
// 24 become y -34 and height 24.
Rect BoxOf(const PangoRectangle& r) {
    return {Units(r.x), -Units(r.y + r.height), Units(r.width), Units(r.height)};
}

PangoAttribute* AttributeOf(const TextMarkup::Span& span) {
    const auto part = [](float share) { return static_cast<guint16>(std::lround(share * 65535)); };
    switch (span.tag) {
    case TextMarkup::Tag::Color:
        return pango_attr_foreground_new(part(span.color.r), part(span.color.g), part(span.color.b));
    case TextMarkup::Tag::Size: return pango_attr_size_new_absolute(PangoUnits(span.size));
    case TextMarkup::Tag::Bold: return pango_attr_weight_new(PANGO_WEIGHT_BOLD);
    case TextMarkup::Tag::Italic: return pango_attr_style_new(PANGO_STYLE_ITALIC);
    case TextMarkup::Tag::Quad: break;
    }
    // The room for a quad stands on the baseline and reaches up by its size, as y counts downwards
    // from the baseline here.
    const PangoRectangle room{0, -PangoUnits(span.size), PangoUnits(span.width), PangoUnits(span.size)};
    return pango_attr_shape_new(&room, &room);
}

} // namespace

struct TextLayout::Data {
    static inline std::uint64_t lastStamp = 0;
    // The first number is 1, so 0 belongs to no layout. A move carries the number along with the
    // Data.
    std::uint64_t stamp = ++lastStamp;
    TextMarkup markup;
    PangoLayout* layout = nullptr;
    std::vector<Line> lines;
    std::vector<Rect> boxes;

    ~Data() { g_clear_object(&layout); }

    // The shown character that begins at this byte of the shown text, or the end of the text.
    TextMarkup::Character At(int shown) const {
        // Relies on the characters being sorted by shown. A byte past the last of them gives end,
        // whose index is the character count.
        const auto found =
            std::ranges::lower_bound(markup.characters, shown, {}, &TextMarkup::Character::shown);
        return found != markup.characters.end() ? *found : end;
    }
    TextMarkup::Character end;
};

TextLayout::TextLayout(std::string_view text, const TextStyle& style, float width)
    : data(std::make_unique<Data>()) {
    data->markup = TextMarkup::Parse(text, style.markup);
    data->end = {static_cast<int>(data->markup.shown.size()), data->markup.count,
                 static_cast<int>(text.size())};
    PangoLayout* const layout = data->layout = pango_layout_new(SharedContext());

    PangoFontDescription* const font = pango_font_description_new();
    pango_font_description_set_family_static(font, FamiliesOf(style.face));
    pango_font_description_set_absolute_size(font, PangoUnits(std::max(style.size, 1.0f)));
    if (style.bold && style.face != Typeface::Title)
        pango_font_description_set_weight(font, PANGO_WEIGHT_BOLD);
    if (style.italic) pango_font_description_set_style(font, PANGO_STYLE_ITALIC);
    pango_layout_set_font_description(layout, font);
    pango_font_description_free(font);

    PangoAttrList* const attributes = pango_attr_list_new();
    pango_attr_list_insert(attributes, pango_attr_insert_hyphens_new(FALSE));
    for (const TextMarkup::Span& span : data->markup.spans) {
        PangoAttribute* const attribute = AttributeOf(span);
        // Both are byte positions in the shown text, which is what Pango gets, not in the text as
        // given.
        attribute->start_index = static_cast<guint>(span.first);
        attribute->end_index = static_cast<guint>(span.last);
        pango_attr_list_insert(attributes, attribute); // a later one wins over those around it
    }
    pango_layout_set_attributes(layout, attributes);
    pango_attr_list_unref(attributes);

    pango_layout_set_auto_dir(layout, FALSE);
    pango_layout_set_wrap(layout, PANGO_WRAP_WORD_CHAR);
    if (style.lineSpacing != 1) pango_layout_set_line_spacing(layout, style.lineSpacing);
    if (style.cut) pango_layout_set_ellipsize(layout, PANGO_ELLIPSIZE_END);
    pango_layout_set_alignment(layout, style.align == TextAlign::Left     ? PANGO_ALIGN_LEFT
                                       : style.align == TextAlign::Center ? PANGO_ALIGN_CENTER
                                                                          : PANGO_ALIGN_RIGHT);
    // The room is one unit wider than asked, so that a text fits into its own preferred width.
    if (width >= 0) pango_layout_set_width(layout, PangoUnits(width) + 1);
    pango_layout_set_text(layout, data->markup.shown.data(), static_cast<int>(data->markup.shown.size()));
}

// These are defined here because unique_ptr can only delete Data where it is complete. A move
// leaves Data at its address, so references from Lines() and Boxes() stay valid; the layout moved
// from holds none and may only be destroyed or assigned to.
TextLayout::~TextLayout() = default;
TextLayout::TextLayout(TextLayout&&) noexcept = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;

Vector2 TextLayout::Size() const {
    int width = 0, height = 0;
    pango_layout_get_size(data->layout, &width, &height);
    return {Units(width), Units(height)};
}

const std::vector<TextLayout::Line>& TextLayout::Lines() const {
    // Even an empty text has one line in Pango, so an empty list means that nothing was measured
    // yet.
    if (!data->lines.empty()) return data->lines;
    PangoLayoutIter* const line = pango_layout_get_iter(data->layout);
    do {
        PangoRectangle box;
        pango_layout_iter_get_line_extents(line, nullptr, &box);
        const auto first = data->At(pango_layout_iter_get_line_readonly(line)->start_index);
        data->lines.push_back({first.index, static_cast<std::size_t>(first.byteFrom), BoxOf(box)});
    } while (pango_layout_iter_next_line(line));
    pango_layout_iter_free(line);
    return data->lines;
}

const std::vector<Rect>& TextLayout::Boxes() const {
    if (static_cast<int>(data->boxes.size()) == data->markup.count) return data->boxes;
    data->boxes.resize(data->markup.count);
    PangoLayoutIter* const character = pango_layout_get_iter(data->layout);
    do {
        PangoRectangle box;
        pango_layout_iter_get_char_extents(character, &box);
        // The iterator goes in visual order, so each box is placed by index rather than appended.
        // Characters it doesn't visit, such as those of tags, keep the box from the resize.
        const int index = data->At(pango_layout_iter_get_index(character)).index;
        // At the end of the text At() gives end, whose index equals the count and has no box.
        if (index < data->markup.count) data->boxes[index] = BoxOf(box);
    } while (pango_layout_iter_next_char(character));
    pango_layout_iter_free(character);
    return data->boxes;
}

std::string TextLayout::Escaped(std::string_view text) {
    std::string result;
    for (const char c : text) {
        result += c;
        // The joiner parts the bracket from what follows, so that no tag is recognised. It counts
        // as a character of three bytes, which shifts the indices in Lines() and Boxes() for all
        // that comes after it.
        if (c == '<') result += "\xE2\x81\xA0"; // a joiner that takes no room
    }
    return result;
}

// Data keeps its reference: the pointer is valid while the layout lives, and the caller must not
// release it.
_PangoLayout* TextLayout::Native() const { return data->layout; }

std::uint64_t TextLayout::Stamp() const { return data->stamp; }

} // namespace Engine
