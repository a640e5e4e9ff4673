#pragma once

#include "engine/draw/PaintedLayer.h"
#include "engine/draw/Renderer.h"

namespace Engine {

// Widgets that stand in the scene, on the plane of their object: its rectangle is the picture, and its scale
// sets how large a canvas unit is there. Cameras see them, fingers don't reach them.
class WorldCanvas : public Renderer {
public:
    void Draw(View& view) override;

private:
    float pixels = 1; // of a canvas unit

    PaintedLayer layer;
};

} // namespace Engine
