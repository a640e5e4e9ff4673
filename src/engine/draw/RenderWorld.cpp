#include "engine/draw/RenderWorld.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/draw/LodGroup.h"
#include "engine/draw/PictureEffects.h"
#include "engine/draw/Renderer.h"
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

// Brighter towards the horizon, and the ground's colour below it.
Color SkyAt(float height, const Lighting& light) {
    const Color &far = height > 0 ? light.sky : light.ground, &near = light.equator;
    const float share = std::min(std::abs(height) * 2.5f, 1.0f), glow = 1.35f - 0.35f * share;
    const auto mix = [&](float a, float b) { return (a + (b - a) * share) * glow; };
    return {mix(near.r, far.r), mix(near.g, far.g), mix(near.b, far.b), 1};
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
    if (blur) PictureEffects::Blur(picture, picture.Height() / 90 + 1);
    for (const Ref<Camera>& above : std::vector(camera.stack))
        if (above && above->IsRunning()) DrawThrough(*above, above->LensFor(pixels), picture, false);
    picture.Changed();
}

void RenderWorld::DrawThrough(const Camera& camera, const Lens& lens, Texture& picture, bool clears) {
    const Lighting lighting = CurrentLighting();
    const auto height = static_cast<float>(picture.Height());
    const Rasterizer::Area area{static_cast<int>(std::lround(lens.corner.x)),
                                static_cast<int>(std::lround(height - lens.corner.y - lens.size.y)),
                                static_cast<int>(std::lround(lens.corner.x + lens.size.x)),
                                static_cast<int>(std::lround(height - lens.corner.y))};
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
    for (Renderer* const renderer : renderers)
        if (renderer->IsShownTo(camera)) renderer->Draw(view);
    rasterizer.Finish();
}

} // namespace Engine
