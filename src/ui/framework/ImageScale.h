#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
}

namespace Client::UI {

// Fits pictures of any size into a box: one side is filled, the picture keeps its shape.
class ImageScale : public Engine::Component {
public:
    // Into the box of the layout, or into the given one. None empties the image.
    void SetImageScale(Ptr<Engine::Sprite> sprite) { SetImageScale(std::move(sprite), targetSize); }
    void SetImageScale(Ptr<Engine::Sprite> sprite, const Engine::Vector2& size);
    // In the sprite's own size.
    void SetImageScaleNativeSize(Ptr<Engine::Sprite> sprite);

    Engine::Image& Picture(); // of the same object

private:
    Engine::Vector2 targetSize{100, 100};
    Engine::Ref<Engine::Image> img;
};

} // namespace Client::UI
