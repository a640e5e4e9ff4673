// The renderers that only hand their fields to the view.

#include "engine/draw/Gradient.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Painter.h"
#include "engine/draw/PictureCache.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Object.h"

namespace Engine {

void MeshRenderer::Draw(View& view) {
    if (!mesh) return;
    View::Surface surface = Surface();
    surface.bothSides = bothSides;
    surface.castsShadow = castsShadow;
    view.AddMesh(mesh, *GetObject(), surface);
}

void LineRenderer::Draw(View& view) {
    if (points.size() < 2) return;
    const Gradient colors{{0, startColor}, {1, endColor}};
    // A loop gets its first point once more at the end: three points give four spots, with shares
    // 0, 1/3, 2/3 and 1. The early return leaves at least two spots, so the share never divides by
    // zero.
    const std::size_t count = points.size() + (loop ? 1 : 0);
    const Object& place = *GetObject();
    const Vector3 shift = place.Position() - place.WorldPose().position; // from the true to the shown place
    std::vector<View::Spot> spots;
    spots.reserve(count);
    for (std::size_t i = 0; i < count; ++i) {
        const Vector3& point = points[i % points.size()];
        const float share = static_cast<float>(i) / static_cast<float>(count - 1);
        spots.push_back({worldSpace ? point + shift : place.ToWorldPoint(point),
                         Lerp(startWidth, endWidth, share), colors.At(share)});
    }
    view.AddLine(spots, Surface().glow);
}

void SpriteRenderer::Draw(View& view) {
    if (!sprite) return;
    // The picture is kept until another sprite is set, so changes inside the same Sprite don't
    // show.
    if (pictureOf != sprite) {
        picture = PictureCache::Current().Read(*sprite);
        if (!picture) {
            // Only the painted pixels are limited to 8 to 1024 a side. The size in space still
            // comes from the sprite itself, so one of 2048 gets coarser, not smaller.
            const Vector2 pixels = glm::clamp(sprite->size, Vector2(8), Vector2(1024));
            picture = MakePtr<Texture>(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
            Painter(*picture).DrawSprite(*sprite, {0, 0, pixels.x, pixels.y});
        }
        pictureOf = sprite;
    }
    // At 0.01 units per pixel, a sprite of 100 pixels reaches 0.5 to each side of the origin.
    const Vector2 half = sprite->size * unitsPerPixel / 2.0f;
    const Object& place = *GetObject();
    const Vector3 corners[] = {
        place.ToWorldPoint({-half.x, -half.y, 0}), place.ToWorldPoint({-half.x, half.y, 0}),
        place.ToWorldPoint({half.x, half.y, 0}), place.ToWorldPoint({half.x, -half.y, 0})};
    View::Surface surface = Surface();
    // Replaces a texture that Surface() took from the overrides or the material; their colours
    // still count.
    surface.texture = picture;
    view.AddPicture(corners, surface);
}

} // namespace Engine
