// The renderers that only hand their fields to the view.

#include "engine/draw/LineRenderer.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Painter.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Object.h"

namespace Engine {

void MeshRenderer::Draw(View& view) {
    if (!mesh) return;
    View::Surface surface = Surface();
    surface.bothSides = bothSides;
    view.AddMesh(*mesh, *GetObject(), surface);
}

void LineRenderer::Draw(View& view) {
    if (points.size() < 2) return;
    std::vector<Vector3> places = points;
    if (!worldSpace)
        for (Vector3& place : places)
            place = GetObject()->ToWorldPoint(place);
    if (loop) places.push_back(places.front());
    view.AddLine(places, startWidth, endWidth, startColor, endColor);
}

void SpriteRenderer::Draw(View& view) {
    if (!sprite) return;
    if (!sprite->texture && plateOf != sprite) {
        const Vector2 pixels = glm::clamp(sprite->size, Vector2(8), Vector2(1024));
        plate = MakePtr<Texture>(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
        Painter(*plate).DrawSprite(*sprite, {0, 0, pixels.x, pixels.y});
        plateOf = sprite;
    }
    const Vector2 half = sprite->size * unitsPerPixel / 2.0f;
    const Object& place = *GetObject();
    const Vector3 corners[] = {
        place.ToWorldPoint({-half.x, -half.y, 0}), place.ToWorldPoint({-half.x, half.y, 0}),
        place.ToWorldPoint({half.x, half.y, 0}), place.ToWorldPoint({half.x, -half.y, 0})};
    View::Surface surface = Surface();
    surface.texture = sprite->texture ? sprite->texture.Get() : plate.Get();
    surface.reading = Rasterizer::Reading::Smooth;
    surface.blended = !surface.texture->Mips().IsOpaque();
    view.AddPicture(corners, surface);
}

} // namespace Engine
