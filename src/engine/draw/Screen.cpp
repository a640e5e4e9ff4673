#include "engine/draw/Screen.h"

#include "engine/core/Files.h"
#include "engine/draw/RenderWorld.h"

namespace Engine {

Screen::Screen(World& world) : world(world) {
    world.Hooks().draw = [this] {
        stale = true;
        if (viewer) viewer(Picture());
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

void Screen::Draw() {
    stale = false;
    picture.Clear(0xFF000000);
    world.Part<RenderWorld>().DrawCameras(picture);
    if (paintCanvases) {
        Painter painter(picture);
        paintCanvases(painter);
    }
    picture.Changed();
}

} // namespace Engine
