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
    // Fits the sprite into the box of the layout, or into the given one. No sprite empties the image.
    void SetImageScale(Ptr<Engine::Sprite> sprite) { SetImageScale(std::move(sprite), targetSize); }
    void SetImageScale(Ptr<Engine::Sprite> sprite, const Engine::Vector2& size);
    // Shows the sprite in its own size.
    void SetImageScaleNativeSize(Ptr<Engine::Sprite> sprite);

    Engine::Image& Picture(); // of the same object

private:
    Engine::Vector2 targetSize{100, 100};
    Engine::Ref<Engine::Image> img;
};

} // namespace Client::UI
