/*
 * Lays out a string for its rectangle, measures it for layouts and paints it with its highlight.
 * Layouts are made on demand and kept in a cache that Changed drops; measuring, placing and
 * painting all go through that cache, except for the height of shrinking text. A new setting that
 * affects the layout must therefore end in Changed, while colours and highlights are read at each
 * painting and need no new layout.
 */
#include "engine/ui/Text.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/draw/Painter.h"
#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

// Layouts of the present text, made when they are asked for.
struct Text::Cache {
    std::optional<TextLayout> free; // with no limit to the width
    std::optional<TextLayout> shown;
    Vector2 shownFor{-1}; // size of the rectangle
};

void Text::SetText(std::string_view value) {
    if (text == value) return;
    text = value;
    Changed();
}

void Text::SetFontSize(float size) {
    if (font == size) return;
    font = size;
    Changed();
}

void Text::SetAlign(HorizontalAlign horizontal, VerticalAlign vertical) {
    across = horizontal;
    up = vertical;
    Changed();
}

void Text::SetMarkup(bool on) {
    markup = on;
    Changed();
}

void Text::Light(std::size_t from, std::size_t to) {
    litFrom = from;
    litTo = to;
}

void Text::SetGradient(const Color& top, const Color& bottom) {
    gradient = true;
    colorTop = top;
    colorBottom = bottom;
}

void Text::ClearGradient() { gradient = false; }

void Text::OnCopied() {
    // A copied shared pointer leads to the same cache, so this text lets go of it before either
    // one writes its own layout there.
    cache = nullptr;
    Changed();
}

void Text::Changed() {
    // Dropped before the rectangle is told, so that a size asked for in response is measured anew.
    cache = nullptr;
    if (const Ref<Object> object = GetObject())
        if (Rectangle* place = Rectangle::Of(*object)) place->ContentChanged();
}

TextStyle Text::Style(float size) const {
    TextStyle style;
    style.size = size;
    style.align = static_cast<TextAlign>(across);
    style.lineSpacing = spacing;
    style.bold = bold;
    style.face = face;
    style.markup = markup;
    return style;
}

float Text::PreferredWidth() const {
    if (!cache) cache = std::make_shared<Cache>();
    if (!cache->free) cache->free.emplace(ShownText(), Style(font));
    return std::ceil(cache->free->Size().x);
}

float Text::PreferredHeight() const {
    if (!wrap) {
        // Called only to fill cache->free, whose height is then used.
        PreferredWidth();
        return std::ceil(cache->free->Size().y);
    }
    // Lines() may already hold a reduced size, so the height at the full font size is measured
    // apart.
    if (shrink) return std::ceil(TextLayout(ShownText(), Style(font), GetRectangle().Width()).Size().y);
    return std::ceil(Lines().Size().y);
}

const TextLayout& Text::Lines() const {
    const Vector2 size = GetRectangle().Size();
    if (!cache) cache = std::make_shared<Cache>();
    if (cache->shown && (cache->shownFor == size || (!shrink && cache->shownFor.x == size.x)))
        return *cache->shown;
    cache->shownFor = size;
    const std::string content = ShownText();
    const auto layOut = [&](float fontSize) {
        cache->shown.emplace(content, Style(fontSize), wrap ? size.x : TextLayout::kUnbounded);
    };
    const auto fits = [&] {
        const Vector2 needed = cache->shown->Size();
        return needed.x <= size.x + 0.5f && needed.y <= size.y + 0.5f;
    };
    layOut(font);
    if (!shrink && !cut) return *cache->shown;
    constexpr int kSteps = 10;
    const float smallest = cut ? 0.8f : 0.5f;
    // Goes down in even steps until the text fits: a font of 40 tries 38, 36 and so on to 20, or
    // with cut 39.2, 38.4 and so on to 32.
    for (int step = 1; step <= kSteps && !fits(); ++step)
        layOut(font * glm::mix(1.0f, smallest, static_cast<float>(step) / kSteps));
    if (cut && !fits()) {
        TextStyle style = Style(font * smallest);
        style.cut = true;
        style.align = TextAlign::Left; // the line begins at LinesCorner
        cache->shown.emplace(content, style, size.x);
    }
    return *cache->shown;
}

Vector2 Text::LinesCorner() const {
    const Rect area = GetRectangle().Area();
    const TextLayout& lines = Lines();
    const Vector2 needed = lines.Size();
    // The enum's values 0, 1 and 2 take none, half or all of the spare width: 100 wide with 60
    // needed gives 0, 20 or 40. Wrapped lines are aligned by the layout itself.
    const float left = wrap ? 0 : (area.width - needed.x) * 0.5f * static_cast<float>(across);
    const float down = (area.height - needed.y) * 0.5f * static_cast<float>(up);
    return {area.x + left, area.Top() - down};
}

TextPaint Text::Brush() const {
    TextPaint paint;
    paint.color = ShownColor();
    paint.gradient = gradient;
    paint.colorTop = colorTop;
    paint.colorBottom = colorBottom;
    paint.outline = outline;
    paint.outlineColor = outlineColor;
    return paint;
}

Rect Text::PaintedArea() const {
    const Vector2 corner = LinesCorner(), size = Lines().Size();
    return {corner.x, corner.y - size.y, size.x, size.y};
}

void Text::Paint(Painter& painter) {
    if (text.empty() || ShownColor().a <= 0) return;
    Color light = ShownColor();
    light.a *= 0.3f;
    const Vector2 corner = LinesCorner();
    // The highlight isn't adjusted when the text changes, so its end is held to the boxes that
    // exist.
    for (std::size_t i = litFrom; i < std::min(litTo, Lines().Boxes().size()); ++i) {
        const Rect& box = Lines().Boxes()[i];
        painter.FillRect({corner.x + box.x, corner.y + box.y, box.width, box.height}, light);
    }
    painter.DrawText(Lines(), LinesCorner(), Brush());
}

} // namespace Engine
