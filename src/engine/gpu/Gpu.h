#pragma once

#include <vector>

#include "engine/core/Ptr.h"
#include "engine/draw/RenderSettings.h"
#include "engine/gpu/GlName.h"
#include "engine/gpu/Shaders.h"
#include "engine/gpu/Sheet.h"
#include "engine/gpu/ViewDrawer.h"

namespace Engine {

class PaintedLayer;
class Texture;
class View;

// All that lives in one context of OpenGL ES 3.0: on the graphics card, or in a software driver where there
// is none. Main thread only.
class Gpu {
public:
    // The window's Gpu while there is a window. Otherwise one that needs no display, made at the first call.
    // Throws std::runtime_error when the machine has no driver.
    static Gpu& Current();
    // Whether a graphics card draws what the player sees.
    static bool HasCard();

    // Works in the context that is current now, which has to outlast it. The newest Gpu is Current.
    Gpu();
    ~Gpu();
    Gpu(const Gpu&) = delete;
    Gpu& operator=(const Gpu&) = delete;

    // The wanted settings, but no more than this driver can do in a frame's time.
    RenderSettings Limited(RenderSettings wanted) const;

    // A sheet of this size and kind, the same one while it is among the last few that were asked for.
    Ptr<Sheet> SheetOf(int width, int height, Sheet::Kind kind = Sheet::Kind::Scene);

    void Draw(const View& view, const Sheet& sheet) { drawer.Draw(view, sheet); }
    // Both stretch the picture to the size that it comes into.
    void Read(const Sheet& sheet, Texture& picture, bool smoothEdges);
    void Write(const Texture& picture, const Sheet& sheet);
    // Draws into the window: the scene, if any, and the layer over it. Has to be called after every change of
    // that layer, as only the repainted parts are taken over.
    void Show(const Sheet* scene, bool smoothEdges, const PaintedLayer& layer);

private:
    // Onto all of the sheet "to", or of the window when that is none.
    void Stretch(const Sheet& from, const Sheet* to, int width, int height, unsigned options);
    void Copy(GLuint picture, const Vector4& part, bool toWindow, unsigned options = 0);
    void Update(const PaintedLayer& layer);

    Gpu* before;
    bool inSoftware;
    Shaders shaders;
    ViewDrawer drawer;
    std::vector<Ptr<Sheet>> sheets; // the one asked for last at the end
    GlVertexArray noLayout;
    GlTexture written, layerCopy;
    int layerWidth = 0, layerHeight = 0;
};

} // namespace Engine
