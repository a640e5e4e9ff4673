#pragma once

#include <filesystem>
#include <functional>

#include "engine/core/Math.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"
#include "engine/scene/World.h"

namespace Engine {

// The picture of a world: what its cameras see, and the interface over it. It is only drawn when a test or a
// snapshot asks for it. A window puts the same two together on the graphics card.
class Screen : public WorldPart {
public:
    explicit Screen(World& world);

    // In pixels. Points on the screen count from the lower left corner.
    int Width() const { return picture.Width(); }
    int Height() const { return picture.Height(); }
    void SetSize(int width, int height);

    // The picture as it looks now, drawn at most once a frame. Throws std::runtime_error when a camera runs
    // and the machine has no OpenGL ES.
    const Texture& Picture();
    // Writes a PNG. Throws std::runtime_error when the file can't be written.
    void SavePicture(const std::filesystem::path& file);

    // Paints the canvases, in pixels. The interface sets it.
    void SetCanvasPainter(std::function<void(Painter&)> paint) { paintCanvases = std::move(paint); }
    void PaintCanvases(Painter& painter) const;
    // The function is called after every frame. The window sets it.
    void SetViewer(std::function<void()> show) { viewer = std::move(show); }

private:
    void Draw();

    World& world;
    Texture picture{1280, 720};
    bool stale = true;
    std::function<void(Painter&)> paintCanvases;
    std::function<void()> viewer;
};

} // namespace Engine
