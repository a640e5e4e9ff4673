#include "engine/draw/RenderWorld.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/draw/LodGroup.h"
#include "engine/draw/PictureEffects.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Object.h"

namespace Engine {

namespace {

std::uint32_t Pixel(const Color& color) {
    const auto part = [&](float share, float alpha) {
        return static_cast<std::uint32_t>(std::lround(std::clamp(share * alpha, 0.0f, 1.0f) * 255));
    };
    return part(1, color.a) << 24 | part(color.r, color.a) << 16 | part(color.g, color.a) << 8 |
           part(color.b, color.a);
}

// Bright at the horizon, and the ground's colour below it.
Color SkyAt(float height, const Lighting& light) {
    const Color& sky = light.sky;
    const Color haze{sky.r * 1.18f, sky.g * 1.18f, sky.b * 1.1f},
        deep{sky.r * 0.52f, sky.g * 0.74f, sky.b * 0.96f};
    const Color& far = height > 0 ? deep : light.ground;
    const float share = std::min(std::abs(height) * 2.2f, 1.0f);
    const auto mix = [&](float a, float b) { return a + (b - a) * share; };
    return {mix(haze.r, far.r), mix(haze.g, far.g), mix(haze.b, far.b), 1};
}

// The part of a picture that a camera fills.
Rasterizer::Area AreaOf(const Lens& lens, const Texture& picture) {
    const auto height = static_cast<float>(picture.Height());
    const auto pixel = [](float place) { return static_cast<int>(std::lround(place)); };
    return {pixel(lens.corner.x), pixel(height - lens.corner.y - lens.size.y),
            pixel(lens.corner.x + lens.size.x), pixel(height - lens.corner.y)};
}

} // namespace

int RenderWorld::AddPass(int point, Pass draw) {
    const auto place = std::ranges::upper_bound(passes, point, {}, &PassEntry::point);
    passes.insert(place, {point, ++lastPass, std::move(draw)});
    return lastPass;
}

void RenderWorld::RemovePass(int id) {
    std::erase_if(passes, [&](const PassEntry& pass) { return pass.id == id; });
}

Lighting RenderWorld::CurrentLighting() const {
    Lighting lighting;
    lighting.sky = ambientSky;
    lighting.equator = ambientEquator;
    lighting.ground = ambientGround;
    if (lights.empty()) return lighting;
    lighting.direction = lights.front()->GetObject()->Forward();
    lighting.light = lights.front()->color;
    lighting.intensity = lights.front()->intensity;
    return lighting;
}

void RenderWorld::DrawCameras(Texture& screen) {
    std::vector<Camera*> order = cameras;
    // Textures first: what they show may be seen on the screen.
    std::ranges::stable_sort(order, {}, [](const Camera* c) { return std::pair(!c->target, c->depth); });
    for (Camera* const camera : order)
        if (!camera->overlay) DrawCamera(*camera, camera->target ? *camera->target : screen);
}

void RenderWorld::DrawCamera(Camera& camera, Texture& picture) {
    const Vector2 pixels(picture.Width(), picture.Height());
    DrawThrough(camera, camera.LensFor(pixels), picture, true);
    for (const PassEntry& pass : std::vector(passes))
        pass.draw(camera, picture);
    if (settings.smoothEdges && !blur) smoother.Smooth(picture, AreaOf(camera.LensFor(pixels), picture));
    if (blur) PictureEffects::Blur(picture, picture.Height() / 90 + 1);
    for (const Ref<Camera>& above : std::vector(camera.stack))
        if (above && above->IsRunning()) DrawThrough(*above, above->LensFor(pixels), picture, false);
    picture.Changed();
}

void RenderWorld::DrawThrough(const Camera& camera, const Lens& lens, Texture& picture, bool clears) {
    const Lighting lighting = CurrentLighting();
    const auto height = static_cast<float>(picture.Height());
    const Rasterizer::Area area = AreaOf(lens, picture);
    if (clears && camera.clear != Camera::Clear::Nothing) {
        const int left = std::clamp(area.left, 0, picture.Width());
        const int right = std::clamp(area.right, left, picture.Width());
        std::uint32_t pixel = Pixel(camera.background);
        for (int y = std::max(area.top, 0); y < std::min(area.bottom, picture.Height()); ++y) {
            if (camera.clear == Camera::Clear::Sky) {
                const Vector2 point(lens.corner.x + lens.size.x / 2, height - static_cast<float>(y) - 0.5f);
                const Vector3 ray = lens.ToWorld({point, 1}) - lens.ToWorld({point, 0});
                pixel = Pixel(SkyAt(Normalized(ray).y, lighting));
            }
            std::fill(picture.Row(y) + left, picture.Row(y) + right, pixel);
        }
    }

    rasterizer.Begin(picture, area);
    View view(rasterizer, lens, lighting, height);
    const LayerMask hidden = drawsTrees ? 0 : Layers::Mask({"Trees", "Grass"});
    for (Renderer* const renderer : renderers)
        if (!Layers::Has(hidden, renderer->GetObject()->Layer()) && renderer->IsShownTo(camera))
            renderer->Draw(view);
    rasterizer.Finish();
}

} // namespace Engine
