/*
 * Stores what makes up a graphic's colour and calls Changed when a part takes a new value or the
 * graphic is switched on or off. The setters for colour, render alpha and shade ignore an equal
 * value, which spares derived classes needless work.
 */
#include "engine/ui/Graphic.h"

#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

void Graphic::SetColor(const Color& value) {
    if (color == value) return;
    color = value;
    Changed();
}

void Graphic::SetAlpha(float alpha) { SetColor({color.r, color.g, color.b, alpha}); }

void Graphic::SetRenderAlpha(float alpha) {
    if (renderAlpha == alpha) return;
    renderAlpha = alpha;
    Changed();
}

void Graphic::SetShade(float value) {
    if (shade == value) return;
    shade = value;
    Changed();
}

void Graphic::SetColorsByHeight(Gradient colors) {
    // Gradients aren't compared, so each call counts as a change.
    colorsByHeight = std::move(colors);
    Changed();
}

Rect Graphic::PaintedArea() const { return GetRectangle().Area(); }

Rectangle& Graphic::GetRectangle() const { return Rectangle::Need(*GetObject()); }

void Graphic::OnEnable() { Changed(); }

void Graphic::OnDisable() { Changed(); }

} // namespace Engine
