#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// Makes its image cover the whole canvas and keep its shape; what is too long lies outside.
class ResizeBackgroundImage : public Engine::Component {
public:
    void Resize();

protected:
    void OnStart() override;
    void OnLateFrame() override;

private:
    Engine::Vector2 covered{0}; // size of the canvas
};

// Sizes its image in the world for the reference screen, larger where the screen has another shape.
class ResizeWorldSpaceImage : public Engine::Component {
protected:
    void OnStart() override;
};
