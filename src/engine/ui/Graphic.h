#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Gradient.h"
#include "engine/draw/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

class Painter;
class Rectangle;

// Base of everything that is seen or touched in the interface.
class Graphic : public Component {
public:
    const Color& GetColor() const { return color; }
    void SetColor(const Color& value);
    void SetAlpha(float alpha);
    // A second alpha that multiplies the colour's, for fading a widget whatever its colour.
    float RenderAlpha() const { return renderAlpha; }
    void SetRenderAlpha(float alpha);
    // Darkens the colour: 1 shows it as it is, 0 makes it black.
    void SetShade(float value);

    // Replaces the colour by a gradient from the lowest point of what is shown (0) to its highest (1). One
    // without keys brings the colour back.
    void SetColorsByHeight(Gradient colors);
    const Gradient& ColorsByHeight() const { return colorsByHeight; }

    // Whether a touch can land here. What it does then is up to this object and those above it.
    bool IsTouchable() const { return touchable; }
    void SetTouchable(bool on) { touchable = on; }

    Rectangle& GetRectangle() const;

    // Paints in coordinates of the rectangle, whose origin is its pivot.
    virtual void Paint(Painter&) {}
    virtual Rect PaintedArea() const;
    // Called when the looks have changed, for graphics that keep something of them, as a text does its lines.
    virtual void Changed() {}

protected:
    Color ShownColor() const {
        const Color& base = colorsByHeight.keys.empty() ? color : Color();
        return {base.r * shade, base.g * shade, base.b * shade, base.a * renderAlpha};
    }
    void OnEnable() override;
    void OnDisable() override;

private:
    Color color;
    Gradient colorsByHeight;
    float renderAlpha = 1;
    float shade = 1;
    bool touchable = true;
};

// Takes touches and is never drawn: the area of a button that has no picture of its own.
class TouchArea : public Graphic {};

} // namespace Engine
