/*
 * Fits pictures to the space they have to fill. The background image is resized at the start,
 * again a moment later, and whenever its canvas no longer has the size kept in covered. The image
 * in the world is sized just once, at the start.
 */
#include "program/screen/ResizeBackgroundImage.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"

using namespace Engine;

namespace {

Vector2 ScreenSize(World& world) {
    const Screen& screen = world.Part<Screen>();
    return {screen.Width(), screen.Height()};
}

} // namespace

void ResizeBackgroundImage::OnStart() {
    Resize();
    CallLater("Resize", 0.1f, [this] { Resize(); });
}

// The window may have got another shape.
void ResizeBackgroundImage::OnLateFrame() {
    const Ref<Canvas> canvas = Canvas::Of(*GetObject());
    if (canvas && canvas->Size() != covered) Resize();
}

void ResizeBackgroundImage::Resize() {
    const Ref<Image> image = Get<Image>();
    const Vector2 picture = image->GetSprite() ? image->GetSprite()->size : ScreenSize(GetWorld());
    const Ref<Canvas> canvas = Canvas::Of(*GetObject());
    const Vector2 room = canvas ? canvas->Size() : picture;
    // Noted here so that OnLateFrame resizes only after a further change of the canvas.
    covered = room;
    // For a 2000 x 1000 picture on a 1600 x 1000 canvas, 2.0 > 1.6, so it takes the height 1000
    // and the width 1000 * 2000 / 1000 = 2000; 400 lie outside.
    const bool isWider = picture.x / picture.y > room.x / room.y;
    Rectangle::Need(*GetObject())
        .SetSize(isWider ? Vector2(room.y * picture.x / picture.y, room.y)
                         : Vector2(room.x, room.x * picture.y / picture.x));
    if (canvas) GetObject()->SetPosition(canvas->GetObject()->Position());
}

void ResizeWorldSpaceImage::OnStart() {
    const Vector2 reference{2435, 1370};
    const Vector2 screen = ScreenSize(GetWorld());
    // It is 1 for the reference shape and grows with any difference: a 2000 x 1000 screen gives
    // |1.777 - 2| + 1, about 1.223.
    const float stretch = std::abs(reference.x / reference.y - screen.x / screen.y) + 1;
    const bool isTaller = reference.x / screen.x > reference.y / screen.y;
    Rectangle::Need(*GetObject())
        .SetSize(isTaller ? Vector2(std::max(reference.x, screen.x), stretch * reference.y)
                          : Vector2(stretch * reference.x, std::max(reference.y, screen.y)));
}
