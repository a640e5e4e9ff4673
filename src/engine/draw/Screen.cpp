/*
 * Keeps a world's picture and redraws it only on demand. The world's draw hook and SetSize mark it
 * stale; the next Picture() call then draws the camera textures, the scene and last the canvases,
 * which thereby lie on top.
 */
#include "engine/draw/Screen.h"

#include "engine/core/Files.h"
#include "engine/draw/RenderWorld.h"
#include "engine/gpu/Gpu.h"

namespace Engine {

Screen::Screen(World& world) : world(world) {
    world.Hooks().draw = [this] {
        stale = true;
        if (viewer) viewer();
    };
}

void Screen::SetSize(int width, int height) {
    picture = Texture(width, height);
    stale = true;
}

const Texture& Screen::Picture() {
    if (stale) Draw();
    return picture;
}

void Screen::SavePicture(const std::filesystem::path& file) { Files::Write(file, Picture().ToPng()); }

void Screen::PaintCanvases(Painter& painter) const {
    if (paintCanvases) paintCanvases(painter);
}

void Screen::Draw() {
    RenderWorld& rendering = world.Part<RenderWorld>();
    rendering.DrawTargets();
    if (const Ptr<Sheet> scene = rendering.DrawScreen(Width(), Height()))
        Gpu::Current().Read(*scene, picture, rendering.settings.smoothEdges);
    else
        picture.Clear(0xFF000000);
    Painter painter(picture);
    PaintCanvases(painter);
    picture.Changed();
    // Cleared last, so that a drawing that throws leaves the picture stale and the next call tries
    // again.
    stale = false;
}

} // namespace Engine
