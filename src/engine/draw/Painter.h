#pragma once

#include <functional>
#include <memory>
#include <span>

#include "engine/core/Math.h"
#include "engine/draw/Fingerprint.h"
#include "engine/draw/Gradient.h"
#include "engine/draw/Rect.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextLayout.h"

namespace Engine {

// A transform of the plane: the x axis, the y axis and the origin as seen from outside.
using Transform2 = glm::mat3x2;

// How much of a sprite is shown, and from which side on. A radial fill turns about the centre.
struct SpriteFill {
    enum class Kind { Whole, Linear, Radial };
    enum class From { Left, Right, Bottom, Top };
    Kind kind = Kind::Whole;
    From from = From::Left;
    bool clockwise = true;
    float amount = 1; // 0 to 1

    // The part of a rectangle that a linear fill shows.
    Rect Part(const Rect& whole) const;
    bool IsWhole() const { return kind == Kind::Whole || amount >= 1; }
    bool IsEmpty() const { return !IsWhole() && !(amount > 0); }
};

struct SpritePaint {
    Color color{1, 1, 1, 1}; // multiplies the picture's
    bool grey = false;
    bool sliced = false; // borders keep their size
    SpriteFill fill;
};

struct TextPaint {
    Color color{1, 1, 1, 1}; // marks in the text replace all but its alpha
    bool gradient = false;   // from colorTop to colorBottom in each line instead
    Color colorTop, colorBottom;
    float outline = 0; // width in canvas units
    Color outlineColor{0, 0, 0, 1};
};

// One thing that a painter was told to paint.
struct Stroke {
    PixelRect area;   // it touches no pixel outside
    Fingerprint look; // of all that decides its pixels
    bool hides;       // whether it hides all that was painted in its area before
};

// Paints into a texture. Coordinates have y up; at first they are pixels from the lower left corner. Colours
// aren't multiplied by their alpha.
class Painter {
public:
    explicit Painter(Texture& target);
    ~Painter();
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;

    // From now on nothing is painted: the listener hears what would be.
    void OnlyTell(std::function<void(const Stroke&)> listener);
    // From now on only these parts of the texture are painted. To be called before the first push.
    void OnlyInside(std::span<const PixelRect> parts);

    // Each push holds until its Pop, the last one first.
    void PushTransform(const Transform2& transform);
    void PushTransform(const Vector2& position, float degrees = 0, const Vector2& scale = {1, 1});
    void PushClip(const Rect& rect, float radius = 0); // within the clips before it
    // Multiplies all that is painted by these colours, from the lower edge (0) to the upper one (1).
    void PushColors(const Rect& rect, const Gradient& colors);
    void Pop();

    void FillRect(const Rect& rect, const Color& color, float radius = 0, const SpriteFill& fill = {});
    // The border lies inside the rectangle.
    void DrawBorder(const Rect& rect, const Color& color, float width, float radius = 0);

    void DrawSprite(const Sprite& sprite, const Rect& rect, const SpritePaint& paint = {});
    // For pictures that change often, such as a camera's.
    void DrawTexture(const Texture& texture, const Rect& rect, const Color& color = {}, bool grey = false);

    // The layout's upper left corner goes to the point.
    void DrawText(const TextLayout& text, const Vector2& upperLeft, const TextPaint& paint = {});

private:
    struct Data;
    std::unique_ptr<Data> data;
};

} // namespace Engine
