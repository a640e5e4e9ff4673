/*
 * Sets a sprite on the object's image and sizes it by the smaller of two ratios, so neither side
 * exceeds the box.
 */
#include "ui/framework/ImageScale.h"

#include <cmath>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"

using Engine::Vector2;

namespace Client::UI {

Engine::Image& ImageScale::Picture() {
    if (!img) img = Get<Engine::Image>();
    return *img;
}

void ImageScale::SetImageScaleNativeSize(Ptr<Engine::Sprite> sprite) {
    Picture().SetSprite(std::move(sprite));
    Picture().SetNativeSize();
}

void ImageScale::SetImageScale(Ptr<Engine::Sprite> sprite, const Vector2& size) {
    SetImageScaleNativeSize(sprite);
    if (!sprite) return;
    // A 200 by 100 sprite in a 100 by 100 box gives ratios 0.5 and 1; width limits, so the result
    // is 100 by 50.
    const Vector2 ratio = size / sprite->size;
    Picture().GetRectangle().SetSize(ratio.x > ratio.y
                                         ? Vector2(std::trunc(sprite->size.x * ratio.y), size.y)
                                         : Vector2(size.x, std::trunc(sprite->size.y * ratio.x)));
}

} // namespace Client::UI
