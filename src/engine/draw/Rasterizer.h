#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Math.h"
#include "engine/draw/MipTexture.h"
#include "engine/draw/Texture.h"

namespace Engine {

// Fills triangles and dots into a texture, the nearer before the farther. Collects them first; Finish then
// paints, several bands of the picture at a time.
class Rasterizer {
public:
    // Pixels from the upper left corner.
    struct Area {
        int left, top, right, bottom;
    };
    struct Corner {
        float x = 0, y = 0; // from the upper left corner
        float depth = 0;    // above 0; larger is nearer, and it grows evenly across the screen
        float u = 0, v = 0; // place on the texture times w
        float w = 1;        // 1 / distance; 1 without perspective
    };
    // Which pixels of a texture make one of the screen. A smooth one ends at its edges, or repeats.
    enum class Reading : std::uint8_t { Nearest, Smooth, SmoothRepeated };
    struct Surface {
        Color color; // times the picture's; alpha below 1 lets the ground shine through
        const MipTexture::Level* texture = nullptr; // good until Finish
        Reading reading = Reading::Nearest;
        bool blended = false; // also obeys the alpha of the texture
    };

    void Begin(Texture& target, const Area& area);
    void AddTriangle(const Corner& a, const Corner& b, const Corner& c, const Surface& surface);
    // Soft at its rim.
    void AddDot(const Vector2& center, float radius, float depth, const Color& color);
    void Finish();

private:
    struct Shape {
        Corner corners[3]; // by y; a dot has one, with its radius as w
        const MipTexture::Level* texture;
        std::uint32_t red, green, blue, alpha; // 0 to 256
        enum class Kind : std::uint8_t { Plain, Glass, Picture, GlassPicture, Dot } kind;
        Reading reading;
    };
    static constexpr int kBandHeight = 24;

    void Add(const Shape& shape, float top, float bottom, bool blended);
    void PaintBand(int band);
    void PaintTriangle(const Shape& shape, int top, int bottom);
    void PaintDot(const Shape& shape, int top, int bottom);

    Texture* target = nullptr;
    Area area{};
    std::vector<float> depths; // as many as the target has pixels
    std::vector<Shape> solid, blended;
    std::vector<std::vector<std::uint32_t>> solidBands, blendedBands; // numbers of shapes
};

} // namespace Engine
