#pragma once

#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"

namespace Engine {

class MeshRenderer : public Renderer {
public:
    Ptr<Mesh> mesh;
    bool bothSides = false; // also seen from inside
    bool castsShadow = true;

    void Draw(View& view) override;
};

} // namespace Engine
