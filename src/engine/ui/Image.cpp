/*
 * Paints a sprite, an even area or a texture into a rectangle and offers the content's own size as
 * the preferred one. A new sprite or texture is therefore reported to the rectangle, while fill,
 * grey and slicing are only stored for the next Paint().
 */
#include "engine/ui/Image.h"

#include <algorithm>

#include "engine/draw/Painter.h"
#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

void Image::SetSprite(Ptr<Sprite> value) {
    if (sprite == value) return;
    sprite = std::move(value);
    GetRectangle().ContentChanged();
}

void Image::SetNativeSize() {
    if (sprite) GetRectangle().SetSize(sprite->size);
}

// Not-a-number fails this comparison and ends at 0; the test turned round would let it through.
void Image::SetFill(float amount) { fill = amount > 0 ? std::min(amount, 1.0f) : 0; }

void Image::SetFillKind(SpriteFill::Kind kind, SpriteFill::From from, bool turnsRight) {
    fillKind = kind;
    fillFrom = from;
    clockwise = turnsRight;
}

void Image::SetGrey(bool on) { grey = on; }

void Image::SetSliced(bool on) { sliced = on; }

float Image::PreferredWidth() const { return sprite ? sprite->size.x : 0; }

float Image::PreferredHeight() const { return sprite ? sprite->size.y : 0; }

namespace {

// The grey that is as bright as the colour.
Color Greyed(const Color& color) {
    // The weights add up to 1, so white stays white, while pure green becomes a grey of 0.587.
    const float light = 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;
    return {light, light, light, color.a};
}

} // namespace

void Image::Paint(Painter& painter) {
    const Color shown = ShownColor();
    if (shown.a <= 0 && (sprite || border <= 0)) return; // a transparent area may still have a border
    const SpriteFill portion{fillKind, fillFrom, clockwise, fill};
    Rect area = GetRectangle().Area();
    if (!sprite) {
        if (needsSprite) return;
        const bool isBar = fillKind == SpriteFill::Kind::Linear; // its end is as round as its start
        // The area itself is cut, so FillRect gets a plain SpriteFill below. Passing the portion
        // as well would take the share twice: a quarter instead of a half.
        if (isBar) area = portion.Part(area);
        if (area.IsEmpty()) return;
        painter.FillRect(area, grey ? Greyed(shown) : shown, radius, isBar ? SpriteFill() : portion);
        if (border > 0) {
            // Uses its own alpha instead of that of the shown colour, so the line survives a
            // transparent area.
            const Color line{borderColor.r, borderColor.g, borderColor.b, borderColor.a * RenderAlpha()};
            painter.DrawBorder(area, grey ? Greyed(line) : line, border, radius);
        }
        return;
    }
    if (keepAspect && sprite->size.x > 0 && sprite->size.y > 0) {
        // The smaller ratio lets both sides fit: a sprite of 200 by 100 in a square of 100 is
        // scaled by 0.5 to 100 by 50 and centred. The check above keeps the divisions away from 0.
        const Vector2 size =
            sprite->size * std::min(area.width / sprite->size.x, area.height / sprite->size.y);
        const Vector2 corner = area.Center() - size * 0.5f;
        area = {corner.x, corner.y, size.x, size.y};
    }
    SpritePaint paint;
    paint.color = shown;
    paint.grey = grey;
    paint.sliced = sliced;
    paint.fill = portion;
    painter.DrawSprite(*sprite, area, paint);
}

void RawImage::SetTexture(Ptr<Texture> value) {
    if (texture == value) return;
    texture = std::move(value);
    GetRectangle().ContentChanged();
}

void RawImage::SetNativeSize() {
    if (texture) GetRectangle().SetSize({texture->Width(), texture->Height()});
}

float RawImage::PreferredWidth() const { return texture ? static_cast<float>(texture->Width()) : 0; }

float RawImage::PreferredHeight() const { return texture ? static_cast<float>(texture->Height()) : 0; }

void RawImage::Paint(Painter& painter) {
    // Unlike an Image, it has no even area to fall back on.
    if (texture && ShownColor().a > 0) painter.DrawTexture(*texture, GetRectangle().Area(), ShownColor());
}

} // namespace Engine
