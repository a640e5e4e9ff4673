#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// A flat picture in space, in its object's x and y plane.
class SpriteRenderer : public Renderer {
public:
    Ptr<Sprite> sprite;
    float unitsPerPixel = 0.01f;

    void Draw(View& view) override;

private:
    Ptr<Texture> picture; // of the sprite
    Ptr<Sprite> pictureOf;
};

} // namespace Engine
