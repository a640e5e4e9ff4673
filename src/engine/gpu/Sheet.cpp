/*
 * Builds a framebuffer around one texture, with a buffer for depth and stencil where the kind asks
 * for it. The constructor leaves the new sheet bound, so a caller that was drawing elsewhere has
 * to bind its target again.
 */
#include "engine/gpu/Sheet.h"

#include <stdexcept>
#include <string>

namespace Engine {

Sheet::Sheet(int width, int height, Kind kind) : width(width), height(height), kind(kind) {
    Bind();
    SetUpTexture(picture, GL_LINEAR, GL_LINEAR);
    if (kind == Kind::Shadows) {
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT16, width, height);
        // Reading then gives the outcome of a depth comparison, as the shaders' sampler2DShadow
        // expects, instead of the depth.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, picture, 0);
    } else {
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture, 0);
    }
    // Otherwise the picture would stay bound for reading while it is drawn into.
    glBindTexture(GL_TEXTURE_2D, 0);
    if (kind == Kind::Scene) {
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("The graphics driver can't draw a picture of " + std::to_string(width) +
                                 " x " + std::to_string(height));
}

void Sheet::Bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, width, height);
}

void Sheet::Clear() {
    // The old picture is about to go, so its fingerprint has to go with it.
    shows = {};
    Bind();
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

} // namespace Engine
