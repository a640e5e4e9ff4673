#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"

namespace Engine {

class Canvas;
class Graphic;
class Painter;
class Rectangle;

// The interface of a world: its canvases, the layouts that have something to do, the way from a pixel to the
// widget below it, and the painting.
class Interface : public WorldPart {
public:
    explicit Interface(World& world);

    static constexpr Vector2 kReferenceSize{2435, 1370};
    // Canvases on the screen fill a window of this height in world units, centred on the origin. An
    // orthographic camera of half this size sees them as they are on the screen.
    static constexpr float kWorldHeight = 20;

    Vector2 ScreenSize() const { return {screen.Width(), screen.Height()}; } // pixels
    Vector3 PixelToWorld(const Vector2& pixel) const;
    Vector2 WorldToPixel(const Vector3& point) const;

    // Paints all canvases, the lowest first. The painter's coordinates are pixels.
    void Paint(Painter& painter);
    // Paints one object and what lies below it, in coordinates of its rectangle.
    void PaintObject(Painter& painter, const Object& object);
    // The topmost graphic that takes touches at this pixel.
    Ref<Graphic> Hit(const Vector2& pixel) const;

    // Makes the layouts do what they have to do. Cheap when there is nothing.
    void Settle() {
        if (fitted != ScreenSize()) FitCanvases();
        if (!due.empty() && !settling) RunLayouts();
    }

private:
    friend class Canvas;
    friend class Rectangle;

    struct Due {
        int depth;
        std::uint64_t number;
        Ref<Rectangle> rectangle;
        // Inner layouts first: outer ones build on their sizes.
        bool operator<(const Due& o) const { return depth != o.depth ? depth < o.depth : number > o.number; }
    };
    void LayoutDue(Rectangle& rectangle);
    void RunLayouts();
    void FitCanvases();
    std::vector<Canvas*> InOrder() const;

    World& world;
    Screen& screen;
    Vector2 fitted{0}; // screen size that the canvases have
    std::vector<Canvas*> canvases;
    std::vector<Due> due; // a heap
    std::uint64_t nextDue = 0;
    bool settling = false;
};

} // namespace Engine
