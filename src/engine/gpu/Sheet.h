#pragma once

#include "engine/draw/Fingerprint.h"
#include "engine/gpu/GlName.h"

namespace Engine {

// A picture on the graphics card that can be drawn into. Like a Texture it has its rows from the top, and its
// colours multiplied by their alpha.
class Sheet {
public:
    enum class Kind { Scene, Flat, Shadows }; // colours with depth and stencil, colours alone, depth alone

    // Throws std::runtime_error when the driver has no room for it.
    Sheet(int width, int height, Kind kind);

    int Width() const { return width; }
    int Height() const { return height; }
    Kind GetKind() const { return kind; }
    GLuint Picture() const { return picture; }

    // Directs all drawing to this sheet, the whole of it.
    void Bind() const;
    // Makes the sheet black.
    void Clear();

    Fingerprint shows; // set by whoever draws, to see whether the same is wanted again

private:
    int width, height;
    Kind kind;
    GlTexture picture;
    GlRenderbuffer depth;
    GlFramebuffer frame;
};

} // namespace Engine
