#pragma once

#include <utility>

#include <GLES3/gl3.h>

namespace Engine {

// Owns an object of OpenGL. Its context is current when it is made and when it goes.
template <void (*Make)(GLsizei, GLuint*), void (*Delete)(GLsizei, const GLuint*)>
class GlName {
public:
    GlName() { Make(1, &name); }
    ~GlName() { Delete(1, &name); }
    GlName(GlName&& other) noexcept : name(std::exchange(other.name, 0)) {}
    GlName& operator=(GlName&& other) noexcept {
        std::swap(name, other.name);
        return *this;
    }

    operator GLuint() const { return name; }

private:
    GLuint name = 0;
};

using GlBuffer = GlName<glGenBuffers, glDeleteBuffers>;
using GlFramebuffer = GlName<glGenFramebuffers, glDeleteFramebuffers>;
using GlRenderbuffer = GlName<glGenRenderbuffers, glDeleteRenderbuffers>;
using GlTexture = GlName<glGenTextures, glDeleteTextures>;
using GlVertexArray = GlName<glGenVertexArrays, glDeleteVertexArrays>;

// Binds the texture, and says how it is read.
inline void SetUpTexture(GLuint texture, GLint shrunk, GLint grown, GLint wrap = GL_CLAMP_TO_EDGE) {
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrunk);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, grown);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

} // namespace Engine
