/*
 * Paints the widgets into an offscreen layer and hands its picture to the view as a four-cornered
 * surface in the scene.
 */
#include "engine/ui/WorldCanvas.h"

#include <algorithm>

#include "engine/draw/Painter.h"
#include "engine/scene/World.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Rectangle.h"

namespace Engine {

void WorldCanvas::Draw(View& view) {
    Interface& interface = GetWorld().Part<Interface>();
    const Object& object = *GetObject();
    const Rect area = Rectangle::Need(*GetObject()).Area();
    // Each side is clamped by itself: 300 by 100 units at 10 pixels give 2048 by 1000.
    const Vector2 size = glm::clamp(Vector2(area.width, area.height) * pixels, Vector2(1), Vector2(2048));
    const int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    layer.Update(width, height, [&](Painter& painter) {
        // Taken from the clamped size, here 6.83 and 10, so the whole rectangle still fills the
        // layer and its lower left corner lands at 0.
        const Vector2 unit = size / Vector2(std::max(area.width, 1e-3f), std::max(area.height, 1e-3f));
        painter.PushTransform(-Vector2(area.x, area.y) * unit, 0, unit);
        interface.PaintObject(painter, object);
        painter.Pop();
    });
    const Vector3 corners[] = {
        object.ToWorldPoint({area.x, area.y, 0}), object.ToWorldPoint({area.x, area.Top(), 0}),
        object.ToWorldPoint({area.Right(), area.Top(), 0}), object.ToWorldPoint({area.Right(), area.y, 0})};
    View::Surface surface = Surface();
    surface.texture = layer.Picture();
    view.AddPicture(corners, surface);
}

} // namespace Engine
