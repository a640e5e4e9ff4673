/*
 * Gathers what each camera sees into a shot, then draws the shots through the GPU. A shot carries
 * a fingerprint of all that shapes its picture; when this matches the one kept from the last
 * drawing, the work is skipped. Cameras with a target draw into their textures, the others share
 * one sheet for the screen. Within a shot the camera's own view comes first, then passes and blur,
 * then the views stacked above it.
 */
#include "engine/draw/RenderWorld.h"

#include <algorithm>

#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/draw/PictureEffects.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sky.h"
#include "engine/draw/View.h"
#include "engine/gpu/Gpu.h"
#include "engine/gpu/Sheet.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Object.h"

namespace Engine {

// What a camera and its stack see at one moment.
struct RenderWorld::Shot {
    Ref<Camera> camera;
    View own;
    std::vector<View> stack;
    Fingerprint look;
};

namespace {

// Destroyed components stay in the lists to the end of the frame, which is after the drawing.
template <class T>
bool IsThere(const T* component) {
    return static_cast<bool>(component->GetObject());
}

} // namespace

// Inserts behind passes of the same point, so these run in the order they were added. The number
// returned is what RemovePass takes.
int RenderWorld::AddPass(int point, Pass draw) {
    const auto place = std::ranges::upper_bound(passes, point, {}, &PassEntry::point);
    passes.insert(place, {point, ++lastPass, std::move(draw)});
    return lastPass;
}

void RenderWorld::RemovePass(int id) {
    std::erase_if(passes, [&](const PassEntry& pass) { return pass.id == id; });
}

std::vector<Ref<Camera>> RenderWorld::InOrder(bool withTarget) const {
    std::vector<Ref<Camera>> order;
    for (const Ref<Camera> camera : cameras)
        if (camera && !camera->overlay && static_cast<bool>(camera->target) == withTarget)
            order.push_back(camera);
    // Lower depth is drawn first and ends up underneath; cameras of equal depth keep their order
    // in the list.
    std::ranges::stable_sort(order, {}, [](const Ref<Camera>& camera) { return camera->depth; });
    return order;
}

Lighting RenderWorld::LightingFor(const Camera& camera) const {
    Lighting lighting{ambientSky, ambientEquator, ambientGround};
    if (!skies.empty()) {
        const Sky& sky = *skies.front();
        lighting = {sky.ambientSky, sky.ambientEquator, sky.ambientGround};
        lighting.zenith = sky.zenith;
        lighting.horizon = sky.horizon;
        lighting.hazeStart = sky.hazeStart;
        lighting.hazeEnd = sky.hazeEnd;
    }
    // A stage for panels has a light of its own beside its camera, whatever shines over the map.
    auto found = std::ranges::find_if(lights, [&, above = camera.GetObject()->Parent()](const Light* light) {
        // A camera without a parent must match nothing here, or each light without one would count
        // as its neighbour. It gets the first light still there, below.
        return above && IsThere(light) && light->GetObject()->Parent() == above;
    });
    if (found == lights.end()) found = std::ranges::find_if(lights, IsThere<Light>);
    if (found != lights.end()) {
        const Light& sun = **found;
        lighting.direction = sun.GetObject()->Forward();
        lighting.light = sun.color;
        lighting.intensity = sun.intensity;
        lighting.shadowReach = sun.shadowReach;
        lighting.shadowSize = Gpu::Current().Limited(settings).shadowSize;
    }
    return lighting;
}

View RenderWorld::Collect(const Camera& camera, int width, int height) const {
    View view(camera.LensFor({width, height}), LightingFor(camera));
    const LayerMask hidden = drawsTrees ? 0 : Layers::Mask({"Trees", "Grass"});
    for (Renderer* const renderer : renderers)
        if (IsThere(renderer) && !Layers::Has(hidden, renderer->GetObject()->Layer()) &&
            renderer->IsShownTo(camera))
            view.Take(*renderer);
    return view;
}

RenderWorld::Shot RenderWorld::Shoot(Camera& camera, int width, int height) {
    Shot shot{&camera, Collect(camera, width, height)};
    if (camera.clear == Camera::Clear::Color) shot.own.background = camera.background;
    shot.own.showsSky = camera.clear == Camera::Clear::Sky;
    // Smoothing and blur change the finished picture but belong to no view, so they are added
    // apart.
    shot.look.Add(shot.own.Look(), settings.smoothEdges, blur);
    for (const Ref<Camera>& above : camera.stack) {
        if (!above || !above->IsRunning()) continue;
        shot.stack.push_back(Collect(*above, width, height));
        shot.look.Add(shot.stack.back().Look());
    }
    // Nobody knows what a pass will do, so a picture with passes never counts as the same as another.
    static std::uint64_t passed = 0;
    if (!passes.empty()) shot.look.Add(++passed);
    return shot;
}

void RenderWorld::Draw(const Shot& shot, Sheet& sheet) {
    Gpu& gpu = Gpu::Current();
    gpu.Draw(shot.own, sheet);
    // Passes and blur work on a texture, so the sheet is read back and written again. The stacked
    // views follow afterwards and stay untouched by both.
    if (blur || !passes.empty()) {
        Texture picture(sheet.Width(), sheet.Height());
        gpu.Read(sheet, picture, false);
        // Runs over a copy, since a pass may add or remove passes. It may also destroy the camera,
        // hence the test each time.
        for (const PassEntry& pass : std::vector(passes))
            if (shot.camera) pass.draw(*shot.camera, picture);
        // The reach grows with the picture, so the blur looks alike at any size: 1080 rows give 13
        // pixels.
        if (blur) PictureEffects::Blur(picture, picture.Height() / 90 + 1);
        gpu.Write(picture, sheet);
    }
    for (const View& above : shot.stack)
        gpu.Draw(above, sheet);
}

void RenderWorld::Draw(const Shot& shot, Texture& picture) {
    Gpu& gpu = Gpu::Current();
    const Ptr<Sheet> sheet = gpu.SheetOf(picture.Width(), picture.Height());
    // Whatever the sheet showed is about to be overwritten, so DrawScreen must not take it for its
    // own finished picture.
    sheet->shows = {};
    const Camera& camera = *shot.camera;
    // Here some of the old picture remains visible, so it has to be on the sheet before drawing.
    if (camera.clear == Camera::Clear::Nothing || camera.viewport != Rect{0, 0, 1, 1})
        gpu.Write(picture, *sheet);
    Draw(shot, *sheet);
    gpu.Read(*sheet, picture, settings.smoothEdges);
}

void RenderWorld::DrawCamera(Camera& camera, Texture& picture) {
    Draw(Shoot(camera, picture.Width(), picture.Height()), picture);
}

void RenderWorld::DrawTargets() {
    for (const Ref<Camera>& camera : InOrder(true)) {
        const Ptr<Texture> target = camera ? camera->target : nullptr;
        if (!target) continue;
        const Shot shot = Shoot(*camera, target->Width(), target->Height());
        // Worked out anew at each call, because the stamp belongs to the target's content: the
        // value to remember is the one after drawing. A target changed by somebody else is
        // therefore drawn again.
        const auto now = [&] { return Fingerprint().Add(shot.look, target->Stamp()); };
        if (camera->drawn == now()) continue;
        Draw(shot, *target);
        if (camera) camera->drawn = now();
    }
}

Ptr<Sheet> RenderWorld::DrawScreen(int width, int height) {
    const std::vector<Ref<Camera>> order = InOrder(false);
    if (order.empty()) return nullptr;
    Gpu& gpu = Gpu::Current();
    // The height must be at least 1, or the limits would be crossed.
    const int lines = std::clamp(gpu.Limited(settings).mostHeight, 1, height);
    // Keeps the proportions, rounded to the nearest pixel: 3840 by 2160 limited to 1440 lines
    // becomes 2560 by 1440.
    const Ptr<Sheet> sheet = gpu.SheetOf(std::max((width * lines + height / 2) / height, 1), lines);

    std::vector<Shot> shots;
    Fingerprint look;
    for (const Ref<Camera>& camera : order) {
        shots.push_back(Shoot(*camera, sheet->Width(), sheet->Height()));
        look.Add(shots.back().look);
    }
    // All shots are taken before anything is drawn, so an unchanged screen costs no drawing.
    if (sheet->shows == look) return sheet;
    sheet->Clear();
    for (const Shot& shot : shots)
        Draw(shot, *sheet);
    sheet->shows = look;
    return sheet;
}

} // namespace Engine
