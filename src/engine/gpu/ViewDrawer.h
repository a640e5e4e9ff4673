#pragma once

#include <optional>
#include <vector>

#include "engine/draw/View.h"
#include "engine/gpu/GlName.h"
#include "engine/gpu/Shaders.h"
#include "engine/gpu/Sheet.h"
#include "engine/gpu/Uploads.h"

namespace Engine {

// Draws what a view has collected: the shadow map, the solid meshes from near to far, the sky behind them,
// all that is transparent from far to near, and the outlines over everything.
class ViewDrawer {
public:
    ViewDrawer(Shaders& shaders, bool inSoftware);

    // Draws over what the sheet shows, whatever its depth. Leaves tests, culling and blending switched off.
    void Draw(const View& view, const Sheet& sheet);

private:
    // A model with its copies on the graphics card.
    struct Ready {
        const View::Model* model;
        const Uploads::MeshCopy* mesh;
        Uploads::TextureCopy* texture; // or none
        bool solid;
    };

    void Prepare(const View& view);
    void DrawShadows(const View& view);
    void DrawModel(const Ready& ready);
    void DrawShape(const Ready& ready, const glm::mat4& worldToClip);
    void DrawTransparent(const View& view);
    void DrawOutlines(const Lens& lens);

    Shaders& shaders;
    const unsigned shadowed;
    Uploads uploads;
    std::optional<Sheet> shadows;
    GlBuffer sceneBuffer, cornerBuffer;
    GlVertexArray cornerLayout, noLayout;
    // These belong to the view that is being drawn.
    SceneValues scene{};
    std::vector<Ready> models; // the nearest first
};

} // namespace Engine
