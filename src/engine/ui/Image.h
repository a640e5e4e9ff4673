#pragma once

#include "engine/core/Ptr.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace Engine {

// A sprite that fills its rectangle. Without a sprite it is an even area of its colour.
class Image : public Graphic, public Preferring {
public:
    const Ptr<Sprite>& GetSprite() const { return sprite; }
    void SetSprite(Ptr<Sprite> value);
    // Gives the rectangle the sprite's own size. Does nothing without a sprite.
    void SetNativeSize();

    // The share that is shown; kept between 0 and 1. Not-a-number is 0.
    float Fill() const { return fill; }
    void SetFill(float amount);
    void SetFillKind(SpriteFill::Kind kind, SpriteFill::From from = SpriteFill::From::Left,
                     bool turnsRight = true);

    bool IsGrey() const { return grey; }
    void SetGrey(bool on);
    // The sprite's borders keep their size, only its middle is stretched.
    bool IsSliced() const { return sliced; }
    void SetSliced(bool on);

    float PreferredWidth() const override;
    float PreferredHeight() const override;
    void Paint(Painter& painter) override;

private:
    Ptr<Sprite> sprite;
    float fill = 1;
    SpriteFill::Kind fillKind = SpriteFill::Kind::Whole;
    SpriteFill::From fillFrom = SpriteFill::From::Left;
    bool clockwise = true;
    bool grey = false;
    bool sliced = false;
    bool keepAspect = false;  // the sprite keeps its proportions and fits into the rectangle
    bool needsSprite = false; // nothing is drawn without one
    float radius = 0;         // of the corners of an even area
    float border = 0;         // a line around an even area, inside it
    Color borderColor;
};

// A texture that changes by itself, such as the picture of a camera.
class RawImage : public Graphic, public Preferring {
public:
    const Ptr<Texture>& GetTexture() const { return texture; }
    void SetTexture(Ptr<Texture> value);
    void SetNativeSize();

    float PreferredWidth() const override;
    float PreferredHeight() const override;
    void Paint(Painter& painter) override;

private:
    Ptr<Texture> texture;
};

} // namespace Engine
